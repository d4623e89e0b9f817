/*
 * Checks that editing an override removes the old record and adds a new one, and that nothing is
 * sent once the stored history no longer holds it. Both tests make the same edit and differ only
 * in that history.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { logger } from '../../frame/base/log.ts';
import { openScreen } from '../../records/openScreen.tsx';
import { EditTrackingRecordDialog } from './EditTrackingRecordDialog.tsx';
import type { TrackingItem, TrackingRecord } from './tracking-texts.ts';

// Hoisted above the imports, so that matchMedia exists by the time the imported modules load.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
vi.spyOn(logger, 'error').mockReturnValue();

const item = { _id: 'item', cumulativeCalculation: true, displayUnit: 'KILOMETRES', isArray: false } as TrackingItem;
const record = { _id: 'set', type: 'OVERRIDE', date: '2026-05-01T10:00:00Z', cumulativeValue: 5000 } as TrackingRecord;

/**
 * The dialog opens on the same record either way; `stored` is only what the faked GetPartTracking
 * answers.
 */
const edit = async (stored: TrackingRecord[]) => {
  const row = { _id: 'set', partID: 'part', item, record };
  const { sent } = openScreen(() => <EditTrackingRecordDialog open setOpen={() => {}} row={row} />, '/part', '/part', {
    GetPartTracking: { partTracking: [{ trackingItem: item, snapshot: null, history: stored }] },
  });
  const value = await screen.findByLabelText('Cumulative value');
  await userEvent.clear(value);
  await userEvent.type(value, '7');
  await userEvent.click(screen.getByRole('button', { name: 'Submit' }));
  return sent;
};

test('an override is replaced by a new one', async () => {
  const sent = await edit([record]);
  await expect.poll(() => sent.RemoveTrackingRecord).toEqual([{ id: 'set' }]);
  // The 7 is typed in kilometres and sent as 7 × 1000 = 7000, on the scale of the stored 5000. The
  // date is carried over from the old record.
  expect(sent.AddTrackingRecordOverride).toMatchObject([{ record: { cumulativeValue: 7000, date: record.date } }]);
});

test('one that somebody else has replaced meanwhile stays as it is', async () => {
  const sent = await edit([]);
  await screen.findByText(/changed or deleted this record/);
  expect(sent).toEqual({});
});
