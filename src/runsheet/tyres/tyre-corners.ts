import { pathOf, valueAt } from '../../api/edits/record-path.ts';
import type { Corner } from '../../domain/corners.ts';
import type { RunSheet } from '../../runs/data/run-sheet.ts';

export type RunTyres = Partial<Pick<RunSheet, `tyre${Corner}`>>;
export type RunTyre = NonNullable<RunSheet['tyreFL']>;

/** Pa */
export type TyrePressure = Extract<keyof RunTyre, `pTyre${string}`>;

/** How much more it is than in the compared run. */
export const getPressureDelta = (
  runSheet: RunTyres | null | undefined,
  compared: RunTyres | null | undefined,
  corner: Corner,
  field: TyrePressure,
) => (runSheet?.[`tyre${corner}`]?.[field] ?? 0) - (compared?.[`tyre${corner}`]?.[field] ?? 0);

/** What the tyre has gained in the run; a pressure of 0 was not measured. */
export const getPressureBuild = (tyre?: Pick<RunTyre, 'pTyrePostRun' | 'pTyreStartRun'> | null): number | '' =>
  tyre?.pTyrePostRun && tyre.pTyreStartRun ? tyre.pTyrePostRun - tyre.pTyreStartRun : '';

interface Limit {
  limit?: number | string | null;
  backgroundColor?: string | null;
  textColor?: string | null;
}
export interface LimitedRow {
  backgroundColor?: string | null;
  lowerLimit?: Limit | null;
  upperLimit?: Limit | null;
}

/** The limit that a value has reached. A text is the value's path in the run sheet; a limit of 0 is none. */
function limitReached(
  value: number | string | null | undefined,
  runSheet: unknown,
  { lowerLimit, upperLimit }: LimitedRow,
) {
  const stored = typeof value === 'string' ? valueAt(runSheet, pathOf(value)) : value;
  if (typeof stored !== 'number') return undefined;
  const [lowest, highest] = [lowerLimit, upperLimit].map((limit) => Number(limit?.limit ?? 0));
  if (lowest && stored <= lowest) return lowerLimit;
  if (highest && stored >= highest) return upperLimit;
}

type Limited = Parameters<typeof limitReached>;

export const getTyreLimitTextColour = (...limited: Limited) => limitReached(...limited)?.textColor ?? undefined;

export function getTyreLimitBackgroundColour(...limited: Limited) {
  const reached = limitReached(...limited);
  return (reached ? reached.backgroundColor : limited[2].backgroundColor) ?? undefined;
}

const LAST_WEAR = 'wear[-1].';

/** The value at "tyreFL.pTyre" or, of the tyre's last wear record, at "tyreFL.wear[-1].O1"; nothing where there is none. */
export function resolveWearExportPath(
  path: string,
  records: { readonly [Tyre in `tyre${Corner}`]?: { readonly wear?: readonly unknown[] | null } | null },
): unknown {
  const [tyre] = path.split('.', 1);
  const record = Object.hasOwn(records, tyre) ? records[tyre as `tyre${Corner}`] : undefined;
  const rest = path.slice(tyre.length + 1);
  if (!record || !rest) return undefined;
  return rest.startsWith(LAST_WEAR)
    ? valueAt(record.wear?.at(-1), pathOf(rest.slice(LAST_WEAR.length)))
    : valueAt(record, pathOf(rest));
}
