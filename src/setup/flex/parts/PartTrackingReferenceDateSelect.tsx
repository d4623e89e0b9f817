/*
 * Offers the dates of the tracking records of a part as its reference date and saves the one that
 * is chosen. The stored date and the dates of the records are merged into one list, newest first.
 * A choice goes through useStoredValue to the change of usePartChange, which sends it to the
 * server.
 */
import { useGetPartInstanceTrackingReferenceDatesQuery } from '../../../api/generated/operations/GetPartInstanceTrackingReferenceDates.ts';
import { notNullish } from '../../../domain/guards.ts';
import { convertToLocalTime, millisecondsOf } from '../../../domain/zones.ts';
import { useStoredValue } from '../../../records/useStoredValue.ts';
import { useClock } from '../../../ui/domain/useClock.ts';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import type { PartSelectProps } from './PartInstancePartSelect.tsx';
import { usePartChange } from './part-change.ts';
import { readPartKey } from './part-key.ts';

/** From when on the life of the part counts: one of the times at which it was noted. */
export function PartTrackingReferenceDateSelect({ currentPartInstance: instance, specID, ...props }: PartSelectProps) {
  useClock();
  const partID = instance?.partID ?? '';
  const { data } = useGetPartInstanceTrackingReferenceDatesQuery({ partID }, { enabled: !!partID });
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  const { readingLocation } = readPartKey(props.fieldKey);
  const { change } = usePartChange({ instance, specID, readingLocation });
  const stored = instance?.trackingItemReferenceDate ?? '';
  // The empty option arrives as an empty string and is sent as null, which is how a date is
  // cleared.
  const [shown, choose] = useStoredValue(stored, (date) => change({ trackingItemReferenceDate: date || null }));

  // Records without a date drop out here, as flatMap flattens the empty array to nothing. The Set
  // below then joins records with the same date string, which would otherwise give two options
  // with one key.
  const noted = data?.trackingRecords?.items?.filter(notNullish).flatMap(({ date }) => date ?? []) ?? [];
  // The chosen one stays in sight, also where its record is gone.
  const dates = [...new Set([...noted, ...(stored ? [stored] : [])])];
  // A choice is passed on only with a part to change, and only if it differs from what is shown,
  // so choosing the same date again sends nothing.
  return (
    <StyledSelectSmall
      aria-label={props.label}
      value={shown}
      onChange={() => {}}
      onChoose={(date) => instance && date !== shown && choose(date)}
      locked={isLocked}
      disabled={!props.userCanEdit || !instance}
      backgroundColour={props.backgroundColour}
      textAlign={props.textAlign}
    >
      <option value="" />
      {dates
        .toSorted((a, b) => millisecondsOf(b) - millisecondsOf(a))
        .map((date) => (
          <option key={date} value={date} children={convertToLocalTime(date).replace('T', ' ')} />
        ))}
    </StyledSelectSmall>
  );
}
