/*
 * Holds the form for creating many tyres and ties its parts together. Form values and creation
 * mode go through `batchOf` into a preview on every change, and through the same function again on
 * submit. The resulting batch and the shared defaults become create records, which are written for
 * the contestant and, if there is one, the event. The page closes only after the write has
 * succeeded.
 */
import { useMemo, useState } from 'react';
import { useForm, useWatch } from 'react-hook-form';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { useCloseSaved } from '../../ui/form/useCloseSaved.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { BatchNameFields } from './BatchNameFields.tsx';
import { BatchPreview } from './BatchPreview.tsx';
import { BatchTyreFields } from './BatchTyreFields.tsx';
import {
  type BatchFormValues,
  batchOf,
  createdText,
  emptyBatch,
  isEmptyBatch,
  reasonForNothing,
  sharedTyreValues,
} from './batch-form.ts';
import { CreationPreference } from './CreationPreference.tsx';
import { factoryResultToCreateRecords } from './factoryResultToCreateRecords.ts';
import type { CreationType } from './generateTyres.ts';
import { useCreateTyresForContestant } from './useCreateTyresForContestant.ts';

interface TyreBatchFormProps {
  contestantID: string;
  /** Without an event the tyres join only the season pool. */
  eventID: string | null;
  mileageUnit: EnumLengthUnit;
}

export function TyreBatchForm({ contestantID, eventID, mileageUnit }: TyreBatchFormProps) {
  // Contestant and event are bound here once, so the records built on submit carry only tyres and
  // sets.
  const { createTyresForContestant } = useCreateTyresForContestant({ contestantID, eventID });
  const create = useWrite({
    useMutation: inSteps(createTyresForContestant),
    failed: 'Could not create the tyres',
    log: 'Creating the tyres failed',
  });
  // Kept outside the form because it is not a field of `BatchFormValues`, whose own `type` is the
  // kind of tyre. `batchOf` therefore takes it as a second argument.
  const [type, setType] = useState<CreationType>({ name: 'set' });
  const form = useForm<BatchFormValues>({ defaultValues: emptyBatch });
  const { control, setValue, formState, handleSubmit } = form;
  const close = useCloseSaved(form);
  // `useWatch` types its result as partial. The cast relies on `emptyBatch` giving every field a
  // default, so a new field needs one there as well.
  const values = useWatch({ control }) as BatchFormValues;
  // Rebuilt only when a value or the mode changes; the preview and the disabled state of the
  // submit button share this result.
  const batch = useMemo(() => batchOf(values, type), [values, type]);

  const onSubmit = handleSubmit(async (submitted) => {
    // Built from the values that passed validation rather than from the watched ones, so that
    // names and defaults come from the same snapshot.
    const batch = batchOf(submitted, type);
    // The same condition disables the submit button; here it also stops a submit that arrives
    // another way, before anything is written.
    if (isEmptyBatch(batch))
      return showErrorNotification('These settings would not create any tyre — check the preview.');
    // Kept apart from the batch, which holds the generated names and sets, and merged in when the
    // records are made.
    const defaults = sharedTyreValues(submitted);
    // `withSets` has to come from the same batch as `result`, because the result contains tyre
    // sets even when no set records are wanted.
    const records = factoryResultToCreateRecords(batch.result, { withSets: batch.withSets, defaults });
    // `close` runs only on success. The empty second handler ends a failed write quietly, so the
    // form stays open with its values and the user sees the text from `useWrite`.
    await create(records, createdText(batch)).then(close, () => {});
  });

  return (
    <FullPageFormRHC
      title={eventID ? 'Add event tyres' : 'Add pool tyres'}
      className="max-w-320"
      isNew
      isDirty={formState.isDirty}
      isSubmitting={formState.isSubmitting}
      submitDisabled={isEmptyBatch(batch)}
      onSubmit={onSubmit}
    >
      <div className="grid items-start gap-4 lg:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-3">
          <CreationPreference type={type} onChange={setType} />
          <BatchNameFields
            control={control}
            isSet={type.name === 'set'}
            onUseFormat={(format) => setValue('nameFormat', format, { shouldDirty: true, shouldValidate: true })}
          />
          <BatchTyreFields control={control} mileageUnit={mileageUnit} />
          <WarningMessage level="neutral" isFullWidth isFixed>
            {eventID ? (
              'The tyres will be added to the season pool and to this event.'
            ) : (
              <span>
                The tyres will be added to the season pool. If you want to add them to an event as well, use the button{' '}
                <i>Add event tyre</i> instead.
              </span>
            )}
          </WarningMessage>
        </div>
        <div className="min-w-0 lg:sticky lg:top-0">
          <BatchPreview batch={batch} reason={reasonForNothing(values, type)} />
        </div>
      </div>
    </FullPageFormRHC>
  );
}
