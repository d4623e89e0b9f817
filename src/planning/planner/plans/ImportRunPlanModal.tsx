/*
 * Lets the person choose a plan from a tree and has the server clone it for the given session and
 * contestant. The choice is held here as an id, and submitting is possible only once there is one.
 * After success the caller is told and the dialog closes.
 */
import { type FormEvent, useMemo, useState } from 'react';
import { useCloneRunPlanMutation } from '../../../api/generated/operations/CloneRunPlan.ts';
import { useRunPlansForImportModalQuery } from '../../../api/generated/operations/RunPlansForImportModal.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { dataStateText } from '../../../ui/DataState.tsx';
import { ModalFormRHC } from '../../../ui/form/ModalFormRHC.tsx';
import { PlainCustomSelect } from '../../../ui/form/PlainCustomSelect.tsx';
import { runPlanTree } from './run-plan-tree.ts';

interface ImportRunPlanModalProps {
  sessionID: string;
  contestantID: string;
  onChanged: () => void;
  onClose: () => void;
}

/** Copies the plan of any session into this one. */
export function ImportRunPlanModal({ sessionID, contestantID, onChanged, onClose }: ImportRunPlanModalProps) {
  const { data, isError } = useRunPlansForImportModalQuery();
  // Until the plans have arrived the tree is built from null. The memo keeps the same options
  // while only the choice or the state of the write changes.
  const options = useMemo(() => runPlanTree(data?.runPlans ?? null), [data]);
  const [runPlanID, choose] = useState<string | null>(null);
  const clone = useWrite({
    useMutation: useCloneRunPlanMutation,
    failed: 'Unable to import run plan',
    refresh: ['GetRunPlansForSessionAndDriver'],
  });

  function submit(event: FormEvent) {
    // Keeps the browser from sending the form itself, which would load the page anew.
    event.preventDefault();
    // Also narrows `runPlanID` to a string for the call below.
    if (!runPlanID) return;
    clone({ contestantID, runPlanID, sessionID }).then(
      () => {
        // Both calls wait for the server. After a failure neither runs, so the dialog stays open
        // with its choice and the person can try again.
        onChanged();
        onClose();
      },
      () => {},
    );
  }
  return (
    <ModalFormRHC
      title="Select Run Plan to Import"
      open
      onClose={onClose}
      onSubmit={submit}
      confirmButtonLabel="Import"
      confirmButtonDisabled={!runPlanID || clone.isPending}
      formDefaultProps={{ loading: clone.isPending }}
      className="w-120"
    >
      <PlainCustomSelect
        select="single"
        label="Source"
        selectionDisplayLabel="selecteds-and-ancestors"
        options={options}
        emptyMessage={dataStateText({ data, isError }, 'No run plans')}
        onChange={choose}
      />
    </ModalFormRHC>
  );
}
