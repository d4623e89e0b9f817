/*
 * Writes a tab's component and config to a JSON file, or reads them from one. An imported file
 * first becomes the pending content, which reaches the tab only through Apply, while its name is
 * taken from the file at once.
 */
import { isEqual } from 'es-toolkit';
import { Actions } from 'flexlayout-react';
import { useState } from 'react';
import { downloadFile } from '../frame/base/downloadFile.ts';
import { showErrorNotification } from '../frame/base/notifications.tsx';
import { Button } from '../ui/Button.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';
import { ImportFromFileButton } from '../ui/upload/ImportFromFileButton.tsx';
import { type TabDialogProps, UnsavedTab } from './TabConfigDialog.tsx';
import { readTabFile, type TabFile, tabFileName, tabNameFromFile } from './tab-file.ts';

const noValues = {};

/** Passes on what a tab shows, with its settings, as a file. */
export function TabImportExportDialog({ node, open, setOpen }: TabDialogProps) {
  // A snapshot from when the dialog was mounted, against which the pending content is compared to
  // tell whether anything is unsaved.
  const [held] = useState<TabFile>(() => ({
    component: node.getComponent() || 'subLayout',
    config: node.getConfig(),
  }));
  // Apply and Export both use this, so exporting right after an import writes the imported
  // content.
  const [pending, setPending] = useState(held);
  const update = (attributes: object) =>
    node.getModel().doAction(Actions.updateNodeAttributes(node.getId(), attributes));

  function take(text: string, fileName: string) {
    const read = readTabFile(text);
    // A file that can't be read leaves both the pending content and the tab's name alone.
    if (!read) return showErrorNotification(`${fileName} holds no tab`);
    setPending(read);
    // Not held back for Apply: after brake.temps.json is chosen the tab is called brake, and stays
    // so if the dialog is cancelled.
    update({ name: tabNameFromFile(fileName) });
  }
  return (
    <ModalForm
      title="Import/Export"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Apply"
      initialValues={noValues}
      onSubmit={async () => {
        update(pending);
        setOpen(false);
      }}
    >
      <UnsavedTab isDirty={!isEqual(held, pending)} />
      <div className="flex gap-2">
        <ImportFromFileButton
          autoWidth
          onReaderLoad={({ target }, file) => take(String(target?.result ?? ''), file.name)}
        >
          Import from json
        </ImportFromFileButton>
        <Button onClick={() => downloadFile(tabFileName(node.getName()), JSON.stringify(pending), 'application/json')}>
          Export to json
        </Button>
      </div>
    </ModalForm>
  );
}
