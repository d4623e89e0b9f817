import { numberAndColorRunSheets } from '../../src/analysis/data/colouring.ts';
import type { LoadedRunSheet } from '../../src/analysis/data/overview-data.ts';
import { ask } from './ask.ts';
import { breathe } from './breathe.ts';
import type { Report } from './report.ts';

/** So many at a time: whoever saves something meanwhile waits for them. */
const PORTION = 3;

/** As the workspaces load them. */
const RUNS = `
  query ReportRuns($ids: [MongoID!]!) {
    runSheets(filter: { _operators: { _id: { in: $ids } } }) {
      items {
        ...AllKPIRunSheetData
        setup { chassisSpec { ...ChassisSpecVarsForSetupSheetFlex customSpecs { ...CustomSpecVars } } }
      }
    }
  }`;

const MISSING_COLOUR = '#808080';

/** Runs with all that plots and comparisons read of them, each in the colour of its car. */
export async function loadRuns({ context, store }: Report, ids: readonly string[]): Promise<LoadedRunSheet[]> {
  const loaded: Record<string, LoadedRunSheet> = {};
  for (let start = 0; start < ids.length; start += PORTION) {
    const { runSheets } = await ask(context, { text: RUNS }, { ids: ids.slice(start, start + PORTION) });
    for (const runSheet of runSheets?.items ?? [])
      loaded[runSheet._id] = { color: MISSING_COLOUR, runSheet, NRunConsecutive: 0, simResults: {} };
    await breathe();
  }
  const cars = Object.values(loaded).flatMap(
    ({ runSheet }) => store.get('Contestant', runSheet.contestantID ?? '') ?? [],
  );
  const contestant = Object.fromEntries(cars.map(({ _id, color }) => [_id, color || MISSING_COLOUR]));
  return Object.values(numberAndColorRunSheets({ method: 'CONTESTANT', contestant, session: {} })(loaded));
}
