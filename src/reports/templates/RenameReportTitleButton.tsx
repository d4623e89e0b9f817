/*
 * Offers a dialog that changes the report title stored in the chosen template. The name dialog
 * starts from the present title, or an empty one if there is none, and the update writes just that
 * field of the record. What is typed goes through the same check as template names, which also
 * gets the template's own id.
 */
import { Button } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { Pencil } from '../../ui/icons.ts';
import type { ReportTemplateState } from '../state/useReportTemplateState.ts';
import { NameDialog } from './NameDialog.tsx';
import { validateTemplateName } from './template-names.ts';
import { useUpdateTemplate } from './useTemplateWrites.ts';

/** What stands at the head of the report, which its template keeps. */
export function RenameReportTitleButton({ template, templates = [] }: ReportTemplateState) {
  const rename = useUpdateTemplate('Failed to rename template');
  // The empty id is a fallback for the types: without a template the button that opens this dialog
  // is disabled.
  const renaming = useDialog((dialog) => (
    <NameDialog
      {...dialog}
      title="Rename Report Title"
      label="Report Title"
      initial={template?.reportTitle ?? ''}
      validate={(title) => validateTemplateName(title, templates, template?._id)}
      confirmButtonLabel="Rename"
      onSubmit={(reportTitle) =>
        rename({ id: template?._id ?? '', record: { reportTitle } }, 'Template renamed successfully')
      }
    />
  ));
  return (
    <>
      <Button
        icon={Pencil}
        disabled={!template}
        toolTip="Rename the report title"
        aria-label="Rename the report title"
        onClick={renaming.open}
      >
        Rename
      </Button>
      {renaming.dialog}
    </>
  );
}
