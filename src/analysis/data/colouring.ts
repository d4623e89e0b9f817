import { primaryRunColor, returnColormap, runColorAt, secondaryRunColor } from '../../domain/colours.ts';
import { onceFor } from '../../domain/onceFor.ts';
import type { SimColoringMethod } from '../../domain/sim-coloring.ts';
import { numberLoadedRunSheets } from './numbering.ts';
import type { ColorSettings, LoadedRunSheet, LoadedSimResult, SimSelection } from './overview-data.ts';
import { withChanges } from './withChanges.ts';

type Runs = Readonly<Record<string, LoadedRunSheet>>;
type Sims = Readonly<Record<string, LoadedSimResult>>;

export const defaultColorSettings: ColorSettings = { method: 'RAINBOW', contestant: {}, session: {} };

/** Shows that a colour is missing. */
const MISSING = '#FF0000';

type Context = { primary?: string | null; secondary?: string | null; treeRuns: readonly string[] };

/** A run keeps its object unless its colour changes. */
export function colorLoadedRunSheets(settings: ColorSettings | undefined, runs: Runs, context: Context): Runs {
  const { method, contestant, session, runOverrides } = settings ?? defaultColorSettings;
  const isRainbow = !method || method === 'RAINBOW';
  const places = new Map(context.treeRuns.filter((id) => runs[id]).map((id, index) => [id, index]));
  let next = places.size;
  return withChanges(runs, (run, id) => {
    let color: string | null | undefined;
    if (isRainbow && id === context.primary) color = primaryRunColor;
    else if (isRainbow && id === context.secondary) color = secondaryRunColor;
    else {
      const place = places.get(id) ?? next++;
      if (isRainbow) color = runColorAt(place);
      else if (method === 'CONTESTANT') color = contestant[run.runSheet.contestantID ?? ''];
      else color = session[run.runSheet.sessionID ?? ''];
    }
    color = runOverrides?.[id] || color || run.color || MISSING;
    return color === run.color ? run : { ...run, color };
  });
}

/** For runs that no page has selected one by one. */
export const numberAndColorRunSheets = (settings: ColorSettings) => (runs: Runs) =>
  colorLoadedRunSheets(settings, numberLoadedRunSheets(runs), { treeRuns: [] });

const selectedIds = (selection: SimSelection) => new Set(Object.values(selection).flat());

/** Each selected result has a colour of the palette, as far apart as it allows; the others have none. */
export function assignSimResultPaletteColors(selection: SimSelection, sims: Sims): Sims {
  const uses = new Map(returnColormap().map((color) => [color, 0]));
  const count = (color: string) => uses.set(color, (uses.get(color) ?? 0) + 1);
  const selected = selectedIds(selection);
  for (const id of selected) if (sims[id]?.color) count(sims[id].color);
  const given = new Map<string, string>();
  for (const id of selected) {
    if (!sims[id] || sims[id].color) continue;
    const color = returnColormap().reduce((best, one) => ((uses.get(one) ?? 0) < (uses.get(best) ?? 0) ? one : best));
    count(color);
    given.set(id, color);
  }
  return withChanges(sims, (sim, id) => {
    const color = selected.has(id) ? (given.get(id) ?? sim.color) : undefined;
    return color === sim.color ? sim : { ...sim, color };
  });
}

/** The same result in the colour of its run. Whoever draws it finds the same object again. */
const inColors = onceFor((_: LoadedSimResult) => new Map<string, LoadedSimResult>());
function inColor(sim: LoadedSimResult, color: string) {
  if (sim.color === color) return sim;
  const known = inColors(sim);
  if (!known.has(color)) known.set(color, { ...sim, color });
  return known.get(color) as LoadedSimResult;
}

/** The results as panels see them. */
export function inheritSimResultColors(
  method: SimColoringMethod,
  selection: SimSelection,
  runs: Runs,
  sims: Sims,
): Sims {
  if (method !== 'INHERIT_FROM_RUN') return sims;
  const selected = selectedIds(selection);
  return withChanges(sims, (sim, id) => {
    const color = selected.has(id) && runs[sim.runSheetID ?? '']?.color;
    return color ? inColor(sim, color) : sim;
  });
}

/** The colour to draw a result with; one that isn't shown has none. */
export const effectiveSimResultColor = ({ color, manualColor }: Pick<LoadedSimResult, 'color' | 'manualColor'>) =>
  color ? manualColor || color : undefined;
