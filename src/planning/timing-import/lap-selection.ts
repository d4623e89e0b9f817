import { type ImportedRun, importedLapId } from './imported-cars.ts';
import { importedRunAt } from './imported-runs.ts';

export interface LapSelection {
  ids: ReadonlySet<string>;
  /** The last lap that was clicked without Shift: where a range begins. */
  anchor?: string;
}

export const noLaps: LapSelection = { ids: new Set() };

interface Keys {
  /** Ctrl, or Cmd */
  adds: boolean;
  /** Shift */
  isRange: boolean;
}

/** What is selected after a click on a lap. */
export function afterClick(
  { ids: before, anchor }: LapSelection,
  id: string,
  { adds, isRange }: Keys,
  runs: readonly ImportedRun[],
): LapSelection {
  const ids = new Set(adds || isRange ? before : []);
  const laps = runs[importedRunAt(runs, id)]?.laps.map(importedLapId) ?? [];
  const places = [laps.indexOf(anchor ?? ''), laps.indexOf(id)].sort((a, b) => a - b);
  if (isRange && places[0] >= 0) for (const one of laps.slice(places[0], places[1] + 1)) ids.add(one);
  else if (before.has(id) && (adds || before.size === 1)) ids.delete(id);
  else ids.add(id);
  return { ids, anchor: isRange ? anchor : id };
}
