import { fetcher } from '../../api/fetcher.ts';
import { GetAllCalculationsForTreeViewDocument } from '../../api/generated/operations/GetAllCalculationsForTreeView.ts';
import { GetChassisSpecElementsForChassisSpecIdDocument } from '../../api/generated/operations/GetChassisSpecElementsForChassisSpecId.ts';
import { GetTrackingItemInfosForChassisSpecIdDocument } from '../../api/generated/operations/GetTrackingItemInfosForChassisSpecId.ts';
import { queryClient } from '../../api/queryClient.ts';
import { notNullish } from '../../domain/guards.ts';
import { customSpecKeys, partKeys, trackingItemKeys } from '../../domain/key-trees.ts';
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

/** The x channels that no record holds */
const plotChannelPresets = [
  ...['tDay', 'tDayReset', 'tDaySessionShift', 'tLapMax', 'NLapRun', 'NLapConsecutive', 'NLapReset', 'NLapSession'],
  'global',
].map((name): TreeEntry => ({ label: name, value: name }));

async function readSpec(id: string | null | undefined) {
  if (!id) return undefined;
  const answer = await queryClient.fetchQuery({
    queryKey: ['GetChassisSpecElementsForChassisSpecId', { id }],
    queryFn: fetcher(GetChassisSpecElementsForChassisSpecIdDocument, { id }),
  });
  const spec = cleanUnionType(answer.specification);
  return spec && '_id' in spec ? spec : undefined;
}
type Spec = NonNullable<Awaited<ReturnType<typeof readSpec>>>;

async function readCalculations(id: string | null | undefined): Promise<TreeEntry[]> {
  const { calculations } = await queryClient.fetchQuery({
    queryKey: ['GetAllCalculationsForTreeView', { id }],
    queryFn: fetcher(GetAllCalculationsForTreeViewDocument),
  });
  return (calculations?.items ?? [])
    .filter(notNullish)
    .map(({ _id, name }) => ({ label: name || 'calculation name not defined', value: `setup.calculations.${_id}` }));
}

async function readTrackingItems(spec: Spec) {
  const trackingItemIDs = (spec.customSpecs ?? []).flatMap((one) => one?.trackingItemIDs ?? []).filter(notNullish);
  const { trackingItems } = await queryClient.fetchQuery({
    queryKey: ['GetTrackingItemInfosForChassisSpecId', { specificationID: spec._id }],
    queryFn: fetcher(GetTrackingItemInfosForChassisSpecIdDocument, { trackingItemIDs }),
  });
  return trackingItems?.items;
}

async function setupKeys(setup: LoadedRunSheet['runSheet']['setup'], spec: Spec): Promise<TreeEntry[]> {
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
  const entries = Object.entries(results).filter(([, result]) => result?._id);
  const read = entries.map(async ([type, result]) => {
    const whole = await readSimResult(result?._id ?? '').catch((error) => {
      logger.error('A simulation result could not be read for the channels', error);
    });
    return [type, whole ?? result];
  });
  return Object.fromEntries(await Promise.all(read));
}

/** What the channels are for: a table has no x axis. */
export type ChannelTarget = 'plot' | 'table';

/** All channels that one run offers. */
export async function buildChannelKeyTree(
  { runSheet, simResults }: LoadedRunSheet,
  target: ChannelTarget = 'plot',
): Promise<TreeEntry[]> {
  const { laps, runKPI, setup, ...rest } = runSheet;
  const specID = setup?.chassisSpecID;
  const [spec, calculations, results] = await Promise.all([
    readSpec(specID),
    readCalculations(specID),
    refreshSimResultsForKeyTree(simResults),
  ]);
  const branch = (name: string, children: TreeEntry[]): TreeEntry => ({ label: name, value: name, children });
  return [
    ...(target === 'plot' ? plotChannelPresets : []),
    branch('calculations', calculations),
    ...(spec ? [branch('setup', await setupKeys(setup, spec))] : []),
    branch('runSheet', prefixRunSheetKeys(buildKeyTree(rest, '', ['runKPI', 'laps', 'setup']))),
    branch('lapKPI', buildKeyTree(laps?.find((lap) => lap?.lapKPI)?.lapKPI, 'lapKPI')),
    branch('runKPI', buildKeyTree(runKPI, 'runKPI')),
    branch('simResults', buildSimResultKeyTree(results, 'simResults')),
  ];
}
