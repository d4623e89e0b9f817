/*
 * Holds the generated API to what the rest of the program relies on: names of hooks and documents,
 * the text of a document, the keys under which answers are cached, and the types of variables and
 * answers. The names are compared with the `.graphql` files themselves, read from the disk by a
 * path that starts at the project's root. No request is sent: hooks are disabled, and the
 * functions that `fetcher` gives are not called.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { renderHook } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { hookName } from '../../tools/contract/texts.mjs';
import { fetcher } from './fetcher.ts';
// biome-ignore lint/style/noRestrictedImports: all of them are tried
import * as api from './generated/index.ts';
import { JobAddedDocument } from './generated/operations/JobAdded.ts';
import { UpdateCarSetupDocument } from './generated/operations/UpdateCarSetup.ts';
import * as parsed from './generated/parsed-documents.ts';
import { subscriptionClient, useSubscription } from './subscriptions.ts';

const names = Object.keys(api);

/** Names of the operations as modules have them, by the file that they stand in. */
const operations = readdirSync('src/api/operations').flatMap((file) => {
  const text = readFileSync(`src/api/operations/${file}`, 'utf8');
  // Finds operations that begin a line and have a name. `hookName` turns that into the form used
  // in exports, so `report_notes` is met again as `Report_Notes`.
  return [...text.matchAll(/^(?:query|mutation|subscription) (\w+)/gm)].map(([, name]) => ({
    file,
    name: hookName(name),
  }));
});

test('each operation has a name of its own, and screens find it by that', () => {
  const all = operations.map(({ name }) => name);
  // Of two the second would take the place of the first.
  expect(all.filter((name, place) => all.indexOf(name) < place)).toEqual([]);
  // One of the three forms is enough, as a subscription may have just its document.
  const isExported = ({ name }: { name: string }) =>
    [`use${name}Query`, `use${name}Mutation`, `${name}Document`].some((one) => names.includes(one));
  const hidden = operations.filter((operation) => !isExported(operation)).map(({ file }) => file);
  // A new file whose operations don't reach the index fails here until it is exported or listed.
  expect([...new Set(hidden)]).toEqual(['outside-the-catalogue.graphql', 'report-configurator.graphql']);
  // A listed file is hidden as a whole: if one of its operations were exported after all, it would
  // show up here.
  expect(operations.filter(({ file }) => hidden.includes(file)).filter(isExported)).toEqual([]);
});

test('a parsed document begins with what it is called after', () => {
  // Without this, an empty module would pass the loop below unnoticed.
  expect(Object.keys(parsed)).toEqual(expect.arrayContaining(['ReportConfiguratorDocument', 'LoginDocument']));
  for (const [name, value] of Object.entries(parsed))
    if ('definitions' in value)
      expect(name).toMatch(new RegExp(`^${hookName(value.definitions[0].name.value)}(FragmentDoc|Document)$`));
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
  // Matches definitions, not spreads, which are written `...LapVars`. Joined in order, the names
  // show a fragment that comes twice as well as one that has moved.
  const fragments = api.GetRunSheetByIdDocument.match(/(?<=fragment )\w+/g);
  expect(fragments?.join(' ')).toBe(
    'RunSheetVars EnergyUsedVars RunCommentVars AllRunEnergyVars LapVars LapDataVars LapNumberVars RunTyreVars ' +
      'RunSheetSessionVars RunEnergyVars tyreDefaultFragment',
  );
  // Without fragments the text ends after the operation, blanks included.
  expect(api.GetVersionDocument).toBe('\n    query GetVersion {\n  version\n}\n    ');
});

test('an answer is kept under the name of its operation and the variables of the call', () => {
  const client = new QueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  // Disabled queries still enter the cache with their key, which is all that is looked at here.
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
  // Leaving the variables out and giving `{}` make two entries for GetVersion. Where variables are
  // required, a missing value keeps its place in the key as `undefined`. The first part is the
  // operation's own name, so `report_notes` and not the name of its hook.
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
  // Gives the list a use at run time. The subscriptions are wrapped in functions because they
  // would start, or call a hook outside a component, if they stood there bare.
  expect(requests.every((request) => request instanceof Function)).toBe(true);
});
