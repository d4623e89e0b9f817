/*
 * Replaces the `simulationModels` field of the surrounding form with the content of a JSON file.
 * The dialog works on a state of its own: opening it copies the field's value there, reading a
 * file replaces that content, and only the confirmation hands it to the form. Until then the
 * preview shows what would be taken over.
 */
import { useState } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Folder } from '../../ui/icons.ts';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';

/** The simulation models of the form around it, which another program has written. They are replaced as a whole. */
export function ImportCustomSimModel() {
  const { isReadOnly } = useChassisSpecContext();
  const { value, onChange } = useStatefulField('simulationModels');
  const [open, setOpen] = useState(false);
  const [content, setContent] = useState<unknown>();

  // Starts from the field again at each opening, so a file that was read but not confirmed doesn't
  // come back.
  function show() {
    setContent(value ?? {});
    setOpen(true);
  }
  function read({ target }: ProgressEvent<FileReader>, file: File) {
    try {
      // Parsing comes before the state is set, so a file that fails to parse leaves the former
      // content and its preview in place. `String` is there because a reader's result isn't typed
      // as text alone.
      setContent(JSON.parse(String(target?.result)));
    } catch {
      showErrorNotification(`"${file.name}" is no JSON file`);
    }
  }
  return (
    <>
      <Button disabled={isReadOnly} onClick={show}>
        Import{'\u00a0'}Custom{'\u00a0'}Sim{'\u00a0'}Model
      </Button>
      <ModalConfirm
        title="Custom Sim Model"
        open={open}
        setOpen={setOpen}
        modalGrowHorizontal
        modalClassName="min-w-120"
        primaryButton
        confirmButtonLabel="Update"
        onConfirm={() => {
          // Changes the field in the form only; nothing is sent from here.
          onChange(content);
          setOpen(false);
        }}
      >
        <div className="flex flex-col gap-2 text-left">
          <div className="flex items-center gap-2">
            Import Model File:
            <ImportFromFileButton icon={Folder} toolTip="Choose a file" onReaderLoad={read} />
          </div>
          Current Model content (JSON format):
          <pre className="max-h-[50vh] overflow-auto border border-line bg-surface p-2 text-xs select-text">
            {content ? JSON.stringify(content, null, 4) : 'No simulation models found'}
          </pre>
        </div>
      </ModalConfirm>
    </>
  );
}
