const lengthSources = ['CarData', 'Roulette', 'Official'] as const;
type LengthSource = (typeof lengthSources)[number];
/** Metres, 0 where nobody has measured; the car's own measurement before the official figure. */
export type TrackLengths = { [S in `lapLength${'' | 'OutLap' | 'InLap'}${LengthSource}`]?: number | null };

/** Metres. Laps that leave the pits or come back to them may be longer or shorter than the others. */
export function lapLength(lapType: string | null | undefined, layout: TrackLengths): number {
  const kind = lapType === 'OUT' ? 'OutLap' : lapType === 'IN' ? 'InLap' : '';
  const special = lengthSources.map((source) => layout[`lapLength${kind}${source}`]);
  const ordinary = lengthSources.map((source) => layout[`lapLength${source}`]);
  return [...special, ...ordinary].find(Boolean) ?? 0;
}

/** Whether laps driven on a layout are longer or shorter since it was changed. */
export const hasOtherLength = (before: TrackLengths, after: TrackLengths): boolean =>
  ['', 'IN', 'OUT'].some((type) => lapLength(type, before) !== lapLength(type, after));
