/*
 * Tests the data checks through their screens, and `leftOverSetup` directly. `openScreen` gets the
 * answers of the server by the name of the operation, either as an object or as a function of the
 * variables. The `sent` that it returns holds the variables of each mutation by the same names, so
 * a test can tell what was written and what wasn't. Most of them click a button, wait for a text
 * that shows the work is over, and only then look at `sent`.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import type { ChassisAssemblyForDataCheckPageVars } from '../../api/generated/types.ts';
import { openScreen } from '../../records/openScreen.tsx';
import { AssemblyTrackingSourceCheck } from './AssemblyTrackingSourceCheck.tsx';
import { leftOverSetup } from './assembly-links.ts';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { PartInstanceTrackingCheck } from './PartInstanceTrackingCheck.tsx';
import { useRepairs } from './useRepairs.tsx';

test('a batch goes on after a failure, and names what failed', async () => {
  // A record of another source, with a count that the repair must not lose.
  const records = [{ trackingSourceID: 'other', value: 5, trackingSource: { name: 'Other' } }];
  // `chassisSpecID` is the assembly's own id, so that the answer below can differ between the two.
  const assembly = (_id: string) => ({
    _id,
    reference: _id,
    carSetupID: 'setup',
    chassisSpecID: _id,
    trackingSourceRecords: records,
  });
  const { sent } = openScreen(AssemblyTrackingSourceCheck, '/x', '/x', {
    ChassisAssembliesWithTrackingSource: { assemblies: { items: [assembly('first'), assembly('second')] } },
    // The first specification has no sources, so that repair throws. It stands first to prove that
    // the second is still tried.
    GetTrackingSourcesOnChassisSpecForAssemblyPage: ({ id }: { id: string }) => ({
      specification: { trackingSources: id === 'first' ? [] : [{ _id: 'source', name: 'RunDistance' }] },
    }),
    GetSetupSheetMetadataForAssembyReferenceFix: { carSetup: { _id: 'setup', runSheetID: 'run' } },
  });
  // The 2 in the label counts both assemblies, as neither has a RunDistance record yet.
  await userEvent.click(await screen.findByRole('button', { name: /where it's missing \(2\)/ }));
  await screen.findByText(/^first: Its chassis specification has no tracking source/);
  // What it has counted so far stays.
  const trackingSourceRecords = [{ trackingSourceID: 'other', value: 5 }, { trackingSourceID: 'source' }];
  // Nothing was written for 'first', as its repair failed before the update. For 'second' the
  // nested `trackingSource` is gone and the new source comes last.
  expect(sent.UpdateAssembly).toEqual([{ id: 'second', record: { trackingSourceRecords } }]);
  // One request only: both assemblies share a setup, but the failed one never got as far as its
  // run.
  expect(sent.RecalculateRunSheetMileages).toEqual([{ runSheetIDs: ['run'] }]);
});

test('a part is tracked by what its runs feed, whatever that is called', async () => {
  // The item is called 'Engine km' and only its source is called RunDistance, so a match by the
  // item's own name would fail.
  const item = { _id: 'km', name: 'Engine km', cumulativeCalculation: true, trackingSource: { name: 'RunDistance' } };
  const part = (_id: string, trackingHistory: object[]) => ({ _id, reference: _id, trackingHistory });
  // 'Wear' stands before the right item in the list, so taking the first one would fail too. The
  // part 'tracked' has its entry already, which leaves 1 of 2 to mend.
  const { sent } = openScreen(PartInstanceTrackingCheck, '/x', '/x', {
    PartsForDataCheckPage: { parts: { items: [part('tracked', [{ trackingItem: item }]), part('new', [])] } },
    GetPartInstancesForDataCheckPage: {
      partInstances: { items: [{ superParentID: 'car' }] },
      trackingItems: { items: [{ _id: 'wear', name: 'Wear' }, item] },
    },
  });
  await userEvent.click(await screen.findByRole('button', { name: /no RunDistance tracking history entry \(1\)/ }));
  await screen.findByText('1 of 1 done');
  expect(sent.AddTrackingRecord).toEqual([
    { record: { chassisAssemblyID: 'car', trackingItemID: 'km', partID: 'new' } },
  ]);
});

// Each row holds the title, the setup that the assembly names, the setup that the run names, and
// the setup to be removed. Only two different ids give a removal: 'mine' against 'newer' yields
// 'mine'.
test.each([
  ['has another one', 'mine', 'newer', 'mine'],
  ['has this one', 'mine', 'mine', undefined],
  ['has none', 'mine', null, undefined],
  ['is gone', 'mine', undefined, undefined],
])('a setup whose run %s', (_, carSetupID, setupID, removed) => {
  // Undefined stands for a run that no longer exists, null for a run without a setup.
  const runSheet = setupID === undefined ? null : { setupID };
  const assembly = { _id: 'a', carSetupID, carSetup: { runSheetID: 'run', runSheet } };
  expect(leftOverSetup(assembly as ChassisAssemblyForDataCheckPageVars)).toBe(removed);
});

test('the life of all parts is deleted only after a question that tells how much that is', async () => {
  const { sent } = openScreen(PartInstanceTrackingCheck, '/x', '/x', {
    GetAllTrackingHistoryEntriesForDataCheckPage: { trackingRecords: { items: [{ _id: 'a' }, { _id: 'b' }] } },
  });
  await userEvent.click(await screen.findByRole('button', { name: 'Kill All Records' }));
  const confirm = await screen.findByRole('button', { name: 'Delete 2 records' });
  // Undefined rather than an empty list: `sent` has no entry for a mutation that was never sent.
  expect(sent.RemoveTrackingRecord).toBeUndefined();
  await userEvent.click(confirm);
  await screen.findByText('2 of 2 done');
  expect(sent.RemoveTrackingRecord).toEqual([{ id: 'a' }, { id: 'b' }]);
});

test('only an administrator is offered to delete it', async () => {
  const answers = { PartsForDataCheckPage: { parts: { items: [] } } };
  openScreen(PartInstanceTrackingCheck, '/x', '/x', answers, 'marta', 'CHIEF_ENGINEER');
  // Waits for the loaded page first, as the button would also be absent while nothing is drawn
  // yet.
  await screen.findByText('There is no part on this page');
  expect(screen.queryByRole('button', { name: 'Kill All Records' })).toBeNull();
});

test('a button that deletes a record asks first', async () => {
  const send = vi.fn(async () => {});
  const columns = [actionColumn('', () => [{ label: 'Remove Setup', deletes: true, name: 'Wet', send }])];
  const rows = [{ _id: 'setup' }];
  // A component of its own, because `useRepairs` is a hook and can be called only while one
  // renders.
  function Check() {
    return <CheckTable columns={columns} rows={rows} repair={useRepairs().repair} isError={false} empty="" />;
  }
  openScreen(Check, '/x', '/x', {});
  await userEvent.click(await screen.findByRole('button', { name: 'Remove Setup' }));
  await screen.findByText(/This deletes 'Wet'/);
  // The question is open at this point, so a call would mean that the first click had already sent
  // it.
  expect(send).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: 'Delete' }));
  await screen.findByText('1 of 1 done');
  expect(send).toHaveBeenCalledOnce();
});
