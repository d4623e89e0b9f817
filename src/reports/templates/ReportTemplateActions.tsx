/*
 * Offers saving the page configuration as a new template, and renaming, deleting, exporting and
 * importing templates, as a row of buttons that can be collapsed. The dialogs share the template
 * state passed in: they read the chosen template and the page configuration from it, and report
 * back through takeAsSaved and loadTemplate after a write. Those reports are made only if the
 * check taken before the write still holds when it is done. Exporting writes a file and leaves the
 * stored templates alone.
 */
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import { sincePress } from '../../ui/sincePress.ts';
import type { ReportConfig } from '../config/report-config.ts';
import type { ReportTemplateState } from '../state/useReportTemplateState.ts';
import { ActivePagesSummary } from './ActivePagesSummary.tsx';
import { FilenamePatternEditor } from './FilenamePatternEditor.tsx';
import { ImportTemplateButton } from './ImportTemplateButton.tsx';
import { NameDialog } from './NameDialog.tsx';
import { SaveTemplateButton } from './SaveTemplateButton.tsx';
import { exportTemplate } from './template-file.ts';
import { templateFileName, validateTemplateName } from './template-names.ts';
import { toReportTemplateRecord } from './template-record.ts';
import { useAddTemplate, useRemoveTemplate, useUpdateTemplate } from './useTemplateWrites.ts';

interface ReportTemplateActionsProps {
  state: ReportTemplateState;
  /** As the pages show it, with the filters of the event. */
  reportConfig: ReportConfig;
}

/** What can be done with report templates. */
export function ReportTemplateActions({ state, reportConfig }: ReportTemplateActionsProps) {
  const { logo, pageConfigs, template, templates = [] } = state;
  // Kept in local storage, so the row stays collapsed or expanded after a reload.
  const [isExpanded, setExpanded] = useLocalStorage('report.uiState.buttonsExpanded', true);
  const add = useAddTemplate('save');
  const rename = useUpdateTemplate('Failed to rename template');
  const remove = useRemoveTemplate();
  const names = templates.map(({ name }) => name);

  const saving = useDialog((dialog) => (
    <NameDialog
      {...dialog}
      title="Save Report Template"
      label="Template Name"
      validate={(name) => validateTemplateName(name, templates)}
      confirmButtonLabel="Save Template"
      hint={() => 'This will save the current page configuration as a new template that you can load later.'}
      onSubmit={async (typed) => {
        // Trimmed once here, so that the record and the message carry the same name.
        const name = typed.trim();
        const record = toReportTemplateRecord(pageConfigs, { name, logo });
        // Must be taken before the write is awaited, as it is asked afterwards whether the new
        // template may still be taken over.
        const isWaiting = sincePress();
        const id = await add(record, () => `Template "${name}" saved successfully!`);
        // Hands on the same pageConfigs that went into the record. Changes made to the pages while
        // the write was under way are therefore not passed off as saved.
        if (isWaiting()) state.takeAsSaved(id, pageConfigs);
      }}
    >
      <ActivePagesSummary pageConfigs={pageConfigs} />
    </NameDialog>
  ));
  // The template's own id goes along with the name to the check, which saving a new template has
  // no id for.
  const renaming = useDialog((dialog) => (
    <NameDialog
      {...dialog}
      title="Rename Template"
      label="Template Name"
      initial={template?.name ?? ''}
      validate={(name) => validateTemplateName(name, templates, template?._id)}
      confirmButtonLabel="Rename"
      onSubmit={(name) => rename({ id: template?._id ?? '', record: { name } }, 'Template renamed successfully')}
    />
  ));
  const deleting = useDialog(({ open, setOpen }) => (
    <ModalConfirm
      title="Delete Template"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={async () => {
        // Taken before the removal for the same reason as when saving: the answer is wanted after
        // the wait.
        const isWaiting = sincePress();
        await remove({ id: template?._id ?? '' }, `Template "${template?.name}" deleted successfully!`);
        // Closes whether or not the state is reset afterwards, but not if the removal rejects, as
        // the lines below it are then skipped.
        setOpen(false);
        // The empty id stands for no template, as in the select.
        if (isWaiting()) state.loadTemplate('');
      }}
    >
      <p>Are you sure you want to delete the template "{template?.name}"?</p>
      <p>This action cannot be undone.</p>
    </ModalConfirm>
  ));
  // Works without a chosen template too, under the name "Current Configuration". The suggested
  // name is valid as it stands, so it can be confirmed without typing.
  const exporting = useDialog((dialog) => (
    <NameDialog
      {...dialog}
      title="Export Report Template"
      label="Exported Template Name"
      initial={template?.name || 'Current Configuration'}
      validate={(name) => (name.trim() ? undefined : 'Template name is required')}
      confirmButtonLabel="Export Template"
      hint={(name) => `File will be saved as: ${templateFileName(name)}`}
      onSubmit={(typed) => {
        const name = typed.trim();
        // Exports reportConfig, which has the event's filters in it, whereas saving a template
        // starts from pageConfigs. It runs synchronously, so the message below appears only if
        // nothing was thrown.
        exportTemplate(name, reportConfig);
        showSuccessNotification(`Template "${name}" exported successfully!`);
      }}
    >
      <ActivePagesSummary pageConfigs={pageConfigs} />
    </NameDialog>
  ));

  // The keys on the pattern editor and the save button make React start them afresh when another
  // template is chosen, which drops the state they hold. The save button also starts afresh when
  // the opened configuration changes. The four dialogs stand outside the collapsible part, so
  // collapsing the row doesn't unmount them.
  return (
    <div className="flex flex-wrap items-center gap-1">
      <IconButton
        icon={isExpanded ? ChevronLeft : ChevronRight}
        label={isExpanded ? 'Collapse template actions' : 'Expand template actions'}
        aria-expanded={isExpanded}
        onClick={() => setExpanded(!isExpanded)}
      />
      {isExpanded && (
        <>
          <Button condensed primary toolTip="Save current configuration as a new template" onClick={saving.open}>
            Save as New
          </Button>
          <FilenamePatternEditor key={template?._id} template={template} />
          <SaveTemplateButton
            key={`${template?._id} ${JSON.stringify(state.opened)}`}
            state={state}
            template={template}
          />
          <Button
            condensed
            disabled={!template}
            toolTip="Rename the currently selected template"
            onClick={renaming.open}
          >
            Rename
          </Button>
          <Button
            condensed
            destructive
            disabled={!template}
            toolTip="Delete the currently selected template"
            onClick={deleting.open}
          >
            Delete
          </Button>
          <Button condensed toolTip="Export current configuration state to JSON" onClick={exporting.open}>
            Export
          </Button>
          <ImportTemplateButton state={state} names={names} />
        </>
      )}
      {saving.dialog}
      {renaming.dialog}
      {deleting.dialog}
      {exporting.dialog}
    </div>
  );
}
