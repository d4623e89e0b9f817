import { useState } from 'react';
import { useEnforceLatestVersionChassisSpecVersionOnCarSetupsMutation } from '../../api/generated/operations/EnforceLatestVersionChassisSpecVersionOnCarSetups.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';

/** Moves the setups of a time to the newest version. `row` is the id of the first one. */
export function EnforceLatestVersionModal({ open, setOpen, row }: RowDialogProps<string>) {
  const [initialValues] = useState(() => {
    const now = new Date();
    // Midnight here: east of Greenwich, that of UTC is still to come on the first morning of a year.
    return { timeRangeStart: new Date(now.getFullYear(), 0, 1).toISOString(), timeRangeEnd: now.toISOString() };
  });
  const enforce = useWrite({
    useMutation: useEnforceLatestVersionChassisSpecVersionOnCarSetupsMutation,
    done: 'All chassis in specified range have been updated to the latest spec version',
    failed: 'Unable to update the car setups',
    refresh: ['GetChassisSpecById'],
  });
  return (
    <ModalForm
      title="Enforce Latest Version"
      confirmButtonLabel="Enforce Latest Version"
      open={open}
      setOpen={setOpen}
      initialValues={initialValues}
      onSubmit={async (range) => {
        await enforce({ rootSpecificationID: row, ...range });
        setOpen(false);
      }}
    >
      <DateTimeFormField name="timeRangeStart" label="Date from" required minDate={initialValues.timeRangeStart} />
      <DateTimeFormField name="timeRangeEnd" label="Date to" required />
      <p>Enforce latest chassis spec version?</p>
      <p>Please note this action is irreversible.</p>
    </ModalForm>
  );
}
