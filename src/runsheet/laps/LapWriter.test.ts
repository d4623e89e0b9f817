/*
 * Tests the lap writer with a real edit queue and real kept laps against a pretended server, whose
 * laps are a plain array. Each test starts a server, opens windows on it and types by saving into
 * their rows. What a closed window leaves passes to the next one through the JSON strings in
 * `left`, which is how a reload is played. Time is faked, so nothing is answered until `settle`
 * advances the clock. That is why saves are started without being awaited, and the array is
 * compared only after settling.
 */
import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StoredEdit } from '../../api/edits/edit.ts';
import { EditQueue } from '../../api/edits/edit-queue.ts';
import { kinds } from '../../api/edits/kinds.ts';
import { TypedElsewhere } from '../../api/edits/typed-elsewhere.ts';
import { ServerRefusal } from '../../api/fetcher.ts';
import { ForceAddLapDocument } from '../../api/generated/operations/ForceAddLap.ts';
import { UpdateLapByIdDocument } from '../../api/generated/operations/UpdateLapById.ts';
import { UpdateLapDataByIdDocument } from '../../api/generated/operations/UpdateLapDataById.ts';
import { type KeptLap, KeptLaps } from './kept-laps.ts';
import { LapWriter } from './LapWriter.ts';
import { withKpi, withSector } from './lap-values.ts';

type Stored = Record<string, unknown> & { _id: string };
type Fault = 'away' | 'cut off' | 'refuses';

/**
 * A server that takes a moment for everything, and what closed windows have left on this machine. Laps are of the one run
 * sheet, or of the run that they name.
 */
function startServer(laps: Stored[] = []) {
  // Stands for the storage of the machine, shared by all windows of this server. It holds strings,
  // so a window can't pass on live objects by accident.
  const left = { edits: '[]', laps: '[]' };
  const server = { laps, left, isAway: false, trouble: [] as Fault[] };
  const moment = () => new Promise((resolve) => setTimeout(resolve, 5));

  // Being away fails before `take` runs, so nothing is stored, while being cut off fails after it,
  // so the change is stored but the sender hears of a failure. `trouble` is used up one fault per
  // write, and not while `isAway` is set. Reads don't touch it.
  async function write<Answer>(take: () => Answer): Promise<Answer> {
    await moment();
    const fault = server.isAway ? 'away' : server.trouble.shift();
    if (fault === 'refuses') throw new ServerRefusal('No');
    if (fault === 'away') throw new TypeError('Failed to fetch');
    const answer = take();
    if (fault === 'cut off') throw new TypeError('Failed to fetch');
    return answer;
  }
  async function read(id = 'run') {
    await moment();
    if (server.isAway) throw new TypeError('Failed to fetch');
    // Laps without a `run` belong to the run sheet 'run'. The copy keeps a window from seeing
    // later changes of the array without reading again.
    const own = laps.filter(({ run = 'run' }) => run === id);
    return { runSheet: { _id: id, laps: structuredClone(own), nextRunSheetID: id === 'run' ? 'next' : null } };
  }

  /** A window that shows the run sheet, or another page. */
  function open(isShown = true) {
    // A failed read has to fail at once, so that the waiting and repeating under test is that of
    // the writer and the queue.
    const client = new QueryClient({ defaultOptions: { queries: { retry: false } } });
    let isOpen = true;
    // Taken when the window opens, so only what earlier windows have stored by then is handed
    // over.
    let edits: StoredEdit[] = JSON.parse(left.edits);
    const queue = new EditQueue({
      isInReach: async () => true,
      kinds,
      elsewhere: new TypedElsewhere(),
      client,
      owner: () => ({ server: 'here', person: 'ann' }),
      isRefusal: (error) => error instanceof ServerRefusal,
      store: {
        save: (edits) => {
          if (isOpen) left.edits = JSON.stringify(edits);
        },
        async takeOver(take) {
          take(edits);
          edits = [];
        },
      },
      request(document, { id, record, source, ...lap }) {
        // A closed window gets no answer at all, neither success nor failure, so its code stops
        // here as it would in a browser.
        if (!isOpen) return new Promise(() => {});
        if (document === ForceAddLapDocument) return addLap(lap as Parameters<typeof addLap>[0]);
        if (document !== UpdateLapByIdDocument && document !== UpdateLapDataByIdDocument) return read(id);
        return write(() => {
          const lap = laps.find(({ _id }) => _id === id) as Stored;
          // The KPIs come as pairs and are stored as an object that replaces the old one whole. A
          // request that sent only the changed KPI would therefore lose the others. Data with a
          // source is merged into the first data entry instead.
          const { runSheetID, lapKPI, ...values } = record;
          if (source) lap.data = [{ ...(lap.data as object[] | undefined)?.[0], ...values, source }];
          else Object.assign(lap, values, lapKPI && { lapKPI: Object.fromEntries(lapKPI) });
          return { updateLapByID: { record: lap }, updateLapDataByID: { recordId: id } };
        });
      },
    });
    const keeper = new KeptLaps({
      save: (kept: KeptLap[]) => {
        if (isOpen) left.laps = JSON.stringify(kept);
      },
      takeOver: async (take) => take(JSON.parse(left.laps)),
    });
    const addLap = ({ runSheetID, lap }: { runSheetID: string; lap: object }) => {
      if (!isOpen) return new Promise<never>(() => {});
      return write(() => {
        // The id counts all laps of the server, whatever their run: with three laps there, the
        // next is 'lap 4'. `run` is set only for another run sheet, as `read` expects it.
        const added = { ...lap, _id: `lap ${laps.length + 1}`, ...(runSheetID !== 'run' && { run: runSheetID }) };
        laps.push(added);
        return { forceAddLap: added };
      });
    };
    void queue.resume();
    // The interval outlives the window, so it has to ask whether that is still open.
    setInterval(() => isOpen && queue.resume(), 5000);
    const queryKey = ['GetRunSheetByID', { id: 'run' }];
    const observer = new QueryObserver(client, { queryKey, queryFn: () => read(), networkMode: 'always' });
    // Without a subscription no page loads the run sheet, and the writer has to fetch and watch it
    // by itself.
    const stop = isShown ? observer.subscribe(() => {}) : () => {};
    const told: object[] = [];
    const tellDoubled = (_: object, laps: readonly object[]) => told.push(...laps);
    const writer = new LapWriter('run', { client, queue, addLap, read, keeper, tellDoubled });
    const shown = () => client.getQueryData<{ runSheet: { laps: Stored[] } }>(queryKey)?.runSheet.laps;
    return {
      writer,
      queue,
      told,
      shown,
      addLeftLaps: async () => writer.resume(await keeper.takeOver()),
      // The last entry is the empty row. The first save into it opens another below at once, so
      // the next call names a different row.
      openRow: () => writer.getEntries().at(-1)?.key ?? '',
      close() {
        // From here on the window neither stores anything nor sends edits or laps, though its
        // timers still run.
        isOpen = false;
        stop();
      },
    };
  }
  // `laps`, `left` and `trouble` are the same objects in both places, but `isAway` is copied as a
  // value. Tests must set it on `server`, or the windows won't notice.
  return { ...server, server, open };
}

/** Time enough for everything that was begun. */
const settle = (time = 10_000) => vi.advanceTimersByTimeAsync(time);

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('laps typed faster than the server answers arrive in order, each with all of its values', async () => {
  const { laps, open } = startServer();
  const { writer, openRow } = open();
  // Lets the first read of 5 ms arrive, so the writer knows the laps that are there.
  await settle(10);
  const saves = [101, 102, 103].flatMap((tLapManual) => {
    // Asked once per lap, before saving: after the first save `openRow` would name the next row,
    // and the comment would land in another lap.
    const row = openRow();
    return [writer.save(row, () => ({ tLapManual })), writer.save(row, () => ({ lapComment: `${tLapManual}` }))];
  });
  await settle();
  await Promise.all(saves);
  expect(laps).toMatchObject([
    { NLapRun: 1, BPitOut: true, tLapManual: 101, lapComment: '101' },
    { NLapRun: 2, BPitOut: false, tLapManual: 102, lapComment: '102' },
    { NLapRun: 3, BPitOut: false, tLapManual: 103, lapComment: '103' },
  ]);
});

test('what is typed into one lap does not undo the rest of it', async () => {
  const { laps, open } = startServer([{ _id: 'one', NLapRun: 1, lapKPI: { vCar: { max: 80, min: 20 } } }]);
  const { writer, openRow } = open();
  await settle(10);
  // Also in a lap that is only being added.
  for (const [index, row] of ['one', openRow()].entries()) {
    // Each save must build on the one before, though none is answered yet. Only then do the
    // sectors add up to 30 + 31 + 32 = 93.
    for (const [place, time] of [30, 31, 32].entries()) void writer.save(row, (lap) => withSector(lap, place, time));
    await settle();
    expect(laps[index]).toMatchObject({ tSectorsManual: [30, 31, 32], tLapManual: 93 });
  }
  void writer.save('one', (lap) => withKpi(lap, 'vCar.max', 81));
  void writer.saveData('one', { mFuelLapEnd: 40 });
  void writer.saveData('one', { rSOCLapEnd: 0.5 });
  await settle();
  const data = [{ source: 'MANUAL', mFuelLapEnd: 40, rSOCLapEnd: 0.5 }];
  expect(laps[0]).toMatchObject({ lapKPI: { vCar: { max: 81, min: 20 } }, data });
});

test('a lap is added once, also when the server goes away over it', async () => {
  const { laps, trouble, open } = startServer();
  const { writer, openRow } = open();
  // The first request fails without effect, and the second stores the lap but loses its answer.
  // Before a third the writer reads the run sheet again and finds a new lap with the same time, so
  // it takes that one's id and sends nothing more.
  trouble.push('away', 'cut off');
  void writer.save(openRow(), () => ({ tLapManual: 99.5 }));
  await settle();
  expect(laps).toMatchObject([{ NLapRun: 1, tLapManual: 99.5 }]);
});

test('a refused lap stays in its row and is added when it is saved again', async () => {
  const { laps, trouble, open } = startServer();
  const { writer, openRow } = open();
  trouble.push('refuses');
  const row = openRow();
  // The expectation is attached before the clock moves, since a rejection that nobody handles by
  // then would fail the run.
  const refused = expect(writer.save(row, () => ({ tLapManual: 99 }))).rejects.toThrow('No');
  await settle();
  await refused;
  expect(writer.hasLap(row)).toBe(false);
  void writer.save(row, () => ({ tLapManual: 98 }));
  await settle();
  expect(laps).toMatchObject([{ tLapManual: 98 }]);
});

test('a lap that is refused when the server is back waits for its person, who can try again', async () => {
  const { server, laps, trouble, open } = startServer([{ _id: 'one', NLapRun: 1 }]);
  const { writer, queue, openRow } = open();
  await settle();
  server.isAway = true;
  const row = openRow();
  void writer.save(row, () => ({ tLapManual: 99 }));
  await settle();
  trouble.push('refuses');
  server.isAway = false;
  await settle();
  // The server was away before it refused, so the save doesn't reject. The lap leaves the table
  // and goes to the queue's edits together with the refusal.
  expect(writer.getEntries().map(({ key }) => key)).not.toContain(row);
  expect(queue.edits).toMatchObject([{ value: [{ tLapManual: 99 }], refusal: 'No' }]);
  // The single fault is used up by now, so this attempt goes through.
  void queue.retry(queue.edits[0]);
  await settle();
  expect(laps).toMatchObject([{ _id: 'one' }, { tLapManual: 99 }]);
  expect(queue.edits).toEqual([]);
});

test('of two comments typed while the server is away the newer one stays, also after a reload', async () => {
  const { server, laps, open } = startServer([{ _id: 'one' }, { _id: 'two' }]);
  const before = open();
  await settle();
  server.isAway = true;
  void before.writer.save('one', () => ({ lapComment: 'old' }));
  void before.writer.save('two', () => ({ lapComment: 'old' }));
  await settle();
  void before.writer.save('two', () => ({ lapComment: 'new' }));
  before.close();

  const after = open();
  server.isAway = false;
  // Long enough for one read, after which the server is gone again with the page showing what the
  // closed window had left.
  await settle(10);
  server.isAway = true;
  expect(after.shown()).toMatchObject([{ lapComment: 'old' }, { lapComment: 'new' }]);
  void after.writer.save('one', () => ({ lapComment: 'new' }));
  await settle();
  server.isAway = false;
  await settle();
  expect(laps).toMatchObject([{ lapComment: 'new' }, { lapComment: 'new' }]);
});

test('laps that wait for the server when the window closes are added by the next one, once', async () => {
  const { server, laps, trouble, open } = startServer([{ _id: 'one', NLapRun: 1 }]);
  const before = open();
  await settle();
  // The server has this lap, but the window closes before it learns so. The next one must
  // recognise it instead of adding it again.
  trouble.push('cut off');
  void before.writer.save(before.openRow(), () => ({ tLapManual: 99 }));
  await settle(10);
  server.isAway = true;
  const row = before.openRow();
  // Deliberately the same time as the first lap. The first row's lap counts as known once it is
  // found, so it can't be taken for this one too.
  void before.writer.save(row, () => ({ tLapManual: 99 }));
  void before.writer.save(row, () => ({ lapComment: 'second' }));
  before.close();
  await settle();

  const after = open(false);
  void after.addLeftLaps();
  await settle(10);
  // Hours may pass until the server is back. Whoever doesn't see them types them again.
  const typed = () => after.writer.getEntries().map(({ typed }) => typed);
  const left = [{ tLapManual: 99 }, { tLapManual: 99, lapComment: 'second' }];
  // The rows of left laps are put above the empty one, which has nothing typed and stays last.
  expect(typed()).toEqual([...left, undefined]);
  void after.writer.save(after.openRow(), () => ({ tLapManual: 98 }));
  await settle();
  expect(typed()).toEqual([...left, { tLapManual: 98 }, undefined]);

  server.isAway = false;
  await settle(20_000);
  expect(laps).toMatchObject([
    { _id: 'one' },
    { NLapRun: 2, tLapManual: 99 },
    { NLapRun: 3, tLapManual: 99, lapComment: 'second' },
    { NLapRun: 4, tLapManual: 98 },
  ]);
  expect(laps).toHaveLength(4);
  expect(server.left.laps).toBe('[]');
});

test('whoever comes back hears which laps others have noted meanwhile, also after a reload', async () => {
  const { server, laps, open } = startServer([{ _id: 'one', NLapRun: 1 }]);
  const [before, online] = [open(), open()];
  await settle();
  server.isAway = true;
  // While only lap 1 is known, these rows show as laps 2, 3 and 4.
  for (const tLapManual of [101, 102, 103]) void before.writer.save(before.openRow(), () => ({ tLapManual }));
  before.close();
  // The times differ slightly from the typed ones, so the writer can't take these laps for its
  // own.
  laps.push({ _id: 'theirs', NLapRun: 2, tLapManual: 101.1 }, { _id: 'theirs, too', NLapRun: 3, tLapManual: 102.1 });
  server.isAway = false;
  const after = open(false);
  void after.addLeftLaps();
  await settle(30_000);
  expect(laps.map(({ NLapRun }) => NLapRun)).toEqual([1, 2, 3, 4, 5, 6]);
  // The three laps are added as 4, 5 and 6, since 2 and 3 are taken. Those typed as 2 and 3 are
  // reported with the ids they got. The one typed as 4 isn't, because the lap that has this number
  // now is the window's own.
  expect(after.told).toEqual([
    { number: 2, lapID: 'lap 4' },
    { number: 3, lapID: 'lap 5' },
  ]);
  // This writer had nothing to send while the server was away, so it doesn't compare its lap with
  // those of others.
  void online.writer.save(online.openRow(), () => ({ tLapManual: 104 }));
  await settle();
  expect(online.told).toEqual([]);
});

test.each(['', ', also after a reload'])(
  'laps follow the one behind which they were noted into the next run%s',
  async (reload) => {
    const { server, laps, open } = startServer([
      { _id: 'one', NLapRun: 1 },
      { _id: 'two', NLapRun: 2 },
    ]);
    const before = open();
    await settle();
    server.isAway = true;
    for (const lapComment of ['Push', 'Push']) void before.writer.save(before.openRow(), () => ({ lapComment }));
    await settle();
    if (reload) before.close();
    // Somebody splits the run meanwhile, and notes the first of them, too.
    Object.assign(laps[1], { run: 'next', NLapRun: 1 });
    // Takes the number behind the moved lap, where the first 'Push' was noted.
    laps.push({ _id: 'theirs', run: 'next', NLapRun: 2 });
    server.isAway = false;
    const after = reload ? open(false) : before;
    if (reload) void after.addLeftLaps();
    await settle();
    const noted = { run: 'next', BPitOut: false, lapComment: 'Push' };
    expect(laps.slice(3)).toMatchObject([
      { ...noted, NLapRun: 3 },
      { ...noted, NLapRun: 4 },
    ]);
    // The first lap was noted as number 3 behind two known laps. The last of these is now number 1
    // of the next run, which makes it 3 - 2 + 1 = 2, the number of their lap. The second comes to
    // 3, which is the window's own 'lap 4', so it isn't reported.
    expect(after.told).toEqual([{ number: 2, lapID: 'lap 4' }]);
  },
);
