import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import type { CornerTyres } from './tyre-record.ts';

/** A heavy cross, in the form of an emoji. */
export const SCRAP_MARKER = '\u2716\uFE0F';

interface Named {
  name?: string | null;
  BTyreScrapped?: boolean | null;
}

/** The blank stands there without a marker, too: `scrapMarkerOf` reads the marker back. */
export const getTyreName = (tyre?: Named | null) =>
  tyre ? `${tyre.name ?? ''} ${tyre.BTyreScrapped ? SCRAP_MARKER : ''}` : '';

export function getTyreSetName(set: CornerTyres<Named> & { name?: string | null }): string {
  const tyres = corners.map((corner) => set[`tyre${corner}`]).filter(notNullish);
  const scrapped = tyres.filter((tyre) => tyre.BTyreScrapped).length;
  const count = scrapped < tyres.length ? ` ${scrapped}/${tyres.length}` : '';
  return `${set.name ?? ''} ${scrapped ? SCRAP_MARKER + count : ''}`;
}
