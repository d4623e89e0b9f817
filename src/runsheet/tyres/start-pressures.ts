import { corners } from '../../domain/corners.ts';
import type { RunTyres, TyrePressure } from './tyre-corners.ts';

type Source = Extract<TyrePressure, 'pTyreStartRun' | 'pTyrePostRun'>;

const nothing: Record<Source, string> = {
  pTyreStartRun: 'No valid start run pressures to copy',
  pTyrePostRun: 'No valid post run pressures to copy',
};

/** Why these pressures of the run before can't become the start pressures of this one; nothing if they can. */
export function reasonNotToCopy(from: Source, runSheet?: RunTyres | null, previous?: RunTyres): string | undefined {
  const pressureOf = (run: RunTyres | null | undefined, corner: (typeof corners)[number], field: Source) =>
    run?.[`tyre${corner}`]?.[field] ?? null;
  if (!corners.some((corner) => pressureOf(previous, corner, from))) return nothing[from];
  const isEqual = corners.every(
    (corner) => pressureOf(runSheet, corner, 'pTyreStartRun') === pressureOf(previous, corner, from),
  );
  return isEqual ? 'Pressures are already equal' : undefined;
}

/** Start pressures from another run's. A corner without one loses its own, or old and new would stand side by side. */
export const startPressuresFrom = (from: Source, previous: RunTyres) =>
  Object.fromEntries(
    corners.map((corner) => [`tyre${corner}`, { pTyreStartRun: previous[`tyre${corner}`]?.[from] ?? null }]),
  );
