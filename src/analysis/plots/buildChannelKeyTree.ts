/*
 * Collects the channels that one run offers for a plot or a table, as a tree whose branches follow
 * the parts of the record. The specification, the calculations and the full simulation results are
 * first read in parallel through the query client, then the branches are built from them and from
 * the run already loaded. Plots get presets and a lap branch as well, and records cut down by
 * `drawablePart`; tables get the records whole.
 */
import { mapValues, uniqBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import type { EnumCalculationType } from '../../api/generated/enumerations/EnumCalculationType.ts';
import { GetAllCalculationsForTreeViewDocument } from '../../api/generated/operations/GetAllCalculationsForTreeView.ts';
import { GetChassisSpecElementsForChassisSpecIdDocument } from '../../api/generated/operations/GetChassisSpecElementsForChassisSpecId.ts';
import { GetTrackingItemInfosForChassisSpecIdDocument } from '../../api/generated/operations/GetTrackingItemInfosForChassisSpecId.ts';
import { queryClient } from '../../api/queryClient.ts';
import { notNullish, present } from '../../domain/guards.ts';
import { customSpecKeys, partKeys, trackingItemKeys } from '../../domain/key-trees.ts';
import { plotChannelPresets } from '../../domain/plot/channels.ts';
import type { TreeEntry } from '../../domain/reading-positions.ts';
import {
  buildKeyTree,
  buildSimResultKeyTree,
  prefixRunSheetKeys,
  prefixSetupKeys,
} from '../../domain/record-key-tree.ts';
import { cleanUnionType } from '../../domain/records.ts';
import { logger } from '../../frame/base/log.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { readSimResult } from '../data/reads.ts';
import { drawablePart } from './drawablePart.ts';

/**
 * Undefined stands for a missing id as well as for an answer that has no specification with an
 * `_id`. The tree then has no setup branch.
 */
async function readSpec(id: string | null | undefined) {
  if (!id) return undefined;
  // The id is part of the query key, so each specification has its own cache entry.
  const answer = await queryClient.fetchQuery({
    queryKey: ['GetChassisSpecElementsForChassisSpecId', { id }],
    queryFn: fetcher(GetChassisSpecElementsForChassisSpecIdDocument, { id }),
  });
  const spec = cleanUnionType(answer.specification);
  return spec && '_id' in spec ? spec : undefined;
}
type Spec = NonNullable<Awaited<ReturnType<typeof readSpec>>>;

async function readCalculations(type: EnumCalculationType) {
  const { calculations } = await queryClient.fetchQuery({
    queryKey: ['GetAllCalculationsForTreeView', { type }],
    queryFn: fetcher(GetAllCalculationsForTreeViewDocument, { filter: { type } }),
  });
  return present(calculations?.items);
}
type Calculations = Awaited<ReturnType<typeof readCalculations>>;

/**
 * What is calculated from a setup, and from each lap, where it is called what its formula calls it. Others need what only
 * the car data service has.
 */
function calculationKeys(ofSetups: Calculations, ofLaps: Calculations): TreeEntry[] {
  // `||` rather than `??`, so that an empty name gets the placeholder too.
  const labelOf = (name: string | null) => name || 'calculation name not defined';
  const keys = [
    ...ofSetups.map(({ _id, name }) => ({ label: labelOf(name), value: `setup.calculations.${_id}` })),
    ...ofLaps.flatMap(({ isActive, name, parameter }) =>
      isActive && parameter ? [{ label: labelOf(name), value: `calculations.${parameter}` }] : [],
    ),
  ];
  // Lap formulas are addressed by parameter, which several may share. The first one keeps the
  // entry, so that no value occurs twice in the branch.
  return uniqBy(keys, ({ value }) => value);
}

/**
 * Custom specs, their lists and single ids may each be null. They are dropped here, so a
 * specification without any asks with an empty list.
 */
async function readTrackingItems(spec: Spec) {
  const trackingItemIDs = (spec.customSpecs ?? []).flatMap((one) => one?.trackingItemIDs ?? []).filter(notNullish);
  const { trackingItems } = await queryClient.fetchQuery({
    queryKey: ['GetTrackingItemInfosForChassisSpecId', { specificationID: spec._id }],
    queryFn: fetcher(GetTrackingItemInfosForChassisSpecIdDocument, { trackingItemIDs }),
  });
  return trackingItems?.items;
}

/**
 * Joins the setup's own fields with three branches that come from the specification, and prefixes
 * them together at the end. The tracking branch is left out if the answer has no items.
 */
async function setupKeys(setup: object | null, spec: Spec): Promise<TreeEntry[]> {
  const trackingItems = await readTrackingItems(spec);
  return prefixSetupKeys([
    ...buildKeyTree(setup, '', ['chassisAssembly', 'chassisSpec']),
    { label: 'spec', value: 'spec', children: customSpecKeys({ spec }) },
    { label: 'parts', value: 'parts', children: partKeys({ spec }) },
    ...(trackingItems
      ? [{ label: 'tracking', value: 'tracking', children: trackingItemKeys({ spec, trackingItems }) }]
      : []),
  ]);
}

/** With the values of their channels, as far as they can be read */
async function refreshSimResultsForKeyTree(results: LoadedRunSheet['simResults']) {
  // Entries without a stored result have no id to read by and drop out here.
  const entries = Object.entries(results).filter(([, result]) => result?._id);
  const read = entries.map(async ([type, result]) => {
    // Errors are caught for each result and not around `Promise.all`, where one failure would lose
    // them all. The handler returns undefined, so `whole ?? result` below falls back to what was
    // already loaded.
    const whole = await readSimResult(result?._id ?? '').catch((error) => {
      logger.error('A simulation result could not be read for the channels', error);
    });
    return [type, whole ?? result] as const;
  });
  return Object.fromEntries(await Promise.all(read));
}
type SimResults = Awaited<ReturnType<typeof refreshSimResultsForKeyTree>>;

/**
 * `drawablePart` would drop the channel names inside `data`, as they are text. The untouched list
 * is therefore put back over the reduced one.
 */
const drawableResults = (results: SimResults) =>
  mapValues(results, (result) => ({
    ...drawablePart(result),
    ...(result && 'data' in result && { data: result.data }),
  }));

type Lap = NonNullable<NonNullable<LoadedRunSheet['runSheet']['laps']>[number]>;

/**
 * One number at any depth is enough: `[null, [3]]` counts, `[]` and `[null]` do not.
 */
const isNumeric = (value: unknown): boolean =>
  typeof value === 'number' || (Array.isArray(value) && value.some(isNumeric));

/** The numbers that laps have themselves. No lap needs to have all of them. */
function lapKeys(laps: readonly (Lap | null)[]): TreeEntry[] {
  // The entries of all laps go into one record, where a later lap replaces the value of an earlier
  // one. Laps `{ a: 1, b: null }` and `{ b: 2 }` thus offer both `a` and `b`.
  const numbers = present(laps).flatMap((lap) => Object.entries(lap).filter(([, value]) => isNumeric(value)));
  const preset = plotChannelPresets.map(({ value }) => value);
  return buildKeyTree(Object.fromEntries(numbers), '', preset);
}

/** What the channels are for: a table compares runs, and knows no laps. */
export type ChannelTarget = 'plot' | 'table';

/** All channels that one run offers. */
export async function buildChannelKeyTree(
  { runSheet, simResults }: LoadedRunSheet,
  target: ChannelTarget = 'plot',
): Promise<TreeEntry[]> {
  // Laps, KPIs and setup get branches of their own, so `rest` is what remains for the run sheet
  // branch.
  const { laps, runKPI, setup, ...rest } = runSheet;
  const specID = setup?.chassisSpecID;
  const isPlot = target === 'plot';
  // None of these reads needs another's answer. If the specification or the calculations fail, the
  // whole tree fails; a failing simulation result does not. Tables skip the request for lap
  // calculations.
  const [spec, setupCalculations, lapCalculations, results] = await Promise.all([
    readSpec(specID),
    readCalculations('CAR_SETUP'),
    isPlot ? readCalculations('LAP') : [],
    refreshSimResultsForKeyTree(simResults),
  ]);
  const branch = (name: string, children: TreeEntry[]): TreeEntry => ({ label: name, value: name, children });
  // Plots lose ids, text and parts left empty by that; tables can show text and keep the record as
  // it is.
  const shown = <Fields extends object | null>(record: Fields) => (isPlot ? drawablePart(record) : record);
  // The setup branch depends on the specification, not on the setup alone. The keys of `lapKPI`
  // come from the first lap that has any, so a KPI that only a later lap holds is not offered.
  return [
    ...(isPlot ? plotChannelPresets : []),
    branch('calculations', calculationKeys(setupCalculations, lapCalculations)),
    ...(spec ? [branch('setup', await setupKeys(shown(setup), spec))] : []),
    branch('runSheet', prefixRunSheetKeys(buildKeyTree(shown(rest), '', ['runKPI', 'laps', 'setup']))),
    ...(isPlot ? [branch('lap', lapKeys(laps ?? []))] : []),
    branch('lapKPI', buildKeyTree(laps?.find((lap) => lap?.lapKPI)?.lapKPI, 'lapKPI')),
    branch('runKPI', buildKeyTree(runKPI, 'runKPI')),
    branch('simResults', buildSimResultKeyTree(isPlot ? drawableResults(results) : results, 'simResults')),
  ];
}
