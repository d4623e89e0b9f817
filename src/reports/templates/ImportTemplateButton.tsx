/*
 * Reads an exported template from a file, asks for a name and adds it as a new template. The text
 * of the file goes through readTemplateFile into state, which mounts the dialog. On submit the
 * pages become a record for the server, and the template is also chosen if the user is still
 * waiting for it.
 */
import { useState } from 'react';
import { reasonOf } from '../../api/reasonOf.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { Opening } from '../../ui/dialog/Opening.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { sincePress } from '../../ui/sincePress.ts';
import { ImportFromFileButton } from '../../ui/upload/ImportFromFileButton.tsx';
import type { ReportTemplateState } from '../state/useReportTemplateState.ts';
import { ActivePagesSummary } from './ActivePagesSummary.tsx';
import { NameDialog } from './NameDialog.tsx';
import { readTemplateFile, type TemplateFile } from './template-file.ts';
import { uniqueTemplateName, validateNewTemplateName } from './template-names.ts';
import { toReportTemplateRecord } from './template-record.ts';
import { useAddTemplate } from './useTemplateWrites.ts';

/** Makes a template of one that somebody has exported. */
export function ImportTemplateButton({
  state,
  names,
}: {
  state: ReportTemplateState;
  names: readonly (string | null)[];
}) {
  // Stays set after the dialog has closed, until another file is read.
  const [file, setFile] = useState<TemplateFile>();
  const { count, isOpen, open, setOpen } = useOpening();
  const add = useAddTemplate('import');

  const take = (text: string) => {
    try {
      // Reading comes first: if it throws, no dialog opens, the previous file stays as it was, and
      // the reason is shown as a notification.
      setFile(readTemplateFile(text));
      open();
    } catch (error) {
      showErrorNotification(`Import failed: ${reasonOf(error)}`);
    }
  };
  return (
    <>
      <ImportFromFileButton
        autoWidth
        condensed
        accepts=".json"
        toolTip="Import a template from JSON file"
        onReaderLoad={({ target }) => take(String(target?.result ?? ''))}
      >
        Import
      </ImportFromFileButton>
      {file && (
        <Opening count={count} isOpen={isOpen}>
          <ImportDialog {...file} open={isOpen} setOpen={setOpen} names={names} add={add} state={state} />
        </Opening>
      )}
    </>
  );
}

interface ImportDialogProps extends TemplateFile {
  open: boolean;
  setOpen: (open: boolean) => void;
  names: readonly (string | null)[];
  add: ReturnType<typeof useAddTemplate>;
  state: ReportTemplateState;
}

/**
 * What remains in dialog is open and setOpen, which go to NameDialog unchanged. The name taken
 * here is the one in the file; the one typed by the user exists just inside onSubmit.
 */
const ImportDialog = ({ exportDate, name, logo, pageConfigs, names, add, state, ...dialog }: ImportDialogProps) => (
  <NameDialog
    {...dialog}
    title="Import Report Template"
    label="Template Name"
    initial={uniqueTemplateName(name, names)}
    validate={(name) => validateNewTemplateName(name, names)}
    confirmButtonLabel="Import Template"
    hint={() => 'This will create a new template with the imported configuration.'}
    onSubmit={async (typed) => {
      // Trimmed once here, so the record and the notification carry the same name without spaces
      // around it.
      const name = typed.trim();
      const record = toReportTemplateRecord(pageConfigs, { name, logo });
      // Must be taken before the await, since it is asked about the time that the request took.
      const isWaiting = sincePress();
      // The message is a function so that its wording can depend on the state after the request
      // and not on that at the press.
      const id = await add(record, () => `Template "${name}" imported${isWaiting() ? ' and selected' : ''}!`);
      // The imported pages become both the opened and the present ones, so the new template shows
      // without waiting for the list and begins with nothing to save. Otherwise the present choice
      // stays, and the template is merely added.
      if (isWaiting()) state.takeAsSaved(id, pageConfigs);
    }}
  >
    <section aria-label="Template Information" className="rounded-sm border border-line-soft bg-surface p-2">
      <h3 className="mb-1 text-xs text-muted">Template Information</h3>
      <p className="wrap-anywhere">Original Name: {name}</p>
      {exportDate && <p>Exported: {new Date(exportDate).toLocaleDateString()}</p>}
    </section>
    <ActivePagesSummary pageConfigs={pageConfigs} />
  </NameDialog>
);
