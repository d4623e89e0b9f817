/*
 * Edits a start and an end field of the surrounding form, each on the laptop's clock and, if the
 * track's zone differs, a second time on the track's clock. Both inputs of one side are bound to
 * the same form field, so there is one stored value and no copy to keep in step. The watched
 * values feed the zone calculation and the check for an end before the start. It must be rendered
 * inside a FormProvider, from which it takes the form control.
 */
import { type FieldPathByValue, type FieldValues, useFormContext, useWatch } from 'react-hook-form';
import { millisecondsOf } from '../../domain/zones.ts';
import { FieldError } from '../../records/FieldError.tsx';
import { useCalculateTZTrack } from '../../ui/domain/track-time-zones.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { DateTimeField } from '../../ui/form/DateTimeField.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/**
 * Built on the general FieldValues and not on one form's type, so the picker fits any form; that a
 * name exists there is up to the caller.
 */
type Time = FieldPathByValue<FieldValues, string | null>;

type EventSessionDatePickerProps = {
  /** Fields of the form around. */
  name: { start: Time; end: Time };
  label?: { start: string; end: string };
  /** Whose track tells the second clock; without one it is the event's. */
  trackLayoutID?: string | null;
  eventID?: string | null;
};

/** Start and end on this machine's clock and, where it differs, on the track's. */
export function EventSessionDatePicker({
  name,
  label = { start: 'Start Time', end: 'End Time' },
  trackLayoutID,
  eventID,
}: EventSessionDatePickerProps) {
  const { control } = useFormContext();
  const { laptopZone } = useClock();
  // Watched and not read once, so that the zones and the warnings below follow each edit.
  const [start, end] = useWatch({ control, name: [name.start, name.end] });
  const { trackTZ, timezonesDiffer } = useCalculateTZTrack({ trackLayoutID, eventID, times: [start, end] });
  // Undefined when the zones agree, which hides both second inputs and the yellow warning with one
  // value.
  const trackZone = timezonesDiffer ? trackTZ : undefined;
  return (
    <div className="flex flex-col gap-2">
      <div className="grid grid-cols-2 gap-2">
        {(['start', 'end'] as const).map((side) => (
          <fieldset key={side} className="flex min-w-0 flex-col gap-2 rounded-sm border border-line px-3 pt-1 pb-3">
            <legend className="px-1 text-xs font-semibold text-strong">{label[side]}</legend>
            <DateTimeField
              control={control}
              name={name[side]}
              label={`Local Time (${laptopZone})`}
              suffix={undefined}
            />
            <FieldError name={name[side]} />
            {trackZone && (
              <DateTimeField
                control={control}
                name={name[side]}
                label={`Track Time (${trackZone})`}
                displayTimezone={trackZone}
                suffix={undefined}
              />
            )}
          </fieldset>
        ))}
      </div>
      {trackZone && (
        <WarningMessage
          isFixed
          level="yellow"
          condensed
          text="Your timezone is different to the timezone of the event."
          classNames="mx-0"
        />
      )}
      {millisecondsOf(end) < millisecondsOf(start) && (
        <WarningMessage condensed text="The 'End Time' is before the 'Start Time'" classNames="mx-0" />
      )}
    </div>
  );
}
