/*
 * Asks for confirmation, starts the calculation of all mileages, and then closes and has the tyre
 * queries invalidated. The parent owns the open state, and the pending state of the write is
 * passed to the dialog as `isSaving`.
 */
import { useCalculateAllMileagesMutation } from '../../api/generated/operations/CalculateAllMileages.ts';
import { useWrite } from '../../api/useWrite.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';

type CalculateAllMileagesDialogProps = { open: boolean; setOpen: (open: boolean) => void };

export function CalculateAllMileagesDialog({ open, setOpen }: CalculateAllMileagesDialogProps) {
  const calculate = useWrite({
    useMutation: useCalculateAllMileagesMutation,
    done: 'All mileages have been calculated.',
    failed: 'Unable to calculate mileages.',
  });
  return (
    <ModalConfirm
      title="Calculate All Mileages"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Calculate"
      primaryButton
      isSaving={calculate.isPending}
      onConfirm={async () => {
        // The rejection is swallowed so that the steps below also run after a failure, whose text
        // `useWrite` was given. The dialog stays open until the request has settled, but doesn't
        // wait for the invalidation.
        await calculate({}).catch(() => {});
        setOpen(false);
        void invalidateTyreQueries();
      }}
    >
      <p className="mb-4">Are you sure you wish to calculate all mileages?</p>
      <p>Please note this may take a moment.</p>
    </ModalConfirm>
  );
}
