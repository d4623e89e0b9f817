import { type QueryClient, useQuery, useQueryClient } from '@tanstack/react-query';
import { use } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { GetPersonDefaultRunSheetInfoDocument } from '../../api/generated/operations/GetPersonDefaultRunSheetInfo.ts';
import { GetRaceSeriesLapTypeConfigDocument } from '../../api/generated/operations/GetRaceSeriesLapTypeConfig.ts';
import type { Operation } from '../../api/operation.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { RaceSeriesContext } from './LapSequenceEditorProvider.tsx';
import {
  defaultEntries,
  entriesOfLabels,
  entriesOfRaceSeries,
  type LapTypeConfig,
  type LapTypeEntry,
} from './lap-type-config.ts';

interface Scope {
  /** Left out: that of the provider around the caller. Null: none. */
  raceSeriesID?: string | null;
  /** All lap types as they are by default. */
  useDefault?: boolean;
}

const read = <Answer>(client: QueryClient, name: string, document: Operation<Answer, { id: string }>, id: string) =>
  client.fetchQuery({ queryKey: [name, { id }], queryFn: () => fetcher(document, { id })() });

/** The race series decides; where it says nothing, the labels of the person's run sheet style do. */
async function load(client: QueryClient, { raceSeriesID, useDefault }: Scope): Promise<[EnumLapType, LapTypeEntry][]> {
  if (useDefault) return defaultEntries();
  if (raceSeriesID) {
    const { raceSeries } = await read(
      client,
      'GetRaceSeriesLapTypeConfig',
      GetRaceSeriesLapTypeConfigDocument,
      raceSeriesID,
    );
    const entries = entriesOfRaceSeries(raceSeries?.lapTypeConfig, raceSeries?.lapTypeOrder);
    if (entries.length) return entries;
  }
  const { person } = await read(
    client,
    'GetPersonDefaultRunSheetInfo',
    GetPersonDefaultRunSheetInfoDocument,
    getUserID() ?? '',
  );
  const entries = entriesOfLabels(person?.defaultRunSheetStyle?.lapFlags);
  return entries.length ? entries : defaultEntries();
}

export const readLapTypeConfig = (client: QueryClient, { raceSeriesID: id = null, useDefault = false }: Scope) => ({
  queryKey: ['lapTypeConfig', { id, useDefault }] as const,
  queryFn: () => load(client, { raceSeriesID: id, useDefault }),
});

const none: LapTypeConfig = new Map();
// One function, so that the cache makes the map only when the entries change. Kept as a list, since a stored cache has
// no maps, and an order that changes alone would go unnoticed in an object.
const toMap = (entries: [EnumLapType, LapTypeEntry][]): LapTypeConfig => new Map(entries);

/** The lap types in use, in their order; none until they are loaded. Everybody with the same scope shares one load. */
export function useLapTypeConfig(raceSeriesID?: string | null, useDefault = false, enabled = true) {
  const client = useQueryClient();
  const around = use(RaceSeriesContext);
  const id = raceSeriesID === undefined ? around : raceSeriesID;
  const read = readLapTypeConfig(client, { raceSeriesID: id, useDefault });
  const { data, isLoading } = useQuery({ ...read, select: toMap, enabled });
  return { lapTypeConfig: (enabled && data) || none, isLoading };
}
