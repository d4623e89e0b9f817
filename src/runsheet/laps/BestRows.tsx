/*
 * Adds rows to the lap table that compare this run with the whole session. The first two give the
 * session's best lap and sectors, and the run's distance from them; on request, two more add up
 * the best sectors of the run and of the session. The values come from the run sheet context and
 * the columns from the caller, so that the cells line up with the laps.
 */
import { memo } from 'react';
import { timeString } from '../../domain/time.ts';
import { isLapTime } from '../../runs/data/best-laps.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { cn } from '../../ui/cn.ts';
import { keptCell } from '../../ui/grid/WideTable.tsx';
import { cellClass, rowClass } from './LapTableRowView.tsx';
import { formatTimeDelta } from './lap-marks.ts';
import type { ShownColumn } from './shown-columns.ts';

/**
 * The component is memoised, so the caller should keep the same columns array while the columns do
 * not change.
 */
interface BestRowsProps {
  columns: readonly ShownColumn[];
  showTheoretical?: boolean;
}

/** The session's best times, and how far this run is from them. */
export const BestRows = memo(({ columns, showTheoretical }: BestRowsProps) => {
  // Infinity stands for a lap time that is not there, which keeps the type a number. Each use that
  // needs a real time tests it with isLapTime first.
  const bestLapAll = useRunSheetContext((view) => view.bestLapAll ?? Number.POSITIVE_INFINITY);
  const bestSecAll = useRunSheetContext((view) => view.bestSecAll);
  const bestLapTime = useRunSheetContext((view) => view.bestLapTime ?? Number.POSITIVE_INFINITY);
  const bestSecRun = useRunSheetContext((view) => view.bestSecRun);

  // Both times have to be real, or the cell stays empty. The session's best is the first argument,
  // as in the sector deltas below.
  const lapDelta = isLapTime(bestLapAll) && isLapTime(bestLapTime) ? formatTimeDelta(bestLapAll, bestLapTime) : '';
  // Builds one cell for each shown column, even where it stays empty, because a missing cell would
  // shift those after it. The name shares the lap time cell with the value, and place picks the
  // sector within a sector column.
  const row = (name: string, lap: string, sector: (place: number) => string) => (
    <tr className={rowClass} aria-label={name}>
      {columns.map(({ key, field, place, kept }) => (
        <td key={key} className={cn(cellClass, 'text-best-all', kept && keptCell)} style={kept}>
          {field === 'LAPTIME' && (
            <span className="flex items-center justify-between">
              <span className="text-2xs text-muted">{name}</span>
              {lap}
            </span>
          )}
          {field === 'SECTORTIMES' && sector(place)}
        </td>
      ))}
    </tr>
  );
  return (
    <>
      {row('Best:', isLapTime(bestLapAll) ? timeString(bestLapAll) : '', (i) => timeString(bestSecAll?.[i]))}
      {row('Δ', lapDelta, (i) => formatTimeDelta(bestSecAll?.[i], bestSecRun?.[i]))}
      {showTheoretical && (
        <>
          <Theoretical
            name="Theo. Run:"
            sectors={bestSecRun}
            columns={columns}
            bestLapAll={bestLapAll}
            bestLapTime={bestLapTime}
          />
          <Theoretical
            name="Theo. Sess:"
            sectors={bestSecAll}
            columns={columns}
            bestLapAll={bestLapAll}
            bestLapTime={bestLapTime}
          />
        </>
      )}
    </>
  );
});

interface TheoreticalProps extends Pick<BestRowsProps, 'columns'> {
  name: string;
  sectors?: readonly number[];
  bestLapAll: number;
  bestLapTime: number;
}

/** The lap that the best sectors would make, under the lap times. */
function Theoretical({ name, sectors = [], columns, bestLapAll, bestLapTime }: TheoreticalProps) {
  // Sectors of 30.1, 40.2 and 25 make 95.3. A single Infinity among them makes the whole sum
  // Infinity.
  const sum = sectors.reduce((all, time) => all + time, 0);
  // bestLapTime just decides whether a delta is shown; the delta itself is between bestLapAll and
  // the sum.
  const hasDelta = isLapTime(bestLapAll) && isLapTime(bestLapTime);
  // The name spans the columns before the lap time. With LAPTIME at index 3 it covers 0 to 2, the
  // sum falls under the lap times and the delta takes the next column. findIndex gives -1 without
  // such a column, so the maximum keeps the span at one or more.
  const before = Math.max(
    1,
    columns.findIndex(({ field }) => field === 'LAPTIME'),
  );
  // colSpan works in a table layout and gridColumn in a grid, where colSpan has no effect; both
  // must have the same number.
  return (
    <tr className={rowClass}>
      <td colSpan={before} style={{ gridColumn: `span ${before}` }} className={cn(cellClass, 'text-2xs text-muted')}>
        {name}
      </td>
      <td className={cn(cellClass, 'text-best-all')}>{sectors.length > 0 && timeString(sum)}</td>
      <td className={cn(cellClass, 'text-best-all')}>{hasDelta && formatTimeDelta(bestLapAll, sum)}</td>
    </tr>
  );
}
