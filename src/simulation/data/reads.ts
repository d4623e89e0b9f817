import { readAvailableRuns, readSimResult } from '../../analysis/data/reads.ts';
import { fetcher } from '../../api/fetcher.ts';
import { CheckDataUpdatedAtForSimulationPageDocument } from '../../api/generated/operations/CheckDataUpdatedAtForSimulationPage.ts';
import { GetPersonUserSimulationSettingsDocument } from '../../api/generated/operations/GetPersonUserSimulationSettings.ts';
import { GetSimulationSlotsDocument } from '../../api/generated/operations/GetSimulationSlots.ts';
import type { SimResultDataVars } from '../../api/generated/types.ts';
import { notNullish, present } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import type { HeldChannels } from './simulation-data.ts';
import type { SlotResult, SlotRun, SlotSetup } from './slots.ts';

type Data = readonly (ChannelValues | null)[] | null;
type ChannelValues = Pick<SimResultDataVars, '_id' | 'channelName' | 'channelTime' | 'channelValue'>;

/** Plots take these numbers like any other list of them, and this machine stores and reads them in a tenth of the time. */
const packed = (values: ChannelValues['channelValue']) =>
  values && (Float64Array.from(values, (value) => value ?? Number.NaN) as unknown as number[]);

export const channelsOf = ({ data, updatedAt }: Pick<HeldChannels, 'updatedAt'> & { data: Data }): HeldChannels => ({
  updatedAt,
  data: present(data).map(({ _id, channelName, channelValue }) => ({
    _id,
    channelName,
    channelTime: null,
    channelValue: packed(channelValue),
  })),
});

/** Nothing where the result is gone. */
export async function readChannels(id: string) {
  const result = await readSimResult(id);
  return result && channelsOf(result);
}

const nothing = {
  eventIDs: [],
  runSheetIDs: [],
  carSetupIDs: [],
  simResultIDs: [],
  runSheetPageSize: 0,
  carSetupPageSize: 0,
  simResultPageSize: 0,
};

/** The setups that the signed-in person tries things on, as far as they are still there, the newest last. */
export async function readUserSetupIDs(): Promise<string[]> {
  const { person } = await fetcher(GetPersonUserSimulationSettingsDocument, { id: getUserID() ?? '' })();
  const carSetupIDs = present(person?.userSimulationSettings?.userDefinedSetupIDs);
  if (carSetupIDs.length === 0) return [];
  const variables = { ...nothing, carSetupIDs, carSetupPageSize: carSetupIDs.length };
  const { carSetups } = await fetcher(CheckDataUpdatedAtForSimulationPageDocument, variables)();
  const there = new Set(present(carSetups?.items).map(({ _id }) => _id));
  return carSetupIDs.filter((id) => there.has(id));
}

/** The runs of events that the tree offers, and which of the events still have sessions. */
export async function readTree(eventIDs: readonly string[]) {
  if (eventIDs.length === 0) return { eventIDs: new Set<string>(), runs: [] };
  const variables = { ...nothing, eventIDs: [...eventIDs] };
  const answer = await fetcher(CheckDataUpdatedAtForSimulationPageDocument, variables)();
  const sessions = present(answer.sessions?.items);
  return {
    eventIDs: new Set(sessions.map(({ eventID }) => eventID)),
    runs: await readAvailableRuns(sessions.map(({ _id }) => _id)),
  };
}

type Slots = { runSheetIDs: readonly string[]; setupIDs: readonly string[] };
export type SlotRecords = { runs: SlotRun[]; setups: SlotSetup[]; results: SlotResult[] };

/** Everything about the slots, as the server has it now. A run may have got another setup than the one that was known. */
export async function readSlots({ runSheetIDs, setupIDs }: Slots): Promise<SlotRecords> {
  const variables = { runSheetIDs: [...runSheetIDs], carSetupIDs: [...setupIDs] };
  const { runSheets, carSetups, simResults } = await fetcher(GetSimulationSlotsDocument, variables)();
  const runs = present(runSheets?.items);
  const unread = runs
    .map(({ setupID }) => setupID)
    .filter(notNullish)
    .filter((id) => !setupIDs.includes(id));
  const more = unread.length > 0 ? await readSlots({ runSheetIDs: [], setupIDs: unread }) : undefined;
  return {
    runs,
    setups: [...present(carSetups?.items), ...(more?.setups ?? [])],
    results: [...present(simResults?.items), ...(more?.results ?? [])],
  };
}
