import { pathOf, valueAt } from '../../api/edits/record-path.ts';
import type { Corner } from '../../domain/corners.ts';
import type { RunSheet } from '../data/run-sheet.ts';

/** The corners by the setup's names for them. */
export const CORNER_KEYS = { frontLeft: 'FL', frontRight: 'FR', rearLeft: 'RL', rearRight: 'RR' } as const;

export const NO_CORNER_CHANGED: Readonly<Record<Corner, boolean>> = { FL: false, FR: false, RL: false, RR: false };

type RunTyres = Partial<Pick<RunSheet, `tyre${Corner}`>>;
type RunTyre = NonNullable<RunSheet['tyreFL']>;

/** "PostRun" gives `pTyrePostRun`, nothing gives `pTyre`; Pa. */
type Pressure = { [Name in keyof RunTyre]: Name extends `pTyre${infer Field}` ? Field : never }[keyof RunTyre];

export const getRunTyrePressure = (runSheet: RunTyres | null | undefined, corner: Corner, field: Pressure) =>
  runSheet?.[`tyre${corner}`]?.[`pTyre${field}`];

/** How much more it is than in the compared run. */
export const getRunTyrePressureDelta = (
  runSheet: RunTyres | null | undefined,
  compared: RunTyres | null | undefined,
  corner: Corner,
  field: Pressure,
) => (getRunTyrePressure(runSheet, corner, field) ?? 0) - (getRunTyrePressure(compared, corner, field) ?? 0);

/** What the tyre has gained in the run; a pressure of 0 was not measured. */
export const getPressureBuild = (tyre?: Pick<RunTyre, 'pTyrePostRun' | 'pTyreStartRun'> | null): number | '' =>
  tyre?.pTyrePostRun && tyre.pTyreStartRun ? tyre.pTyrePostRun - tyre.pTyreStartRun : '';

interface Limit {
  limit?: number | string | null;
  backgroundColor?: string | null;
  textColor?: string | null;
}
interface LimitedRow {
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
