/*
 * Asks for a range of time and then moves the car setups in it to the newest version of a
 * specification. The setups are fetched once for the whole chain, and `LostClicksList` filters
 * them by the range that stands in the form, so a change of the dates needs no new request.
 * Confirming sends the root's id with the two dates.
 */
import { useState } from 'react';
import { useEnforceLatestVersionChassisSpecVersionOnCarSetupsMutation } from '../../api/generated/operations/EnforceLatestVersionChassisSpecVersionOnCarSetups.ts';
import { useGetClicksForChassisSpecQuery } from '../../api/generated/operations/GetClicksForChassisSpec.ts';
import { useWrite } from '../../api/useWrite.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { DataState } from '../../ui/DataState.tsx';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { ModalForm } from '../../ui/stateful-form/ModalForm.tsx';
import { LostClicksList } from './LostClicksList.tsx';

/** All setups of a car: too many to keep for one look. */
const unstored = { meta: { isNotStored: true }, gcTime: 0 };

/**
 * Both ids go into the query, but the write takes the root alone.
 */
interface Chain {
  /** The first version. */
  rootSpecificationID: string;
  newestID: string;
}

/** Moves the setups of a time to the newest version. */
export function EnforceLatestVersionModal({ open, setOpen, row }: RowDialogProps<Chain>) {
  // Kept in state so that a later render doesn't move the end of the range, or the earliest start
  // that the first field allows.
  const [initialValues] = useState(() => {
    const now = new Date();
    // Midnight here: east of Greenwich, that of UTC is still to come on the first morning of a year.
    return { timeRangeStart: new Date(now.getFullYear(), 0, 1).toISOString(), timeRangeEnd: now.toISOString() };
  });
  const { data, isError, isFetching } = useGetClicksForChassisSpecQuery({ ...row }, unstored);
  const enforce = useWrite({
    useMutation: useEnforceLatestVersionChassisSpecVersionOnCarSetupsMutation,
    done: 'All chassis in specified range have been updated to the latest spec version',
    failed: 'Unable to update the car setups',
    refresh: ['GetChassisSpecById'],
  });
  // Saving waits for data and for a running fetch to end, so the losses can be seen before they
  // are confirmed.
  return (
    <ModalForm
      title="Enforce Latest Version"
      confirmButtonLabel="Enforce Latest Version"
      open={open}
      setOpen={setOpen}
      initialValues={initialValues}
      disableSave={!data || isFetching}
      onSubmit={async (range) => {
        // A rejected write skips the next line, and the dialog stays open.
        await enforce({ rootSpecificationID: row.rootSpecificationID, ...range });
        setOpen(false);
      }}
    >
      <DateTimeFormField name="timeRangeStart" label="Date from" required minDate={initialValues.timeRangeStart} />
      <DateTimeFormField name="timeRangeEnd" label="Date to" required />
      {data ? <LostClicksList data={data} /> : <DataState data={data} isError={isError} className="m-0 p-0" />}
      <p>Enforce latest chassis spec version?</p>
      <p>Please note this action is irreversible.</p>
    </ModalForm>
  );
}
