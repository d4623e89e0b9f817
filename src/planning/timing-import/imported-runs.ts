import { arrayMove } from '@dnd-kit/sortable';
import { firstLapTime } from '../../domain/time.ts';
import { type ImportedLap, type ImportedRun, importedLapId } from './imported-cars.ts';

type Laps = readonly ImportedLap[];
type Runs = readonly ImportedRun[];

const RUN = 'run-';
/** Names a run as the place where something is dropped. */
export const importedRunDropId = (index: number) => `${RUN}${index}`;

/** A run is the one that begins with its first lap, whatever its number is. */
export const importedRunKey = ({ NRun, laps: [first] }: ImportedRun) => (first ? importedLapId(first) : `${NRun}`);

/** By their places: the first lap leaves the pits and the last comes back. */
export const renumberImportedLaps = (laps: Laps): ImportedLap[] =>
  laps.map((lap, index) => ({
    ...lap,
    NLapRun: index + 1,
    BPitOut: index === 0,
    BPitIn: index === laps.length - 1,
  }));

const renumbered = (runs: Runs): ImportedRun[] => runs.map((run, index) => ({ ...run, NRun: index + 1 }));

/** Runs whose laps stay the same keep their pit marks as the file has them. */
const withLaps = (runs: Runs, lapsOf: (run: ImportedRun, index: number) => Laps): ImportedRun[] =>
  runs.map((run, index) => {
    const laps = lapsOf(run, index);
    return laps === run.laps ? run : { ...run, laps: renumberImportedLaps(laps) };
  });

const without = (laps: Laps, ids: ReadonlySet<string>): Laps => {
  const left = laps.filter((lap) => !ids.has(importedLapId(lap)));
  return left.length === laps.length ? laps : left;
};

export const addImportedRun = (runs: Runs): ImportedRun[] => [...runs, { NRun: runs.length + 1, laps: [] }];

export const insertImportedRunBefore = (runs: Runs, index: number) =>
  renumbered(runs.toSpliced(index, 0, { NRun: 0, laps: [] }));

/** Its laps go to the run before it, those of the first one to the next. */
export function removeImportedRun(runs: Runs, index: number): Runs {
  const removed = runs[index];
  if (!removed || runs.length < 2) return runs;
  const heir = runs[index === 0 ? 1 : index - 1];
  const laps = index === 0 ? [...removed.laps, ...heir.laps] : [...heir.laps, ...removed.laps];
  return renumbered(withLaps(runs, (run) => (run === heir ? laps : run.laps)).toSpliced(index, 1));
}

export const removeEmptyImportedRuns = (runs: Runs) => renumbered(runs.filter(({ laps }) => laps.length));

export const removeImportedLaps = (runs: Runs, ids: ReadonlySet<string>) =>
  withLaps(runs, ({ laps }) => without(laps, ids));

export const reorderImportedRuns = (runs: Runs, from: number, to: number) => renumbered(arrayMove([...runs], from, to));

const placeIn = (laps: Laps, id: string) => laps.findIndex((lap) => importedLapId(lap) === id);

/** The run that a drop target stands for: the run itself or one of its laps. -1 if there is none. */
export const importedRunAt = (runs: Runs, targetId: string): number =>
  targetId.startsWith(RUN)
    ? runs.findIndex((_, index) => importedRunDropId(index) === targetId)
    : runs.findIndex(({ laps }) => placeIn(laps, targetId) >= 0);

/** Onto another lap it takes that one's place, onto a run it goes to the end. */
export function moveImportedLap(runs: Runs, lapId: string, targetId: string): Runs {
  const [from, to] = [importedRunAt(runs, lapId), importedRunAt(runs, targetId)];
  if (from < 0 || to < 0 || lapId === targetId) return runs;
  const place = placeIn(runs[from].laps, lapId);
  const target = placeIn(runs[to].laps, targetId);
  if (from === to) {
    if (target < 0) return runs;
    const moved = arrayMove([...runs[from].laps], place, target);
    return withLaps(runs, ({ laps }, index) => (index === from ? moved : laps));
  }
  const lap = runs[from].laps[place];
  return withLaps(runs, ({ laps }, index) => {
    if (index === from) return laps.toSpliced(place, 1);
    return index === to ? laps.toSpliced(target < 0 ? laps.length : target, 0, lap) : laps;
  });
}

/** The laps move together, in the order in which they were driven. */
export function moveSelectedImportedLaps(
  runs: Runs,
  ids: ReadonlySet<string>,
  draggedId: string,
  targetId: string,
): Runs {
  const to = importedRunAt(runs, targetId);
  const moving = runs.flatMap(({ laps }) => laps.filter((lap) => ids.has(importedLapId(lap))));
  if (to < 0 || !moving.length || ids.has(targetId)) return runs;
  const dragged = placeIn(runs[to].laps, draggedId);
  const isDownward = dragged >= 0 && dragged < placeIn(runs[to].laps, targetId);
  return withLaps(runs, ({ laps }, index) => {
    const left = without(laps, ids);
    if (index !== to) return left;
    const target = placeIn(left, targetId);
    return left.toSpliced(target < 0 ? left.length : target + (isDownward ? 1 : 0), 0, ...moving);
  });
}

/** Seconds; nothing without a single time. */
export function bestLapTime(laps: readonly { tLapMax?: number | null }[]): number | undefined {
  const times = laps.flatMap(({ tLapMax }) => firstLapTime(tLapMax) ?? []);
  return times.length ? Math.min(...times) : undefined;
}
