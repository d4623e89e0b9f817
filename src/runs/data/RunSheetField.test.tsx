/*
 * Tests how typed, pushed and late values meet in one run sheet. The sheets are put straight into
 * the shared query cache, and fetch gives promises that never settle, so each edit stays
 * unanswered for the rest of its test. What is shown is therefore the cached record together with
 * pending edits.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { receiveRecord } from '../../api/edits/edits.ts';
import { queryClient } from '../../api/queryClient.ts';
import { config_default } from '../../frame/base/settings.ts';
import { RunSheetContextProvider, useLatestRunSheet, useRunSheetContext } from './RunSheetContext.tsx';
import { RunSheetField } from './RunSheetField.tsx';
import { useWriteRunSheet } from './useWriteRunSheet.ts';

vi.mock('../../api/subscriptions.ts', async (original) => ({
  ...(await original<object>()),
  // The rest of the module stays real; only the question whether the server can be reached is
  // answered at once.
  isInReach: async () => true,
}));

/**
 * updatedAt is "1" so that the push below, with "2", counts as newer.
 */
const record = { _id: 'r1', updatedAt: '1', info: 'old', weather: { TAir: 290 }, tyreFL: { hTyreTread: [1, 2, 3] } };
/** The server's answers, held back until a test lets them go. */
const send = vi.fn((_address: string, _request: { body: string }) => new Promise<Response>(() => {}));

// The mock is shared by the tests, so its calls are cleared. The name in the token's payload,
// "ann", comes back as the person of the stored edit.
beforeEach(() => {
  vi.stubGlobal('fetch', send);
  send.mockClear();
  config_default.set('security.jwt', `a.${btoa(JSON.stringify({ sub: 'ann', role: 'ADMIN' }))}.c`);
  queryClient.setQueryData(['GetRunSheetByID', { id: 'r1' }], { runSheet: record });
});

test('a typed value shows everywhere, survives a push, and redraws nothing else', async () => {
  // Counts renders. Info reads the value that is typed, Tread one that nobody touches.
  const redrawn = { info: 0, tread: 0 };
  const Info = () => {
    redrawn.info++;
    return <output>{useRunSheetContext(({ runSheet }) => runSheet?.info)}</output>;
  };
  const Tread = () => {
    redrawn.tread++;
    // Selects the array itself and joins it afterwards, so the test also covers a value that is an
    // object and not plain text.
    return <span>{useRunSheetContext(({ runSheet }) => runSheet?.tyreFL?.hTyreTread)?.join()}</span>;
  };
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider runSheetID="r1">
        <RunSheetField name="info" aria-label="Info" />
        <Info />
        <Tread />
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );
  const field = screen.getByLabelText('Info');
  await userEvent.clear(field);
  await userEvent.type(field, 'new');
  await userEvent.tab();
  // An output element has the role "status", so this reads Info and not the input field.
  await expect.poll(() => screen.getByRole('status').textContent).toBe('new');
  // The unanswered edit is kept in localStorage, with its person and only the field that was
  // changed.
  const stored = Object.entries(localStorage).find(([name]) => name.startsWith('mutations.'));
  expect(JSON.parse(stored?.[1] ?? '')).toMatchObject([
    { person: 'ann', variables: { id: 'r1', record: { info: 'new' } } },
  ]);
  // Other requests may go through the same mock, so the edit only has to be among them.
  expect(send.mock.calls.map(([, { body }]) => JSON.parse(body).variables)).toContainEqual({
    id: 'r1',
    record: { info: 'new' },
  });

  const before = { ...redrawn };
  // The push still says "old" for info, since the edit has no answer yet. The typed "new" has to
  // stay on top while the temperature goes from 290 to 291. The clone brings a new tread array
  // with equal numbers.
  const pushed = { ...structuredClone(record), updatedAt: '2', weather: { TAir: 291 } };
  receiveRecord('UpdateRunsheetMutation', pushed);
  const shown = () => queryClient.getQueryData(['GetRunSheetByID', { id: 'r1' }]);
  await expect.poll(shown).toMatchObject({ runSheet: { info: 'new', weather: { TAir: 291 } } });
  // The fields hear of it one turn later.
  await act(() => new Promise((resolve) => setTimeout(resolve)));
  // Only the weather has changed, which neither component selects. Equal numbers in a new array
  // must not redraw Tread.
  expect(redrawn).toEqual(before);
});

test('what a button sets late leaves what was typed since it was pressed', async () => {
  // A run sheet of its own, apart from the unanswered edit that the first test leaves on r1.
  queryClient.setQueryData(['GetRunSheetByID', { id: 'r2' }], { runSheet: { ...record, _id: 'r2' } });
  // Replaced by the promise's resolve when the button is pressed, so the test decides when the
  // writes happen.
  let answer = () => {};
  function CopyButton() {
    const latest = useLatestRunSheet();
    const write = useWriteRunSheet();
    const copy = async () => {
      // Holds the run sheet as it was at the press, with info "old"; the writes are compared with
      // it.
      const { runSheet: since } = latest();
      await new Promise<void>((resolve) => (answer = resolve));
      // By now info is "old tyres". With together, one overtaken field drops the whole write, so
      // tyreSetID is not set either. Without it, only info is dropped and the weather goes
      // through.
      write({ info: 'copied', tyreSetID: 's2' }, { since, together: true });
      write({ info: 'copied', weather: { TAir: 300, TTrack: 310 } }, { since });
    };
    return <button type="button" onClick={copy} children="Copy" />;
  }
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider runSheetID="r2">
        <RunSheetField name="info" aria-label="Info" />
        <CopyButton />
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );
  await userEvent.click(screen.getByText('Copy'));
  // Typing goes on at the end of the text, which makes "old tyres".
  await userEvent.type(screen.getByLabelText('Info'), ' tyres');
  await userEvent.tab();
  const shown = () => queryClient.getQueryData<{ runSheet: object }>(['GetRunSheetByID', { id: 'r2' }])?.runSheet;
  await expect.poll(shown).toMatchObject({ info: 'old tyres' });
  await act(async () => answer());
  await expect.poll(shown).toMatchObject({ info: 'old tyres', weather: { TAir: 300, TTrack: 310 } });
  expect(shown()).not.toHaveProperty('tyreSetID');
});
