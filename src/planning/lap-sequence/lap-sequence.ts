import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { randomId } from '../../domain/randomId.ts';

/** A planned lap. One that isn't stored yet has a temporary id. */
export interface EditorLap {
  _id?: string | null;
  tempId?: string;
  lapType?: EnumLapType | null;
  /** Only what is saved is numbered by its place. */
  NLap?: number | null;
}

export const createLapTempId = () => `temp-${randomId()}`;
export const getLapIdentity = ({ _id, tempId }: EditorLap) => _id || tempId || '';

/** So many laps stand in a row of the editor. */
const LAPS_PER_ROW = 10;

/** After every fifth lap of a row comes a line. */
export const shouldRenderLapSequenceDividerColumn = (index: number, lapsPerRow = LAPS_PER_ROW) =>
  index % lapsPerRow > 0 && (index % lapsPerRow) % 5 === 0;

export const toLapSequenceInput = (laps: readonly EditorLap[]) =>
  laps.map(({ _id, lapType }, index) => ({ ...(_id && { _id }), lapType, NLap: index + 1 }));

export const newLap = (lapType: EnumLapType, NLap: number): EditorLap => ({ tempId: createLapTempId(), lapType, NLap });

/** A new lap before or after the one with this identity. */
export function insertLapAt(
  laps: readonly EditorLap[],
  id: string,
  position: 'before' | 'after',
  lapType: EnumLapType,
): readonly EditorLap[] {
  const index = laps.findIndex((lap) => getLapIdentity(lap) === id);
  const place = position === 'before' ? index : index + 1;
  return index < 0 ? laps : laps.toSpliced(place, 0, newLap(lapType, place + 1));
}

export const withoutLap = (laps: readonly EditorLap[], id: string) => laps.filter((lap) => getLapIdentity(lap) !== id);
