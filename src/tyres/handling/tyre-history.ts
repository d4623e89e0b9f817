/*
 * Brings handlings and runs into one list sorted by time and makes the texts for its rows. An
 * entry without a time sorts as if it were of this moment, so it comes after those of the past.
 */
import { sortBy } from 'es-toolkit';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import type { GetRunSheetsForTyreQuery, TyreHistoryRunSheetVars } from '../../api/generated/types.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { notNullish } from '../../domain/guards.ts';
import { fixedText } from '../../domain/numbers.ts';
import { onceFor } from '../../domain/onceFor.ts';
import { lengthFromSI } from '../../domain/si.ts';
import { hasWear, type TyreHandling, timeOrNow } from './handlings.ts';

/** The runs that the tyre was driven in; one with the tyre on two corners stands there twice. */
export const runsIn = onceFor(({ rsFL, rsFR, rsRL, rsRR }: GetRunSheetsForTyreQuery) =>
  [rsFL, rsFR, rsRL, rsRR].flatMap((page) => page?.items?.filter(notNullish) ?? []),
);

/**
 * Each kind declares the other's field as undefined, so both can be destructured and a test of one
 * narrows the other.
 */
type HistoryEntry =
  | { time: string | null; handling: TyreHandling; run?: undefined }
  | { time: string | null; run: TyreHistoryRunSheetVars; handling?: undefined };

/** All that a tyre went through, oldest first. */
export const historyOf = (
  handlings: readonly TyreHandling[],
  runs: readonly TyreHistoryRunSheetVars[],
): HistoryEntry[] =>
  sortBy(
    [
      ...handlings.map((handling) => ({ time: handling.handledAt, handling })),
      ...runs.map((run) => ({ time: run.startTime, run })),
    ],
    [({ time }) => timeOrNow(time)],
  );

export const picturesOf = ({ files }: TyreHandling) => (files ?? []).filter(notNullish);

/** What an entry holds besides its texts. */
export function summaryOf(handling: TyreHandling): string[] {
  // A weight of 0 gives no text here, although latestStatus takes it as measured.
  const pictures = picturesOf(handling).length;
  return [
    hasWear(handling) && 'Wear measured',
    pictures > 0 && `${pictures} pictures`,
    !!handling.tyreWeight && 'Measured weight',
  ].filter((text) => text !== false);
}

export function runText({ session, contestant, NRun, NRunTiming }: TyreHistoryRunSheetVars): string {
  // A missing part leaves its place empty but keeps the separators. An empty short name falls back
  // to the name. With all parts it reads like "Test Day - Q1 - #7 - Run: #5 (3)", where 5 is
  // NRunTiming and 3 is NRun.
  const place = [session?.event?.name, session?.shortName || session?.name, `#${contestant?.startNumber ?? ''}`];
  return `${place.map((part) => part ?? '').join(' - ')} - Run: #${NRunTiming ?? ''} (${NRun ?? ''})`;
}

/**
 * A run without a mileage reads as zero.
 */
export const mileageText = (metres: number | null, unit: EnumLengthUnit) =>
  `${fixedText(lengthFromSI(metres ?? 0, unit), 2)} ${suffixForLength(unit)}`;
