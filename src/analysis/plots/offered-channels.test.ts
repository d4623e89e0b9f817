/*
 * Checks that the channels offered by the plot editor can really be drawn. A demo run is loaded
 * through the real readers, with queries executed in process against a store of demo data instead
 * of over the network. `buildChannelKeyTree` then lists the channels, and `plotOf` draws each one
 * as y and as x against a common channel of its time base. Offered channels that draw nothing
 * although they have data make the test fail.
 */
import type { DocumentNode } from 'graphql';
import { expect, test, vi } from 'vitest';
import { addDemoData } from '../../../server/demo/demo.ts';
import { run as execute, prepare } from '../../../server/execute.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { fetcher } from '../../api/fetcher.ts';
import { GetAllCalculationsByIdsDocument } from '../../api/generated/operations/GetAllCalculationsByIds.ts';
import { GetCalculationsForLapKpiDocument } from '../../api/generated/operations/GetCalculationsForLapKpi.ts';
import { GetPartTrackingForSetupOverviewTableDocument } from '../../api/generated/operations/GetPartTrackingForSetupOverviewTable.ts';
import { buildFormulaFunction } from '../../domain/formula/buildFormulaFunction.ts';
import { present } from '../../domain/guards.ts';
import { pathReader } from '../../domain/paths.ts';
import { channelsFor } from '../../domain/plot/channels.ts';
import type { PlotTimeBase } from '../../domain/plot/plot-config.ts';
import { runPreparer } from '../../domain/plot/prepareCompileDataData.ts';
import { leavesOf } from '../../ui/form/treeSelection.ts';
import { loadChassisSpecsByStamp, withHeldSpec } from '../data/chassis-specs.ts';
import type { LoadedSimResult } from '../data/overview-data.ts';
import { readRunSheets, readSimResult } from '../data/reads.ts';
import { loadedRun } from '../data/runs.ts';
import { buildChannelKeyTree } from './buildChannelKeyTree.ts';
import { plotOf } from './plot-data.ts';
import type { PlotTabConfig } from './plot-tab-config.ts';

const { schema, store, asker } = openStore();
// The fixed time keeps the demo data independent of the day on which the test runs.
addDemoData({ schema, store }, new Date('2026-06-06T12:00:00Z'));

// The mock is hoisted above `schema` and `asker`, which works because they are read only when a
// query runs, after this module has set them.
vi.mock('../../api/fetcher.ts', () => ({
  fetcher: (text: string, variableValues?: Record<string, unknown>) => async () => {
    const document = prepare(schema, text) as DocumentNode;
    const { data, errors } = await execute({ schema, document, contextValue: asker(), variableValues });
    // The first error is thrown so that a failing query stops the test and does not pass as
    // missing data.
    if (errors) throw errors[0];
    // The round trip leaves what a JSON answer can carry: dates become strings, and undefined
    // fields vanish.
    return JSON.parse(JSON.stringify(data));
  },
}));

/** A run of the demo data as an analysis page holds it, with all that its plots read beside it. */
async function loadRun() {
  // Starting from a simulation result makes sure that the chosen run has one; otherwise the
  // simulation time base would have nothing to draw.
  const lap = store.all('SimResult').find(({ simType }) => simType === 'QUASI_STATIC_LAP');
  const [runSheet] = await readRunSheets([lap?.runSheetID]);
  await loadChassisSpecsByStamp([runSheet.setup?.chassisSpec]);
  const run = loadedRun({ ...runSheet, setup: withHeldSpec(runSheet.setup, null) });
  const simResult = { ...(await readSimResult(lap?._id ?? '')), color: '#000000' } as LoadedSimResult;
  const ids = (collection: string) => store.all(collection).map(({ _id }) => _id);
  const { calculations } = await fetcher(GetAllCalculationsByIdsDocument, { calculationIDs: ids('Calculation') })();
  const partIDs = ids('Part');
  // The page size equals the number of ids, so all parts fit on one page.
  const { parts } = await fetcher(GetPartTrackingForSetupOverviewTableDocument, { partIDs, perPage: partIDs.length })();
  // Formulas are compiled once and kept by calculation id, the same id that the channel names
  // under `setup.calculations.` end with.
  const setupReaders = {
    calculations: new Map(
      present(calculations?.items).map(({ _id, functionString }) => [_id, buildFormulaFunction(functionString)]),
    ),
    parts: present(parts?.items),
  };
  return { run, simResult, setupReaders };
}

test('each number that the editor of a plot offers draws on its time base, upwards and sideways', async () => {
  const { run, setupReaders, simResult } = await loadRun();
  const calculationData = await fetcher(GetCalculationsForLapKpiDocument)();
  const source = {
    runs: runPreparer({ calculationData })([run]),
    simResults: [simResult],
    runLabels: [''],
    setupReaders,
    isDarkMode: false,
    timeZone: 'UTC',
    memory: new WeakMap(),
  };
  // Draws one pair of channels and tells whether any trace has a finite y value. `dataScope` is
  // the type of the loaded result, as others would be skipped. Each draw gets a fresh memory, so
  // points of an earlier pair cannot make a later one pass.
  const draws = (timeBase: PlotTimeBase, x: string, y: string) => {
    const config = { timeBase, xChannel: { name: x }, yChannel: [{ id: '', name: y }], dataScope: simResult.simType };
    const { plotData } = plotOf({ ...source, config: config satisfies PlotTabConfig, memory: new WeakMap() });
    return (plotData as { y: unknown[] }[]).some((trace) => trace.y.some(Number.isFinite));
  };
  const tree = await buildChannelKeyTree(run);
  // The tree is nested, while a plot is set by single names, so each entry is flattened to the
  // values of its leaves.
  const offered = (timeBase: PlotTimeBase) =>
    channelsFor(tree, timeBase, 'y').flatMap((entry) => leavesOf(entry).map(({ value }) => value));

  // All laps are merged into one, with later laps winning, so that a lap channel can be looked up
  // by its plain name.
  const lap = Object.assign({}, ...(run.runSheet.laps ?? []));
  const record = { ...lap, ...run, setup: run.runSheet.setup, runKPI: run.runSheet.runKPI };
  // The loose comparison treats null and undefined alike as not there.
  const isThere = (name: string) => pathReader(name)(record) != null;
  const missing: string[] = [];
  const drawn: string[] = [];
  // Each time base is paired with a channel that serves as the other axis for every name it
  // offers.
  for (const [timeBase, common] of [
    ['Lap', 'NLapRun'],
    ['Run', 'runSheet.NRun'],
    ['Sim', 'sLap'],
  ] as const) {
    for (const name of offered(timeBase)) {
      // The name has to work on both axes: first as y against the common channel, then as x below
      // it.
      const isDrawn = draws(timeBase, common, name) && draws(timeBase, name, common);
      // An undrawn name is excused if the record has no value for it. Calculations are not
      // excused, because their results are never found in the record.
      if (isDrawn) drawn.push(name);
      else if (isThere(name) || name.includes('calculations.')) missing.push(`${timeBase} ${name}`);
    }
  }
  expect(missing).toEqual([]);
  // What no record holds under its name: formulas, what is measured at parts, and their life.
  const computed = ['calculations.', 'setup.calculations.', 'setup.spec.', 'setup.tracking.'];
  // An empty `missing` would also result if nothing were offered or all were excused. So at least
  // one drawn channel of each kind is required; `kind` as the message tells which one is absent.
  for (const kind of ['mFuelLapEnd', 'lapKPI.', 'runKPI.', 'simResults.', 'vCar', ...computed])
    expect(drawn, kind).toContainEqual(expect.stringMatching(new RegExp(`^${kind}`)));
});
