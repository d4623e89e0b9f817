/*
 * Renders the job list of a run sheet against a stubbed `fetch` and checks which writes reach the
 * server, and in which order. The stub reads the operation's name from the query, refuses the one
 * named in `refused`, and notes what the other mutations send in `writes`. Both variables are
 * shared by the tests and reset before each of them.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { queryClient } from '../api/queryClient.ts';
import { RunSheetContextProvider } from '../runs/data/RunSheetContext.tsx';
import { JobList } from './JobList.tsx';
import type { ListedJob } from './job-list.ts';

const writes: unknown[] = [];
let refused = '';

beforeEach(() => {
  writes.length = 0;
  refused = '';
  // The client is shared with the app's code, so answers cached by one test would otherwise be
  // found by the next.
  queryClient.clear();
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    const name = /(?:query|mutation) (\w+)/.exec(query)?.[1] ?? '';
    // This comes before the noting, so a refused mutation never shows up in `writes`.
    if (name === refused) return Response.json({ errors: [{ message: 'Not today' }] });
    if (query.includes('mutation')) writes.push(variables.record ?? variables.records ?? variables.action);
    const templates: Record<string, object> = {
      GetTemplateJobListsInfo: { templateJobLists: { items: [{ _id: 't', title: 'Start' }] } },
      GetTemplateJobListByID: { templateJobList: { _id: 't', jobs: [{ description: 'Wheels', index: null }] } },
    };
    // Operations without a prepared answer succeed with empty data.
    return Response.json({ data: templates[name] ?? {} });
  });
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const jobs = ['a', 'b', 'c'].map((_id) => ({ _id, description: _id }) as ListedJob);

const show = (runSheet: object) =>
  render(
    <QueryClientProvider client={queryClient}>
      <RunSheetContextProvider value={{ laps: [], loading: false, runSheet: { _id: 'run', ...runSheet } } as never}>
        <JobList jobs={jobs} target="JOB" parentID="run" jobListLocation="RUNSHEET" />
      </RunSheetContextProvider>
    </QueryClientProvider>,
  );

test('a run sheet that names only some of its jobs can be linked again', async () => {
  // The fake clock also runs along with real time, or the waits inside userEvent would never end.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  show({ jobIDs: ['old', 'b'] });
  await act(() => vi.advanceTimersByTimeAsync(5000));
  await userEvent.click(screen.getByRole('button', { name: 'Re-link jobs to runsheet' }));
  // The listed jobs come first, then what the sheet alone knew; b is in both and is written once.
  await expect.poll(() => writes).toEqual([{ jobIDs: ['a', 'b', 'c', 'old'] }]);
  cleanup();
  show({ jobIDs: ['a', 'b', 'c'] });
  await act(() => vi.advanceTimersByTimeAsync(5000));
  expect(screen.queryByRole('button', { name: 'Re-link jobs to runsheet' })).toBeNull();
});

// When the jobs are refused, the template's id has been written already, so the earlier id is
// written back after it.
test.each([
  ['', [{ selectedJobListTemplateID: 't' }, [expect.objectContaining({ description: 'Wheels', runSheetID: 'run' })]]],
  // Later runs would begin with a list that this one never had.
  ['AddJobListToRunsheetFromTemplate', [{ selectedJobListTemplateID: 't' }, { selectedJobListTemplateID: 'before' }]],
])('an import whose "%s" is refused leaves the run sheet as it was', async (operation, expected) => {
  refused = operation;
  show({ selectedJobListTemplateID: 'before' });
  await userEvent.click(screen.getByRole('button', { name: 'Import JobList' }));
  await screen.findByRole('option', { name: 'Start' });
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Save' }).disabled).toBe(true);
  await userEvent.selectOptions(screen.getByLabelText('Job List Template'), 'Start');
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await expect.poll(() => writes).toEqual(expected);
});

test('a job that is taken with a double press stays taken', async () => {
  show({});
  const button = (name: string) => screen.getAllByRole('button', { name })[0];
  fireEvent.click(button('Acknowledge Job'), { detail: 1 });
  await expect.poll(() => writes).toEqual(['ACKNOWLEDGE']);
  // Waits until the first write is over, so that a busy button can't be what stops the second
  // press.
  await expect.poll(() => button('Acknowledge Job').getAttribute('aria-busy')).toBeNull();
  fireEvent.click(button('Acknowledge Job'), { detail: 2 });
  // Closing serves as a marker: once CLOSE has arrived, a second write from the double press would
  // stand before it.
  fireEvent.click(button('Close Job'), { detail: 1 });
  await expect.poll(() => writes).toEqual(['ACKNOWLEDGE', 'CLOSE']);
});
