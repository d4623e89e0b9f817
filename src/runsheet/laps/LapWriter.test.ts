import { QueryClient } from '@tanstack/react-query';
import { expect, test, vi } from 'vitest';
import { ServerRefusal } from '../../api/fetcher.ts';
import { LapWriter } from './LapWriter.ts';
import { withSector } from './lap-values.ts';

type Stored = Record<string, unknown> & { _id: string };

/** A server with one run sheet that takes a moment for everything. */
function setUp(laps: Stored[] = []) {
  const trouble: ('away' | 'cut off' | 'refuses')[] = [];
  const client = new QueryClient();
  const queryKey = ['GetRunSheetByID', { id: 'run' }];
  const moment = () => new Promise((resolve) => setTimeout(resolve, 5));
  const show = () => client.setQueryData(queryKey, { runSheet: { _id: 'run', laps: structuredClone(laps) } });
  show();
  vi.spyOn(client, 'invalidateQueries').mockImplementation(async () => {
    await moment();
    show();
  });
  const writer = new LapWriter(client, 'run', async (_, variables) => {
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
  });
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
  const { laps, writer } = setUp([{ _id: 'one', NLapRun: 1 }]);
  await Promise.all([30, 31, 32].map((time, place) => writer.save('one', (lap) => withSector(lap, place, time))));
  expect(laps[0]).toMatchObject({ tSectorsManual: [30, 31, 32], tLapManual: 93 });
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
