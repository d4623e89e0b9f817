/*
 * Offers a start and an end field for a time range. The range is held as wall-clock text while the
 * input works with instants, so each value is converted on its way in and back again on a change.
 */
import { convertLocalTimeToUtc, convertUtcToLocalTime } from '../../domain/zones.ts';
import { PlainValueInput } from '../../ui/form/PlainValueInput.tsx';

type TimeRangeFieldsProps = {
  timeZone: string;
  startTime: string | null;
  endTime: string | null;
  setRange: (start: string | null, end: string | null) => void;
};

/** The ends of the time range, which are kept as what the clock of the page shows */
export function TimeRangeFields({ endTime, setRange, startTime, timeZone }: TimeRangeFieldsProps) {
  // The slice keeps 16 characters, so "2026-06-07T00:34:56" is stored as "2026-06-07T00:34". A
  // cleared field skips the conversion and passes its empty value on.
  const field = (label: string, text: string | null, change: (text: string | null) => void) => (
    <PlainValueInput<string | null>
      aria-label={label}
      type="datetime-local"
      timeZone={timeZone}
      suffix=""
      value={convertLocalTimeToUtc(text, timeZone) || null}
      onChange={(instant) => change(instant && convertUtcToLocalTime(instant, timeZone).slice(0, 16))}
    />
  );
  return (
    <>
      {field('Start', startTime, (start) => setRange(start, endTime))}
      {field('End', endTime, (end) => setRange(startTime, end))}
    </>
  );
}
