/*
 * Asks for a date and adds a general record with the reset flag for one item of one part. Existing
 * records are not touched by this: the reset is itself a record in the history.
 */
import { useState } from 'react';
import { useAddTrackingRecordGeneralMutation } from '../../api/generated/operations/AddTrackingRecordGeneral.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import type { TrackedItem } from './AddTrackingRecordDialog.tsx';
import { trackingQueries } from './tracking-records.ts';

/** The item starts anew, as after a service. */
export function ResetTrackingRecordDialog({ open, setOpen, row: { partID, item } }: RowDialogProps<TrackedItem>) {
  // Made once, on the first render, so the form keeps the same initial values while the dialog
  // renders again; a fresh time each render would be a new starting point.
  const [values] = useState(() => ({ date: new Date().toISOString() }));
  const reset = useWrite({
    useMutation: useAddTrackingRecordGeneralMutation,
    failed: 'Unable to reset the tracking record',
    refresh: trackingQueries,
  });
  return (
    <ModalForm
      title="Reset tracking record"
      confirmButtonLabel="Reset"
      open={open}
      setOpen={setOpen}
      initialValues={values}
      onSubmit={async ({ date }) => {
        await reset({ record: { date, partID, trackingItemID: item._id, type: 'GENERAL', reset: true } });
        // Comes after the awaited write, so a rejected one would leave the dialog open with its
        // date.
        setOpen(false);
      }}
    >
      <DateTimeFormField name="date" label="Reset from" isPast />
    </ModalForm>
  );
}
