/*
 * Asks for an optional setup and inserts a run after the given one. Submitting sends the write,
 * reports its outcome as a notification and closes the dialog, while saving is disabled as long as
 * the write is pending.
 */
import { useInsertRunMutation } from '../api/generated/operations/InsertRun.ts';
import { useWrite } from '../api/useWrite.ts';
import { showErrorNotification, showSuccessNotification } from '../frame/base/notifications.tsx';
import type { RunSummary } from '../runs/data/SessionDriverContext.tsx';
import { CarSetupSearch } from '../runsheet/setup/CarSetupSearch.tsx';
import { LoadingIndicator } from '../ui/LoadingIndicator.tsx';
import { ModalForm } from '../ui/stateful-form/ModalForm.tsx';

/**
 * Kept outside the component, so each render passes the same object as initial values.
 */
const nothing = { setupID: '' };

/** Puts a run between two others, with a copy of a setup or without one. */
export function InsertRunDialog({ run, close }: { run: RunSummary; close: () => void }) {
  const insert = useWrite({ useMutation: useInsertRunMutation, failed: (reason) => reason || 'Unknown error' });
  return (
    <ModalForm
      title={`Insert new run after run ${run.NRun ?? ''} (${run.NRunTiming ?? ''})`}
      testId="insert-run"
      open
      setOpen={close}
      initialValues={nothing}
      disableSave={insert.isPending}
      modalClassNames="w-160"
      onSubmit={async ({ setupID }) => {
        // A field with nothing but spaces counts as no setup and is sent as undefined.
        const sourceSetupID = setupID.trim() || undefined;
        const { insertRun } = await insert({ insertAfterRunSheetID: run._id, sourceSetupID });
        // The server can answer and still refuse, so success is checked apart from failed
        // requests.
        if (insertRun?.success) showSuccessNotification(insertRun.message || 'Run inserted');
        else showErrorNotification(insertRun?.message || 'Unknown error');
        // Runs after a refusal, too. If the insert throws, this line is not reached.
        close();
      }}
    >
      <div className="min-h-125">
        <CarSetupSearch disableCreateCarSetup />
      </div>
      {insert.isPending && <LoadingIndicator inline text="Adding Run" />}
    </ModalForm>
  );
}
