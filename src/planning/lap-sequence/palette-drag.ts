/*
 * Turns drag events over the lap area into new lap lists, without touching the given one. While a
 * palette item hovers, a placeholder lap sits in the list and follows the target; the drop swaps
 * it for a real lap at the same index. When nothing changes, the given array itself comes back,
 * which callers can test by identity.
 */
import { arrayMove } from '@dnd-kit/sortable';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { type EditorLap, getLapIdentity, newLap } from './lap-sequence.ts';

type Laps = readonly EditorLap[];
type LapType = EnumLapType | undefined;

const PALETTE = 'palette::';
const GHOST_ID = `${PALETTE}ghost`;
/** The area of the laps, where a lap goes to the end. */
export const GRID_ID = 'lap-sequence::grid';

export const paletteId = (lapType: EnumLapType) => `${PALETTE}${lapType}`;
export const isFromPalette = (id: string) => id.startsWith(PALETTE);

/** Shows where a lap type from the palette will land. */
export const isGhost = ({ tempId }: EditorLap) => tempId === GHOST_ID;
export const withoutGhost = (laps: Laps): Laps => (laps.some(isGhost) ? laps.filter((lap) => !isGhost(lap)) : laps);

const placeOf = (laps: Laps, id: string | undefined) => laps.findIndex((lap) => getLapIdentity(lap) === id);
const isTarget = (laps: Laps, id: string | undefined) => id === GRID_ID || placeOf(laps, id) >= 0;

/** A lap type hovers over the area or a lap of it. */
export function hoverWithLapType(laps: Laps, lapType: LapType, overId: string | undefined): Laps {
  if (!lapType || !isTarget(laps, overId)) return withoutGhost(laps);
  if (overId === GHOST_ID) return laps;
  // The ghost starts at the end, so the indexes of the other laps stay valid as targets for the
  // move.
  const before = laps.some(isGhost) ? [...laps] : [...laps, { tempId: GHOST_ID, lapType, NLap: 0 }];
  return arrayMove(before, before.findIndex(isGhost), overId === GRID_ID ? before.length - 1 : placeOf(laps, overId));
}

export function dropLapType(laps: Laps, lapType: LapType, overId: string | undefined): Laps {
  if (!lapType || !isTarget(laps, overId)) return withoutGhost(laps);
  const ghost = laps.findIndex(isGhost);
  // The target no longer matters here: a ghost at index 2 becomes lap number 3 on that spot.
  if (ghost >= 0) return laps.with(ghost, newLap(lapType, ghost + 1));
  const place = overId === GRID_ID ? laps.length : placeOf(laps, overId);
  return laps.toSpliced(place, 0, newLap(lapType, place + 1));
}

/**
 * The area itself is no lap, so dropping on it moves nothing.
 */
export function moveLap(laps: Laps, id: string, overId: string | undefined): Laps {
  const [from, to] = [placeOf(laps, id), placeOf(laps, overId)];
  return from < 0 || to < 0 || from === to ? laps : arrayMove([...laps], from, to);
}
