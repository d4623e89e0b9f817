/*
 * Edits the list of followed car numbers as comma separated text and compares it with the start
 * numbers of the event's season. A button above the input shows those numbers and takes them over
 * with one click. Warnings appear when the season has none, or when the text leaves some of them
 * out.
 */
import { useGetEventContestantsQuery } from '../../api/generated/operations/GetEventContestants.ts';
import type { GetEventContestantsQuery } from '../../api/generated/types.ts';
import { besideField } from '../../ui/besideField.ts';
import { cn } from '../../ui/cn.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { levelClasses, WarningMessage } from '../../ui/WarningMessage.tsx';
import { missesCars } from './timing-config-form.ts';

/**
 * Contestants without a start number, or with nothing but blanks in it, fall out; the others keep
 * theirs untrimmed. Of '7', ' ' and null only '7' is left.
 */
const seasonNumbers = ({ event }: GetEventContestantsQuery) =>
  (event?.season?.contestants ?? []).flatMap((contestant) =>
    contestant?.startNumber?.trim() ? [contestant.startNumber] : [],
  );

type FollowedCarsFieldProps = { eventID: string | null; disabled: boolean };

/** The cars whose times are written, beside those of the event's season. */
export function FollowedCarsField({ eventID, disabled }: FollowedCarsFieldProps) {
  // This is the same form value that the input below edits, so the button replaces the whole text:
  // 7 and 12 become '7,12', whatever was typed before.
  const { value: followed, onChange } = useStatefulField('followedCarNumbers');
  const { data, isLoading } = useGetEventContestantsQuery(
    { id: eventID ?? '' },
    { enabled: !!eventID, select: seasonNumbers },
  );
  // Without an event the list is empty, even if the query should still hold data. While loading
  // it's empty too, hence the check of isLoading before the warning.
  const numbers = (eventID && data) || [];
  return (
    <>
      {numbers.length > 0 && (
        <button
          type="button"
          disabled={disabled}
          title="Follow these cars"
          {...besideField}
          onClick={() => onChange(numbers.join(','))}
          className={cn('w-fit rounded-sm border px-2 py-1 text-left wrap-anywhere', levelClasses.neutral)}
        >
          <b>Contestant Numbers in this Season: </b>
          {numbers.join(', ')}
        </button>
      )}
      {!numbers.length && !isLoading && (
        <WarningMessage
          condensed
          classNames="mx-0"
          text="No season contestant numbers associated with selected season"
        />
      )}
      <InputFormField
        name="followedCarNumbers"
        label="Followed Cars"
        toolTip="Comma separated list of car numbers to follow in the Chronalis data stream. Use ALL to follow the complete grid."
        disabled={disabled}
      />
      {missesCars(followed, numbers) && (
        <WarningMessage condensed classNames="mx-0" text="Not all season contestants are being followed" />
      )}
    </>
  );
}
