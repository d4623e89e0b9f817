/*
 * Sums up the laps in one line: their count, the best lap and the best sectors, with the distance
 * to the session's best in brackets. The distances are session minus run, so a run that is slower
 * than the session's best shows a negative number.
 */
import { timeString } from '../../domain/time.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { cn } from '../../ui/cn.ts';

/**
 * Marks a time that is missing, and compares as slower than any real one.
 */
const NONE = Number.POSITIVE_INFINITY;

/** What the folded block tells of its laps. */
export function BestValuesLine() {
  const count = useRunSheetContext(({ laps }) => laps.length);
  // Shown in place of the best lap when the run has none.
  const firstTime = useRunSheetContext(({ laps }) => laps[0]?.tLapMax);
  const bestLapTime = useRunSheetContext((view) => view.bestLapTime ?? NONE);
  const bestLapAll = useRunSheetContext((view) => view.bestLapAll ?? NONE);
  // The fallback stands outside the selector, which would otherwise return a new array at each
  // call.
  const bestSecRun = useRunSheetContext((view) => view.bestSecRun) ?? [];
  const bestSecAll = useRunSheetContext((view) => view.bestSecAll) ?? [];
  // The limit also shuts out NONE, for which the difference would be Infinity or NaN.
  const hasDelta = bestLapAll < 3600 && bestLapTime < 3600;
  return (
    <p className="flex flex-wrap items-center gap-x-2 px-2 text-xs leading-6 text-muted">
      <span>
        Total: <b className="font-medium text-strong">{count}</b>
      </span>
      <span aria-hidden>|</span>
      <span>
        Best: <b className="font-medium text-strong">{timeString(bestLapTime < NONE ? bestLapTime : firstTime)}</b>
        {hasDelta && ` (${(bestLapAll - bestLapTime).toFixed(3)})`}
      </span>
      <span aria-hidden>|</span>
      <span>Sectors:</span>
      {bestSecRun.map((run, i) => {
        const all = bestSecAll[i] ?? NONE;
        // A sector needs both times, or dashes are shown. With 30.5 for the run and 30.2 for the
        // session it adds (-0.300); equal times give (0.000) and the success colour, as the run
        // then holds the best.
        const isKnown = run < NONE && all < NONE;
        return (
          <span key={i} className={cn('text-strong', isKnown && all === run && 'text-success')}>
            {isKnown ? `${timeString(run)} (${(all - run).toFixed(3)})` : '--:--.--'}
          </span>
        );
      })}
    </p>
  );
}
