/*
 * Tests the filter and x axis panels together with their real context providers, by clicking as a
 * user would and reading what becomes active and what is stored. The browser's storage is replaced
 * by the plain object `machine`, and the server's answers are put straight into the query cache.
 * Closing and reopening the page within a test shows what survives. Each test sets its style with
 * `hasStyle` before it opens the page.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { CustomFilterContextProvider } from './CustomFilterContext.tsx';
import { GlobalAxisContextProvider } from './GlobalAxisContext.tsx';
import { GlobalXAxisPanel } from './GlobalXAxisPanel.tsx';
import { LapTypeFilterContextProvider, useLapTypeFilterContext } from './LapTypeFilterContext.tsx';
import { LapTypeFilterPanel } from './LapTypeFilterPanel.tsx';

/**
 * Vitest moves `vi.mock` above the imports, so the object that a mock uses must be hoisted as
 * well.
 */
const machine = vi.hoisted(() => ({}) as Record<string, Record<string, unknown>>);
// The intention itself becomes the store name, which is why the tests look under `machine.KPI`.
vi.mock('../../frame/base/dashboardDatabase.ts', () => ({
  returnStoreNameForFlexLayoutIntention: (intention: string) => intention,
}));
// `keepChoices` merges into what the store holds, so saving the axis does not wipe the filters.
vi.mock('../../frame/ownData.ts', () => ({
  ownData: (store: string) => ({
    readChoice: async (name: string) => machine[store]?.[name],
    keepChoices: async (values: object) => {
      machine[store] = { ...machine[store], ...values };
    },
  }),
}));

/**
 * Cached answers never go stale, so the seeded data is used without a request.
 */
const client = new QueryClient({ defaultOptions: { queries: { staleTime: Number.POSITIVE_INFINITY } } });
/**
 * Seeds both steps of the lookup: from person to style id, and from style to lap type names. With
 * null the person has no style at all.
 */
const hasStyle = (lapFlags: object | null) => {
  client.setQueryData(['GetPersonInfo', { id: 'p' }], { person: { defaultRunSheetStyleID: lapFlags && 's' } });
  client.setQueryData(['GetLapTypeFilterNames', { id: 's' }], { runSheetStyle: { lapFlags } });
};
vi.mock('../../frame/base/loginChecks.ts', () => ({ getUserID: () => 'p' }));

/**
 * `Reader` draws nothing. It copies the active flags out of the context on each render, so that
 * tests can check them directly.
 */
let active: readonly string[];
function Reader() {
  active = useLapTypeFilterContext().activeLapFlags;
  return null;
}

const open = () =>
  render(
    <QueryClientProvider client={client}>
      <CustomFilterContextProvider intendedFor="KPI">
        <LapTypeFilterContextProvider intendedFor="KPI">
          <GlobalAxisContextProvider intendedFor="KPI">
            <LapTypeFilterPanel />
            <GlobalXAxisPanel />
            <Reader />
          </GlobalAxisContextProvider>
        </LapTypeFilterContextProvider>
      </CustomFilterContextProvider>
    </QueryClientProvider>,
  );

// The keys are deleted one by one because the mocks hold on to this very object; a new one would
// not reach them.
beforeEach(() => {
  for (const store of Object.keys(machine)) delete machine[store];
});

// Covers a style that changes between two visits: a new type must not inherit the unticked state
// of the others.
test('the lap types of the person’s style stay ticked as they were left', async () => {
  hasStyle({ PUSH: 'Flying', OUT: 'Out lap', IN: 'In lap', COOL: '' });
  const page = open();
  await userEvent.click(await screen.findByRole('button', { name: 'Select Flying' }));
  expect(active).toEqual(['PUSH']);
  // Only PUSH was still ticked, so this click leaves none.
  await userEvent.click(screen.getByRole('checkbox', { name: 'Flying' }));
  await userEvent.click(screen.getByRole('radio', { name: 'NLapRun' }));
  page.unmount();

  // A type that is named since comes in ticked.
  hasStyle({ PUSH: 'Flying', OUT: 'Out lap', COOL: 'Cool' });
  open();
  // Stored choices are read asynchronously, hence the wait. PUSH and OUT stay unticked as stored,
  // and COOL, which had an empty name before, is the only one active.
  await waitFor(() => expect(active).toEqual(['COOL']));
  expect(screen.getByRole<HTMLInputElement>('radio', { name: 'NLapRun' }).checked).toBe(true);
  expect(machine.KPI.globalXAxis).toMatchObject({ name: 'NLapRun', type: 'DATA', gain: 1, offset: 0 });
});

test('all ticked are all laps, also those of a type that the style has no name for', async () => {
  hasStyle({ PUSH: 'Flying', OUT: 'Out lap', IN: 'In lap' });
  const page = open();
  await screen.findByRole('checkbox', { name: 'Flying' });
  // An empty list stands for no restriction. Listing the three named types instead would shut out
  // laps of unnamed ones.
  expect(active).toEqual([]);
  page.unmount();

  // Without a style all have names.
  hasStyle(null);
  open();
  // Unticking a single type ends the "all" state, so the flags that remain are now listed.
  await userEvent.click(await screen.findByRole('checkbox', { name: 'SAFETYCAR' }));
  expect(active).toHaveLength(17);
});

test('custom filters are stored with each change', async () => {
  hasStyle(null);
  const page = open();
  const stored = () => machine.KPI?.customFilters as object[];
  // One stands there to begin with, and filters nothing.
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Filter 1 enabled' }));
  const value = screen.getByRole('textbox', { name: 'Value' });
  await userEvent.clear(value);
  // A cleared field is stored as 0.
  expect(stored()).toMatchObject([{ enabled: true, operator: '<=', filterInput: 0 }]);
  // A comma is accepted as decimal separator, and 104.5 is stored as a number.
  await userEvent.type(value, '104,5');
  await userEvent.click(screen.getByRole('button', { name: 'Add filter' }));
  // The added filter starts with the defaults of `newFilter`, switched off and with 10 as its
  // input, and leaves the first one as it was.
  expect(stored()).toMatchObject([{ filterInput: 104.5 }, { enabled: false, filterInput: 10 }]);
  page.unmount();
  open();
  await screen.findByDisplayValue('104.5');
});
