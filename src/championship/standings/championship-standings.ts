/*
 * Joins stored championship standings with what was typed over them, then turns the result into
 * either the save record or the export file. Both outputs start from the rows of standingRows, so
 * they agree on ranks, points and order.
 */
import type { GetSessionDriverStandingsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { plainText } from '../../domain/numbers.ts';

type Session = NonNullable<GetSessionDriverStandingsQuery['session']>;
type Standing = NonNullable<NonNullable<Session['driverChampionshipStandings']>[number]>;

/** What was typed over a row. */
export interface StandingEdit {
  /**
   * Undefined means untouched and lets the stored value through; null means the field was emptied
   * and counts as 0.
   */
  rank?: number | null;
  points?: number | null;
  isLeftOut?: boolean;
}

export type StandingEdits = Record<string, StandingEdit>;

export interface StandingRow {
  key: string;
  standing: Standing;
  rank: number;
  points: number;
  isExported: boolean;
}

const typedNumber = (typed: number | null | undefined, stored: number | null) =>
  (typed === undefined ? stored : typed) ?? 0;

/** The rows in the order of their stored ranks, so that none moves away under the typing hand. */
export function standingRows(standings: Session['driverChampionshipStandings'], edits: StandingEdits): StandingRow[] {
  // The filter also makes a copy, so the sort does not reorder the array of the caller. A null
  // rank sorts as 0.
  return (standings ?? [])
    .filter(notNullish)
    .sort((a, b) => (a.rank ?? 0) - (b.rank ?? 0))
    .map((standing) => {
      // A null part joins as an empty string: driver d2 without a start number gets "d2,,ABC".
      const key = [standing.driverID, standing.startNumber, standing.acronym].join();
      const { rank, points, isLeftOut } = edits[key] ?? {};
      return {
        key,
        standing,
        rank: typedNumber(rank, standing.rank),
        points: typedNumber(points, standing.points),
        isExported: !isLeftOut,
      };
    });
}

/**
 * Rows left out of the export are still saved.
 */
export const standingsRecord = (rows: readonly StandingRow[]) => ({
  driverChampionshipStandings: rows.map(({ standing, rank, points }) => ({ ...standing, rank, points })),
});

/** The file that the timing software Chronalis reads. */
export const standingsFile = (rows: readonly StandingRow[]) =>
  rows
    .filter(({ isExported }) => isExported)
    .map(({ standing: { startNumber, acronym }, points }) =>
      [`[Driver(${startNumber ?? ''},${acronym ?? ''})]`, `ChampionshipPoints=${plainText(points)}`, '', ''].join(
        '\r\n',
      ),
    )
    .join('');
