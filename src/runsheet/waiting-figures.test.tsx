/*
 * Checks what a run sheet shows while edits still wait for the server. The tests render the real
 * context provider over a cached run sheet, queue edits through the edits module and read the
 * result from the page. `fetch` is replaced by a promise that stays open until `connect` is
 * called, so a test decides when the answer arrives.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { editQueue, saveValue } from '../api/edits/edits.ts';
import { queryClient } from '../api/queryClient.ts';
import { timeString } from '../domain/time.ts';
import { config_default } from '../frame/base/settings.ts';
import { RunSheetContextProvider, useRunSheetContext } from '../runs/data/RunSheetContext.tsx';
import { HeaderStartTime } from './card/HeaderTimes.tsx';
import { PreRunMileageRow } from './tyres/read-only-rows.tsx';

/**
 * Both laps start with a planned time of 102 seconds, yet the second test expects no best lap from
 * them: a plan alone doesn't count.
 */
const planned = { lapType: 'PUSH', NLapRunManual: 0, tLapManual: 102 };
/**
 * Mileage is in metres, so 94_300 shows as 94.3 with the kilometre format below, and the server's
 * 291_200 as 291.2.
 */
const record = {
  _id: 'r1',
  updatedAt: '1',
  startTime: null,
  tyreFL: { tyreID: 'old', mileagePreRun: 94_300 },
  laps: ['l1', 'l2'].map((_id) => ({ _id, ...planned })),
};

const startTime = '2027-01-02T07:46:38.000Z';
/** What the server makes of it. */
const stored = {
  _id: 'r1',
  updatedAt: '2',
  startTime,
  startTimeLTS: startTime,
  tyreFL: { tyreID: 'new', mileagePreRun: 291_200 },
};
let connect = () => {};

beforeEach(() => {
  // A promise runs its function at once, so `connect` already belongs to this test's promise when
  // the stub is installed.
  const connected = new Promise<void>((resolve) => {
    connect = resolve;
  });
  // Every request gets this same answer, which therefore holds both the result of the update and
  // the run sheet as it is afterwards.
  const data = { updateRunSheet: { recordId: 'r1' }, runSheet: stored };
  vi.stubGlobal('fetch', () => connected.then(() => Response.json({ data })));
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  // Without a fixed zone, the expected 07:46:38 would depend on the machine that runs the test.
  config_default.set('timezone.preference', 'UTC');
  // The key has to match the one under which the provider looks, or there would be nothing to show
  // while `fetch` is pending.
  queryClient.setQueryData(['GetRunSheetByID', { id: 'r1' }], { runSheet: record });
});

test('while the server is away, a run starts when somebody says so, and a tyre has no mileage of another one', async () => {
  const formats = { mileage: { typedUnit: { type: 'LENGTH', unit: 'KILOMETRES' }, limitDecimals: 1 } };
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider runSheetID="r1">
        <HeaderStartTime />
        <PreRunMileageRow block={{} as never} row={{ label: 'Mileage' } as never} formats={formats as never} />
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );
  const text = () => document.body.textContent;
  expect(text()).toContain('94.3');
  await act(async () => {
    // The promises are not awaited, as they can't settle before `connect`. The empty handlers keep
    // a rejection from failing the test as unhandled.
    saveValue('UpdateRunsheetMutation', 'r1', ['startTimeLTS'], startTime).catch(() => {});
    saveValue('UpdateRunsheetMutation', 'r1', ['tyreFL', 'tyreID'], 'new').catch(() => {});
  });
  await expect.poll(() => screen.getByTestId('runsheet-header-start-time').textContent).toContain('07:46:38');
  // The old tyre's mileage has to go although the server hasn't yet supplied the new one.
  await expect.poll(text).not.toContain('94.3');

  connect();
  await expect.poll(text).toContain('291.2');
});

test('a time that is typed into a planned lap counts at once, one that its new type brings does not', async () => {
  const Best = () => <output>{timeString(useRunSheetContext(({ bestLapTime }) => bestLapTime))}</output>;
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider runSheetID="r1">
        <Best />
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );
  const save = (lapID: string, values: object, text: string) =>
    act(async () => {
      // The key names the lap by its id and not by its place in the list, for instance `_id=l1`.
      const record = { laps: { $items: { [`_id=${lapID}`]: values } } };
      editQueue.save('UpdateRunsheetMutation', { id: 'r1', record }, { text }).catch(() => {});
    });
  const best = () => screen.getByRole('status').textContent;
  expect(best()).toBe('');
  // Here the person typed only the type, and the 90 seconds came along with it, so the best lap
  // stays empty.
  await save('l1', { lapType: 'COOL', tLapManual: 90 }, 'COOL');
  expect(best()).toBe('');
  // Now the time itself was typed: 101 seconds, shown as 1:41.000 without any answer from the
  // server.
  await save('l2', { tLapManual: 101 }, '1:41');
  expect(best()).toBe('1:41.000');
});
