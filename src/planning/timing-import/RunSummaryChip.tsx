/*
 * Sums up one run as a small chip with its number, lap count, start and best lap. It takes plain
 * values and not a run object, so imported runs and stored run sheets can share it although their
 * data differ in shape.
 */
import { tDayString, timeString } from '../../domain/time.ts';
import type { Instant } from '../../domain/zones.ts';
import { useClock } from '../../ui/domain/useClock.ts';
import { lapsText } from '../lapsText.ts';

interface RunSummaryChipProps {
  /**
   * Null is allowed besides undefined for values that come from a run sheet. Without info its line
   * is left out, which makes the chip lower, whereas a missing start or best time keeps its line
   * and shows a dash.
   */
  NRun?: number | null;
  info?: string | null;
  start?: Instant;
  lapCount: number;
  /** Seconds */
  best?: number;
}

/** One run in a few words, of a timing file or a run sheet. */
export function RunSummaryChip({ NRun, info, start, lapCount, best }: RunSummaryChipProps) {
  useClock();
  return (
    <span className="block w-38 rounded-sm border border-line bg-surface px-2 py-1 text-left text-xs">
      <span className="flex justify-between gap-2">
        <strong className="text-base text-strong">Run {NRun}</strong>
        <span className="text-muted">{lapsText(lapCount)}</span>
      </span>
      {info && (
        <span title={info} className="block truncate">
          {info}
        </span>
      )}
      <span className="flex justify-between gap-2">
        <span className="text-muted">Start</span>
        {tDayString(start) || '-'}
      </span>
      <span className="flex justify-between gap-2">
        <span className="text-muted">Best</span>
        {timeString(best) || '-'}
      </span>
    </span>
  );
}
