import { roundDecimal } from '../../domain/numbers.ts';
import type { LapTableRow } from './lap-rows.ts';

export interface BestValues {
  bestLapTime?: number;
  bestSecRun?: readonly number[];
  bestLapSes?: number;
  bestSecSes?: readonly number[];
  bestLapAll?: number;
  bestSecAll?: readonly number[];
}

/** Two greens are hard to tell apart in a table: that of the session has a ground, too. */
const looks: Record<string, string> = {
  A: 'font-bold text-best-all',
  S: 'font-bold text-best-session bg-best-session-soft',
  R: 'font-bold text-best-run',
};

/** What the colours say. */
export const bestWords: Record<string, string> = {
  A: 'best of all',
  S: "this car's best of the session",
  R: 'best of the run',
};

const markOf = (time: number | null | undefined, all?: number, session?: number, run?: number) =>
  typeof time !== 'number' ? '-' : time === all ? 'A' : time === session ? 'S' : time === run ? 'R' : '-';

/**
 * Which times of a lap are best ones: a letter for the lap time and one for each sector ("R-A-"). A text, so that a row
 * redraws only when its own marks change.
 */
export function lapMarks({ tLapMax, tSectorsTiming }: Partial<LapTableRow>, best: BestValues): string {
  const sectors = (best.bestSecRun ?? []).map((run, i) =>
    markOf(tSectorsTiming?.[i], best.bestSecAll?.[i], best.bestSecSes?.[i], run),
  );
  return [markOf(tLapMax, best.bestLapAll, best.bestLapSes, best.bestLapTime), ...sectors].join('');
}

/** The look of the lap time (0) or of a sector (from 1 on). */
export const lookOfMark = (marks: string, place: number): string | undefined => looks[marks[place]];

export const wordsOfMark = (marks: string, place: number): string | undefined => bestWords[marks[place]];

const CAUTION = /safety car|full course yellow|\b(v?sc|fcy)\b/i;

/** Driven behind a safety car or under yellow flags. */
export const isCaution = (message?: string | null) => CAUTION.test(message ?? '');

/** By when the lap starts and ends, as the clock of the session has it. */
export function getSessionEndTextClass(row: Partial<LapTableRow>): string | undefined {
  if (row.lapType === 'IN') return row.lapStartsAfterSessionEnd ? 'text-warning' : undefined;
  if (row.lapStartsAfterSessionEnd) return 'text-error';
  return row.lapEndsAfterSessionEnd ? 'text-warning' : undefined;
}

type Limit = { limit: number | null; backgroundColor: string | null } | null;
interface KpiLimits {
  decimals: number | null;
  backgroundColor: string | null;
  lowerLimit: Limit;
  upperLimit: Limit;
}

/** The ground of a KPI's cell. The value counts as it is shown, so none is coloured for digits that nobody sees. */
export function kpiColour(value: unknown, { decimals, backgroundColor, lowerLimit, upperLimit }: KpiLimits) {
  const exact = value === null || value === undefined || value === '' ? Number.NaN : Number(value);
  const number = decimals === null ? exact : roundDecimal(exact, decimals);
  if (typeof lowerLimit?.limit === 'number' && number <= lowerLimit.limit) return lowerLimit.backgroundColor;
  if (typeof upperLimit?.limit === 'number' && number >= upperLimit.limit) return upperLimit.backgroundColor;
  return backgroundColor;
}

/** Against a reference: "+0.213" is slower. Nothing where one of them is missing. */
export function formatTimeDelta(reference?: number | null, value?: number | null): string {
  const delta = (value ?? Number.NaN) - (reference ?? Number.NaN);
  if (!Number.isFinite(delta)) return '';
  const text = delta.toFixed(3);
  return Number(text) === 0 ? '0.000' : delta > 0 ? `+${text}` : text;
}
