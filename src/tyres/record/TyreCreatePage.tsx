/*
 * Shows the form for one new tyre, taking the contestant and an optional event from the query
 * string. On submit the status is split from the other values, both are turned into a single
 * record, and that goes through the write hook as a list of one. The form closes only after the
 * write has succeeded. The hooks stand before the two early returns, so they run in the same order
 * while the mileage unit is still missing.
 */
import { useState } from 'react';
import { useForm } from 'react-hook-form';
import { useSearchParams } from 'react-router';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { useCloseSaved } from '../../ui/form/useCloseSaved.ts';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useCreateTyresForContestant } from '../creation/useCreateTyresForContestant.ts';
import {
  emptyTyreFormValues,
  type TyreSetEditValues,
  tyreFormValuesToCreateRecord,
} from '../fields/tyre-form-values.ts';
import { tyreStatusRecord, useTyreStatuses } from '../fields/tyre-status.ts';
import { TyreFormFields } from './TyreFormFields.tsx';

/**
 * Kept outside the component so that the status hook gets the same array on each render. It is
 * empty because the new tyre has no stored status to look up; only the list of statuses is wanted.
 */
const noTyres: string[] = [];
const defaultValues: TyreSetEditValues = { ...emptyTyreFormValues, status: null };

/** One new tyre for the contestant, and the event, that the address names. */
export function TyreCreatePage() {
  const [search] = useSearchParams();
  const contestantID = search.get('contestantID') ?? '';
  const eventID = search.get('eventID');
  // An empty `eventID=` in the address gives the texts for a pool tyre, just as a missing one
  // does.
  const isForEvent = !!eventID;
  const mileageUnit = useMileageUnit();
  const { statuses, isError } = useTyreStatuses(noTyres);
  const { createTyresForContestant } = useCreateTyresForContestant({ contestantID, eventID });
  const form = useForm({ defaultValues });
  const close = useCloseSaved(form);
  const { isDirty, isSubmitting } = form.formState;
  // Of the last try, for what is said of its failure.
  const [name, setName] = useState('');
  const create = useWrite({
    useMutation: inSteps(createTyresForContestant),
    failed: `Could not create tyre "${name}"`,
    log: `Creating tyre "${name}" failed`,
  });
  if (!contestantID) return <RecordState data={null} isError={false} missing="Contestant not found." />;
  // The mileage input needs its unit to show and read a number, so the form waits for it.
  if (!mileageUnit) return <RecordState data={undefined} isError={false} />;

  const onSubmit = form.handleSubmit(async ({ status, ...values }) => {
    // Spreading null adds nothing, so without a chosen status the record has no status keys from
    // here.
    const record = { ...tyreFormValuesToCreateRecord(values), ...(status && tyreStatusRecord(status)) };
    setName(values.name);
    // A failed write ends in the empty handler: `close` is skipped and the entries stay in the
    // form for another try.
    await create({ tyres: [record] }, `Tyre "${values.name}" created`).then(close, () => {});
  });
  return (
    <FullPageFormRHC
      title={isForEvent ? 'Add event tyre' : 'Add pool tyre'}
      className="max-w-176"
      onSubmit={onSubmit}
      isNew
      isDirty={isDirty}
      isSubmitting={isSubmitting}
    >
      <TyreFormFields control={form.control} statuses={isError ? undefined : statuses} mileageUnit={mileageUnit} />
      <WarningMessage
        level="neutral"
        condensed
        isFullWidth
        isFixed
        text={
          isForEvent
            ? 'This tyre will be added to the season pool and to this event.'
            : 'This tyre will be added to the season pool. If you want to add it to an event as well, use the button Add event tyre instead.'
        }
      />
    </FullPageFormRHC>
  );
}
