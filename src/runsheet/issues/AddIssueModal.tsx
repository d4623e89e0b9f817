/*
 * A short form that creates an issue for one run. The run's place is fixed when the dialog is
 * first drawn and feeds the number preview, the parts picker and the saved record alike. On submit
 * the number and the open status are added, the record is sent, and only then are the values
 * remembered and the dialog closed.
 */
import { useState } from 'react';
import { AddIssueDocument } from '../../api/generated/operations/AddIssue.ts';
import { useGenerateIssueNumberQuery } from '../../api/generated/operations/GenerateIssueNumber.ts';
import type { CreateOneIssueInput } from '../../api/generated/types.ts';
import { sendChange } from '../../api/sendChange.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { showIssues } from '../../issues/issue.ts';
import { numberOf } from '../../issues/numberOf.ts';
import { numberVariables } from '../../issues/numberVariables.ts';
import { IssuePartsPicker } from '../../issues/parts/IssuePartsPicker.tsx';
import { useIssueStatuses } from '../../issues/useIssueStatuses.ts';
import { useLastIssueDropdownValues } from '../../issues/useLastIssueDropdownValues.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { placeOfRun } from './placeOfRun.ts';

interface AddIssueModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  /** The run that it is about, from its first drawing on. */
  runSheet?: RunSheet | null;
}

/** An issue about this run in a few words. Its own page takes the rest. */
export function AddIssueModal({ open, setOpen, runSheet }: AddIssueModalProps) {
  const { updateLastValuesFromForm } = useLastIssueDropdownValues();
  const { openStatus } = useIssueStatuses();
  // The initialiser runs once, so a run sheet that changes while the dialog is open neither resets
  // what was typed nor moves the issue to another run.
  const [initialValues] = useState<CreateOneIssueInput>(() => ({
    ...placeOfRun(runSheet),
    number: '',
    description: '',
  }));
  // Serves only as the placeholder. The number that is saved comes from numberOf at the time of
  // submitting.
  const { data: preview } = useGenerateIssueNumberQuery(numberVariables(initialValues));

  // The steps depend on their order: numberOf is awaited first, because the record needs its
  // result before it can be sent.
  const add = useWrite({
    useMutation: inSteps(async (values: CreateOneIssueInput) => {
      // Without a status, nobody who looks for what is open would find it.
      const record = { ...values, number: await numberOf(values), userEnumIssueStatusID: openStatus?._id };
      await sendChange(AddIssueDocument, { record });
    }),
    done: 'Issue created',
    failed: 'Unable to create the issue',
    refresh: showIssues,
  });
  async function save(values: CreateOneIssueInput) {
    // Has to be awaited: if it rejects, the two lines below are skipped, so the dialog stays open
    // with its input.
    await add(values);
    updateLastValuesFromForm(values);
    setOpen(false);
  }
  return (
    <ModalForm
      title="Add Issue"
      open={open}
      setOpen={setOpen}
      initialValues={initialValues}
      onSubmit={save}
      modalClassNames="lg:max-w-225"
    >
      <InputFormField
        name="number"
        label="Number (auto-generated if left blank)"
        placeholder={preview?.generateIssueNumber?.number ?? undefined}
      />
      <InputFormField name="description" label="Title" required autoFocus />
      <PartField runSheetID={initialValues.runSheetID} />
    </ModalForm>
  );
}

/**
 * A component of its own, since the field hook has to be called inside the form, and AddIssueModal
 * is what draws that form.
 */
function PartField({ runSheetID }: { runSheetID?: string | null }) {
  const { value, onChange } = useStatefulField('partID');
  return <IssuePartsPicker onlyActive height="30vh" runSheetID={runSheetID} partID={value} onChoose={onChange} />;
}
