import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { fetcher } from './fetcher.ts';
import * as api from './generated/index.ts';
import { JobAddedDocument } from './generated/operations/JobAdded.ts';
import { UpdateCarSetupDocument } from './generated/operations/UpdateCarSetup.ts';
import * as parsed from './generated/parsed-documents.ts';
import { subscriptionClient, useSubscription } from './subscriptions.ts';

const names = Object.keys(api);
const count = (pattern: RegExp) => names.filter((name) => pattern.test(name)).length;

test('the module of the contract exports what screens may use, and no more', () => {
  expect(count(/^use.*Query$/)).toBe(339);
  expect(count(/^use.*Mutation$/)).toBe(285);
  expect(count(/Document$/)).toBe(149);
  expect(names.length - 339 - 285 - 149).toBe(111);
  expect(Object.keys(parsed).filter((name) => /Doc(ument)?$/.test(name))).toHaveLength(13);
});

test.each([
  'useGetWeatherForPlotPageQuery',
  'GetWeatherDataByWeatherDocIdDocument',
  'useGetRunSheetsBySessionsIDsQuery',
  'useGetSessionIDsforEventsQuery',
  'useGetCalculationsForLapKpiQuery',
  'useWhoAmIQuery',
  'useAllSessionsInASeriesQuery',
  'useInsertLapMutation',
  'useReport_UpdateParticipantsMutation',
  'Overview_RunSheetAddedDocument',
])('an operation has the name %s', (name) => {
  expect(names).toContain(name);
});

test('a text carries every fragment once, where it is first reached', () => {
  const fragments = api.GetRunSheetByIdDocument.match(/(?<=fragment )\w+/g);
  expect(fragments?.join(' ')).toBe(
    'RunSheetVars EnergyUsedVars RunCommentVars AllRunEnergyVars LapVars LapDataVars LapNumberVars RunTyreVars ' +
      'RunSheetSessionVars RunEnergyVars tyreDefaultFragment',
  );
  expect(api.GetVersionDocument).toBe('\n    query GetVersion {\n  version\n}\n    ');
});

test('an answer is kept under the name of its operation and the variables of the call', () => {
  const client = new QueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const options = { enabled: false };
  renderHook(
    () => {
      api.useGetVersionQuery(undefined, options);
      api.useGetVersionQuery({}, options);
      api.useGetRunSheetByIdQuery({ id: '1' }, options);
      api.useGetTyreStatusesQuery(undefined as never, options);
      api.useReport_NotesQuery({ eventID: '2' }, options);
    },
    { wrapper },
  );
  const keys = client
    .getQueryCache()
    .getAll()
    .map(({ queryKey }) => queryKey);
  expect(keys).toEqual([
    ['GetVersion'],
    ['GetVersion', {}],
    ['GetRunSheetByID', { id: '1' }],
    ['GetTyreStatuses', undefined],
    ['report_notes', { eventID: '2' }],
  ]);
});

test('what an operation does not take or answer does not compile', () => {
  const { GetRunSheetByIdDocument: read, GetVersionDocument: version } = api;
  const requests = [
    fetcher(version),
    fetcher(read, { id: '1' }),
    fetcher(UpdateCarSetupDocument, { id: '1', record: { title: 'Quali', front: { hRide: 0.05 } } }),
    // @ts-expect-error
    fetcher(version, { id: '1' }),
    // @ts-expect-error
    fetcher(read),
    // @ts-expect-error
    fetcher(read, { id: '1', eventID: '1' }),
    // @ts-expect-error
    fetcher(UpdateCarSetupDocument, { id: '1', record: { titel: 'Quali' } }),
    // @ts-expect-error
    fetcher(UpdateCarSetupDocument, { id: '1', record: { front: { rideHeight: 0.05 } } }),
    // @ts-expect-error
    fetcher(read, { id: '1' }) satisfies () => Promise<api.GetVersionQuery>,
    // @ts-expect-error
    fetcher('query GetVersion { version }'),
    // @ts-expect-error
    () => subscriptionClient.subscription(JobAddedDocument, { runSheetIDs: ['1'] }),
    // @ts-expect-error
    () => useSubscription({ query: JobAddedDocument, variables: { runSheetIDs: ['1'] } }),
  ];
  expect(requests.every((request) => request instanceof Function)).toBe(true);
});
