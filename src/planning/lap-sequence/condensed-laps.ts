import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';

export interface StripLap {
  lapType?: EnumLapType | null;
  showAsCompleted?: boolean;
}

interface StripItem {
  lapType: EnumLapType;
  isCompleted: boolean;
  /** Lap numbers from 1 */
  first: number;
  last: number;
}

/** So many equal laps in a row are still shown one by one. */
const MOST_SINGLE_LAPS = 3;

const lengthOf = ({ first, last }: StripItem) => last - first + 1;

/** Long rows of the same lap become one item. */
export function condensedLaps(laps: readonly StripLap[]): StripItem[] {
  const groups: StripItem[] = [];
  laps.forEach(({ lapType, showAsCompleted = false }, index) => {
    const group = groups.at(-1);
    const type = lapType ?? 'OUT';
    if (group?.lapType === type && group.isCompleted === showAsCompleted) group.last = index + 1;
    else groups.push({ lapType: type, isCompleted: showAsCompleted, first: index + 1, last: index + 1 });
  });
  return groups.flatMap((group) =>
    lengthOf(group) > MOST_SINGLE_LAPS
      ? group
      : Array.from({ length: lengthOf(group) }, (_, index) => {
          const number = group.first + index;
          return { ...group, first: number, last: number };
        }),
  );
}
