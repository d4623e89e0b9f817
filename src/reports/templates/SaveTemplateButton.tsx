/*
 * Saves the current pages into the chosen template by way of useWholeSave, which gets three things
 * to work with: the configuration as it was opened, a way to read the newest stored one, and the
 * one to write. Each goes through keptOf, so that they have the same form and can be compared.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetReportTemplatesDocument } from '../../api/generated/operations/GetReportTemplates.ts';
import type { AllReportTemplateVars } from '../../api/generated/types.ts';
import { useWholeSave } from '../../records/useWholeSave.tsx';
import { Button } from '../../ui/Button.tsx';
import { Save } from '../../ui/icons.ts';
import { keptOf, type ReportTemplateState } from '../state/useReportTemplateState.ts';
import { reportTemplateToPageConfigs } from './reportTemplateToPageConfigs.ts';
import { toReportTemplateRecord } from './template-record.ts';
import { useUpdateTemplate } from './useTemplateWrites.ts';

interface SaveTemplateButtonProps {
  state: ReportTemplateState;
  template: AllReportTemplateVars | undefined;
}

/** Writes the pages into the chosen template. What a colleague has saved there meanwhile isn't taken back unasked. */
export function SaveTemplateButton({ state, template }: SaveTemplateButtonProps) {
  const { isDirty, opened, pageConfigs, keepSaved } = state;
  const update = useUpdateTemplate((reason) => reason || 'Failed to save template');
  const whole = useWholeSave({
    known: opened && keptOf(opened),
    what: 'template',
    async read() {
      // Calls the fetcher directly and doesn't use the templates in the state, which may be older
      // than a colleague's save.
      const { reportTemplates } = await fetcher(GetReportTemplatesDocument)();
      const newest = reportTemplates?.items?.find((one) => one?._id === template?._id);
      // Undefined when the template is no longer in the list.
      return newest && keptOf(reportTemplateToPageConfigs(newest));
    },
  });
  const save = () => {
    if (!template?.name) return;
    const { _id, name } = template;
    whole.save(keptOf(pageConfigs), async () => {
      // Passes no name or logo, unlike saving as new.
      await update({ id: _id, record: toReportTemplateRecord(pageConfigs) }, `Template "${name}" saved successfully!`);
      // Comes after the update, so a rejected write doesn't mark the pages as saved.
      keepSaved(_id, pageConfigs);
    });
  };
  const hint = isDirty ? 'Save the currently selected template' : 'No changes to save';
  return (
    <>
      <Button
        condensed
        icon={Save}
        disabled={!isDirty || whole.isSaving}
        isLoading={whole.isSaving}
        toolTip={template ? hint : 'Select a template to save'}
        onClick={save}
      >
        Save
      </Button>
      {whole.question}
    </>
  );
}
