/*
 * Draws the cells of the lap table that need more than a plain text: times of day, the lap time,
 * the session time that is left and the track layout. Each gets its row through `LapCellProps`,
 * while what the whole table shares, such as the time zone and the layouts, comes from
 * `useLapTable`. Only the layout cell writes, through the table's `writer` and under the key of
 * its row.
 */
import { use } from 'react';
import { millisecondsToHMSString, timeString } from '../../domain/time.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { LapCellField, lapValuePath } from './LapCellField.tsx';
import { useLapTable } from './LapTableContext.ts';
import type { LapCellProps } from './lap-columns.tsx';
import { getSessionEndTextClass, lookOfMark } from './lap-marks.ts';
import type { LapTableRow } from './lap-rows.ts';
import { getSessionTimeRemaining, isPlannedTime } from './lap-times.ts';
import { RunClosedContext } from './RunClosedContext.ts';

function DayTime({ time, className }: { time: string; className?: string }) {
  const { trackTimeZone } = useLapTable();
  return (
    <DisplayTime
      dateTime={time}
      timeFormat="TIME"
      showSeconds
      useUserPreference
      trackTimeZone={trackTimeZone}
      classNames={className}
    />
  );
}

export const DayTimeCell = ({ row }: LapCellProps) =>
  row.tDay ? <DayTime time={row.tDay} className={getSessionEndTextClass(row)} /> : null;

/** Laps into and out of the pits show when that was; without a clock they have their time like any other. */
function pitTime({ lapType, BPitIn, BPitOut, tDay, tDayPitIn, tDayPitOut }: LapTableRow) {
  // A lap marked both ways counts as one into the pits, since this test comes first. `tDay` stands
  // in for a missing pit time; without either, `LapTimeCell` shows the lap time instead.
  if (lapType === 'IN' || BPitIn) return tDayPitIn ?? tDay;
  return lapType === 'OUT' || BPitOut ? (tDayPitOut ?? tDay) : undefined;
}

export function LapTimeCell({ row, marks }: LapCellProps) {
  const { tLapManual, tLapMax } = row;
  const atPit = pitTime(row);
  // The timing's value goes before the typed one, which shows only where the first gives no text.
  const time = timeString(tLapMax) || timeString(tLapManual);
  return (
    <CustomTooltipWrapper
      content={row._id && `Time:\nManual: ${timeString(tLapManual)}\nTiming: ${timeString(tLapMax)}`}
      className="cursor-default"
    >
      {atPit ? (
        <DayTime time={atPit} className="text-muted" />
      ) : (
        // The cell has the look of a best time, or of a planned one.
        <span className={cn(!lookOfMark(marks, 0) && !isPlannedTime(row) && 'font-medium text-strong')}>{time}</span>
      )}
    </CustomTooltipWrapper>
  );
}

export function TimeRemainingCell({ index }: LapCellProps) {
  const isClosed = use(RunClosedContext);
  // The time is worked out from the run sheet and not from the row, so `index` must count in the
  // run's order even when the rows are shown reversed.
  const left = useRunSheetContext(
    ({ runSheet }) => runSheet?.laps && getSessionTimeRemaining(runSheet, index, isClosed),
  );
  // Exactly 0 isn't red yet. The type is tested first because there may be no number, for instance
  // before the run sheet has laps.
  return (
    <span className={cn(typeof left === 'number' && left < 0 && 'text-error')}>
      {millisecondsToHMSString(left, true)}
    </span>
  );
}

/** The layout that the lap was driven on, where the event has several. */
export function TrackLayoutCell({ row, rowKey, name }: LapCellProps) {
  const { runSheetID, isEditable, trackLayouts, writer } = useLapTable();
  // With a single layout there is nothing to choose, and without an `_id` the field would have no
  // lap to name in its path.
  if (trackLayouts.length < 2 || !row._id) return null;
  // The prompt is there only while the lap has no layout, and it can't be picked. So a layout can
  // be exchanged for another here, but not taken away.
  const options = () => (
    <>
      {!row.trackLayoutID && (
        <option value="" disabled>
          Select layout
        </option>
      )}
      {trackLayouts.map(({ _id, name }) => (
        <option key={_id} value={_id}>
          {name}
        </option>
      ))}
    </>
  );
  return (
    <LapCellField
      aria-label={name}
      runSheetID={runSheetID}
      type="select"
      currentServerValue={row.trackLayoutID ?? ''}
      shown={trackLayouts.find(({ _id }) => _id === row.trackLayoutID)?.name ?? 'Select layout'}
      options={options}
      disabled={!isEditable}
      path={lapValuePath(row._id, 'trackLayoutID')}
      save={(value, typing) => writer.save(rowKey, () => ({ trackLayoutID: `${value}` }), typing)}
    />
  );
}
