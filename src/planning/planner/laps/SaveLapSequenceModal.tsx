/*
 * Asks for a name and adds the given laps as a new template. On submit the name is checked against
 * the known templates first; only then are the laps reduced to their types and sent through the
 * write hook, which gets showTemplates as its refresh. The name check is a plain function, apart
 * from the form.
 */
import { useForm } from 'react-hook-form';
import { useAddLapSequenceMutation } from '../../../api/generated/operations/AddLapSequence.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import type { RowDialogProps } from '../../../records/dialogs.ts';
import { NewRecordModal } from '../../../records/NewRecordModal.tsx';
import { TextField } from '../../../ui/form/TextField.tsx';
import { CondensedLapSequenceOverview } from '../../lap-sequence/CondensedLapSequenceOverview.tsx';
import { type EditorLap, toLapSequenceInput } from '../../lap-sequence/lap-sequence.ts';
import { lapsText } from '../../lapsText.ts';
import { templateNameRules } from '../../templates/LapSequenceFormFields.tsx';
import { showTemplates } from '../../templates/lap-sequence-form.ts';
import type { LapTemplate } from './templates.ts';

export interface SaveLapSequenceProps {
  /**
   * Laps as the caller holds them, so unsaved edits are included. They may be empty, which saves
   * an empty template.
   */
  lapSequence: readonly EditorLap[];
  /** Their names are taken. */
  templates: readonly LapTemplate[];
  raceSeriesID: string | null;
}

/**
 * Spaces at the ends and capitals don't make a name different: " Long Run" and "long run" are the
 * same. A null name gives undefined, which equals no typed name.
 */
const sameName = (name: string | null) => name?.trim().toLowerCase();

/** Says why a name can't be taken. */
export function validateLapSequenceTemplateName(name: string, templates: readonly Pick<LapTemplate, 'name'>[]) {
  // Comes before the comparison, so a name of nothing but spaces is reported as missing and not as
  // taken. Undefined at the end means that the name can be used.
  if (!name.trim()) return 'Template name is required';
  const isTaken = templates.some((template) => sameName(template.name) === sameName(name));
  return isTaken ? 'A template with this name already exists' : undefined;
}

/**
 * The props that aren't named here, such as open and setOpen, are handed to NewRecordModal
 * untouched.
 */
export function SaveLapSequenceModal({
  lapSequence,
  templates,
  raceSeriesID,
  ...dialog
}: SaveLapSequenceProps & RowDialogProps) {
  const form = useForm({ defaultValues: { name: '' } });
  const add = useWrite({
    useMutation: useAddLapSequenceMutation,
    // An empty reason gets the general sentence as well, not just a missing one.
    failed: (reason) => reason || 'An unexpected error occurred while saving the lap sequence',
    refresh: showTemplates,
  });

  async function store({ name: typed }: { name: string }) {
    // The rules of the text field are fixed and don't know the templates, so a taken name is
    // caught here, before anything is sent.
    const refusal = validateLapSequenceTemplateName(typed, templates);
    if (refusal) {
      showErrorNotification(refusal);
      return false;
    }
    // The name is stored trimmed, in line with the comparison above, which ignores outer spaces
    // too.
    const name = typed.trim();
    // Only the type of each lap goes into the template. Ids and completed marks belong to the run:
    // { _id: 'a', lapType: 'OUT', showAsCompleted: true } goes in as { lapType: 'OUT' }.
    const laps = toLapSequenceInput(lapSequence.map(({ lapType }) => ({ lapType })));
    await add({ record: { name, laps } }, `Lap sequence "${name}" saved successfully!`);
  }
  return (
    <NewRecordModal
      {...dialog}
      title="Save Lap Sequence"
      confirmButtonLabel="Save as New"
      form={form}
      store={store}
      className="w-120"
    >
      <div className="rounded-sm border border-line p-2">
        <p className="mb-1 flex justify-between">
          <span className="text-muted">Current sequence</span>
          {lapsText(lapSequence.length)}
        </p>
        <CondensedLapSequenceOverview
          laps={lapSequence}
          maxIcons={8}
          raceSeriesID={raceSeriesID}
          emptyState="This template will be saved as an empty lap sequence."
        />
      </div>
      <TextField control={form.control} name="name" label="Template Name" autoFocus rules={templateNameRules} />
      <p className="text-xs text-muted">
        Save the current editor sequence as a new template that can be loaded into other runs later.
      </p>
    </NewRecordModal>
  );
}
