import { QueryClient } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { ServerRefusal } from '../../api/fetcher.ts';
import * as notifications from '../../frame/base/notifications.tsx';
import { type KeptLap, KeptLaps } from './kept-laps.ts';
import { LapWriter } from './LapWriter.ts';
import { withSector } from './lap-values.ts';

type Stored = Record<string, unknown> & { _id: string };

/** A server with one run sheet that takes a moment for everything. */
function setUp(laps: Stored[] = [], keeper?: KeptLaps) {
  const trouble: ('away' | 'cut off' | 'refuses')[] = [];
  const client = new QueryClient();
  const queryKey = ['GetRunSheetByID', { id: 'run' }];
  const moment = () => new Promise((resolve) => setTimeout(resolve, 5));
  const show = () => client.setQueryData(queryKey, { runSheet: { _id: 'run', laps: structuredClone(laps) } });
  show();
  const refresh = async () => {
    await moment();
    show();
  };
  vi.spyOn(client, 'invalidateQueries').mockImplementation(refresh);
  vi.spyOn(client, 'refetchQueries').mockImplementation(refresh);
  const request = async (_: string, variables: object) => {
    const { id, record, lap } = variables as { id: string; record: Stored; lap?: Stored };
    await moment();
    const fault = trouble.shift();
    if (fault === 'refuses') throw new ServerRefusal('No');
    if (fault === 'away') throw new TypeError('Failed to fetch');
    const stored = lap ? { ...lap, _id: `lap ${laps.length + 1}` } : laps.find(({ _id }) => _id === id);
    if (lap) laps.push(stored as Stored);
    else Object.assign(stored ?? {}, record);
    if (fault === 'cut off') throw new TypeError('Failed to fetch');
    return { forceAddLap: { _id: stored?._id } };
  };
  const writer = new LapWriter(client, 'run', request, keeper);
  const openRow = () => writer.getEntries().at(-1)?.key ?? '';
  return { laps, trouble, writer, openRow };
}

test('laps typed faster than the server answers arrive in order, each with all of its values', async () => {
  const { laps, writer, openRow } = setUp();
  const saves = [101, 102, 103].flatMap((tLapManual) => {
    const row = openRow();
    return [writer.save(row, () => ({ tLapManual })), writer.save(row, () => ({ lapComment: `${tLapManual}` }))];
  });
  await Promise.all(saves);
  expect(laps).toMatchObject([
    { NLapRun: 1, BPitOut: true, tLapManual: 101, lapComment: '101' },
    { NLapRun: 2, BPitOut: false, tLapManual: 102, lapComment: '102' },
    { NLapRun: 3, BPitOut: false, tLapManual: 103, lapComment: '103' },
  ]);
});

test('sectors typed one after the other do not undo each other', async () => {
  const { laps, writer, openRow } = setUp([{ _id: 'one', NLapRun: 1 }]);
  // Also in a lap that is only being added.
  for (const [index, row] of ['one', openRow()].entries()) {
    await Promise.all([30, 31, 32].map((time, place) => writer.save(row, (lap) => withSector(lap, place, time))));
    expect(laps[index]).toMatchObject({ tSectorsManual: [30, 31, 32], tLapManual: 93 });
  }
});

test('a lap is added once, also when the server goes away over it', async () => {
  vi.useFakeTimers();
  const { laps, trouble, writer, openRow } = setUp();
  trouble.push('away', 'cut off');
  const saved = writer.save(openRow(), () => ({ tLapManual: 99.5 }));
  await vi.advanceTimersByTimeAsync(10_000);
  await saved;
  vi.useRealTimers();
  expect(laps).toMatchObject([{ NLapRun: 1, tLapManual: 99.5 }]);
});

test('a refused lap stays in its row and is added when it is saved again', async () => {
  const { laps, trouble, writer, openRow } = setUp();
  trouble.push('refuses');
  const row = openRow();
  await expect(writer.save(row, () => ({ tLapManual: 99 }))).rejects.toThrow('No');
  expect(writer.hasLap(row)).toBe(false);
  await writer.save(row, () => ({ tLapManual: 98 }));
  expect(laps).toMatchObject([{ tLapManual: 98 }]);
});

test('what waits for the server when the window closes is saved by the next one, and over nobody else', async () => {
  vi.useFakeTimers();
  const report = vi.spyOn(notifications, 'showErrorNotification').mockReturnValue('');
  const open = (left: string) => {
    const save = vi.fn<(laps: KeptLap[]) => void>();
    const keeper = new KeptLaps({ save, takeOver: async (take) => take(JSON.parse(left)) });
    return { keeper, stored: () => JSON.stringify(save.mock.lastCall?.[0]) };
  };

  const laps: Stored[] = [{ _id: 'one', NLapRun: 1, tSectorsManual: [30], lapComment: 'old' }];
  const closing = open('[]');
  const first = setUp(laps, closing.keeper);
  first.trouble.push('cut off', ...Array(1000).fill('away'));
  void first.writer.save(first.openRow(), () => ({ tLapManual: 99 }));
  await vi.advanceTimersByTimeAsync(10);
  void first.writer.save(first.openRow(), () => ({ tLapManual: 99 }));
  void first.writer.save('one', (lap) => withSector(lap, 1, 31));
  void first.writer.save('one', (lap) => withSector(lap, 2, 32));
  void first.writer.save('one', () => ({ lapComment: 'mine' }));
  void first.writer.saveData('one', { mFuelLapEnd: 40 });
  laps[0].lapComment = 'theirs';

  const opening = open(closing.stored());
  const next = setUp(laps, opening.keeper);
  await Promise.all([next.writer.resume(), vi.advanceTimersByTimeAsync(10_000)]);
  vi.useRealTimers();
  expect(laps).toMatchObject([
    { tSectorsManual: [30, 31, 32], lapComment: 'theirs', mFuelLapEnd: 40 },
    { tLapManual: 99 },
    { tLapManual: 99 },
  ]);
  expect(laps).toHaveLength(3);
  expect(report.mock.calls).toEqual([['Lap 1: mine was not saved. Somebody else has changed this meanwhile.']]);
  expect(opening.stored()).toBe('[]');
});
