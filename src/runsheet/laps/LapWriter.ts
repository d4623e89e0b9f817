import type { QueryClient } from '@tanstack/react-query';
import { fetcher, ServerRefusal } from '../../api/fetcher.ts';
import { ForceAddLapDocument } from '../../api/generated/operations/ForceAddLap.ts';
import { UpdateLapByIdDocument } from '../../api/generated/operations/UpdateLapById.ts';
import { UpdateLapDataByIdDocument } from '../../api/generated/operations/UpdateLapDataById.ts';
import type {
  ForceAddLapMutation,
  GetLapsWithSelectedKpiForRunSheetQuery,
  GetRunSheetByIdQuery,
  LapInput,
  UpdateByIdLapDataInput,
  UpdateByIdLapInput,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { Lap } from '../data/run-sheet.ts';
import { compareKept, type KeptLap, KeptLaps, keepValues, keptRecord, type Typed, textOfKept } from './kept-laps.ts';

/** A row to type a lap in. It keeps its key when the lap has come, so the cursor stays in it. */
export interface Entry {
  key: string;
  /** What was typed first, and the laps that were there before. */
  sent?: LapInput;
  known?: ReadonlySet<string>;
  adding?: Promise<string>;
  lapID?: string;
  /** The run sheet has shown the lap: if it is missing now, somebody has deleted it. */
  isSeen?: boolean;
}

type Make = (lap: Partial<Lap>) => LapInput;
type Send = (document: string, variables: object) => Promise<unknown>;

/** Milliseconds */
const TIMEOUT = 20_000;
const PAUSE = 2_000;

const send: Send = (document, variables) => fetcher(document, variables, { signal: AbortSignal.timeout(TIMEOUT) })();
/** Of all run sheets in this window. */
const keptLaps = new KeptLaps();
const pass = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/**
 * Saves what is typed into the laps of a run sheet. The saves of one lap follow each other, each made from what the last
 * one has left, and laps are added in the order of their rows. While the server is away, everything waits for it, also
 * when the window closes: the next one that shows the run sheet goes on.
 */
export class LapWriter {
  #entries: readonly Entry[] = [{ key: 'entry 1' }];
  #count = 1;
  readonly #turns = new Map<string, Promise<unknown>>();
  readonly #listeners = new Set<() => void>();
  readonly #client: QueryClient;
  readonly #runSheetID: string;
  readonly #send: Send;
  readonly #keeper: KeptLaps;
  /** What is on its way, by row, and in how many saves. */
  readonly #kept = new Map<string, { lap: KeptLap; saves: number }>();

  constructor(client: QueryClient, runSheetID: string, request = send, keeper = keptLaps) {
    this.#keeper = keeper;
    this.#client = client;
    this.#runSheetID = runSheetID;
    this.#send = request;
  }

  /** A new list after each change. */
  readonly getEntries = () => this.#entries;

  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** Is the row a lap, or about to be one? */
  hasLap(row: string): boolean {
    const entry = this.#entries.find(({ key }) => key === row);
    return !entry || !!entry.adding || !!entry.lapID;
  }

  /** Saves values of the lap in a row, or adds the lap. `make` is given the lap as it is when its turn has come. */
  save(row: string, make: (lap: Partial<Lap>) => UpdateByIdLapInput): Promise<void> {
    const waiting = this.#kept.get(row)?.lap.values.filter(({ part }) => part === 'lap') ?? [];
    const typed = make({ ...this.#lapOf(row), ...(keptRecord(waiting) as Partial<Lap>) });
    return this.#put(row, { part: 'lap', record: typed }, make, async (id) => {
      const entry = this.#entries.find(({ key }) => key === row);
      // The run sheet may not show a lap yet that was added a moment ago.
      const values = make(this.#lap(id) ?? (entry?.sent as Partial<Lap>) ?? {});
      if (entry) entry.sent = { ...entry.sent, ...values };
      const record = { runSheetID: this.#runSheetID, ...values };
      await this.#reach(() => this.#send(UpdateLapByIdDocument, { id, record }));
      // Another answer than the run sheet's holds these, and the next save of the lap builds on them.
      if (values.lapKPI) await this.#client.invalidateQueries({ queryKey: this.#kpiKey() });
    });
  }

  /** Saves what a person knows better than the services. */
  saveData(row: string, record: UpdateByIdLapDataInput): Promise<void> {
    const { mFuelConsumptionThisLap } = record;
    const make = () => ({
      ...(record as UpdateByIdLapInput),
      ...(mFuelConsumptionThisLap !== undefined && { fuelConsumptionThisLap: mFuelConsumptionThisLap }),
      data: [{ source: 'MANUAL' as const, ...record }],
    });
    return this.#put(row, { part: 'data', record }, make, (id) =>
      this.#reach(() => this.#send(UpdateLapDataByIdDocument, { id, record, source: 'MANUAL' })),
    );
  }

  /** Saves what windows have left that were closed while the server was away. */
  async resume() {
    const left = await this.#keeper.takeOver(this.#runSheetID);
    if (!left.length) return;
    // A request that was cut off takes effect by then or never.
    await pass(PAUSE);
    await this.#reach(() => this.#client.refetchQueries({ queryKey: this.#runSheetKey() }, { throwOnError: true }));
    const taken = new Set<string>();
    for (const kept of left) {
      const { lapID, sent, known = [] } = kept;
      const lap = lapOfEntry({ key: '', lapID, sent, known: new Set([...known, ...taken]) }, this.#laps());
      if (lap) taken.add(lap._id);
      const name = lap?.NLapRun ? `Lap ${lap.NLapRun}` : 'A lap';
      const report = (values: KeptLap['values'], reason: string) =>
        showErrorNotification(`${name}: ${textOfKept(values)} was not saved. ${reason}`);

      const { open, overtaken } = lap ? compareKept(kept, lap) : { open: kept.values, overtaken: [] };
      if (lapID && !lap) report(open, 'The lap has been deleted meanwhile.');
      else if (open.length) this.#saveKept(lap?._id ?? this.#openRow(), open, report);
      if (overtaken.length) report(overtaken, 'Somebody else has changed this meanwhile.');
      // By now the new saves are kept in its place.
      this.#keeper.drop(kept);
    }
  }

  /** Above the last one, where the person may be typing. */
  #openRow(): string {
    const key = `entry ${++this.#count}`;
    this.#entries = [...this.#entries.slice(0, -1), { key }, ...this.#entries.slice(-1)];
    return key;
  }

  #saveKept(row: string, values: KeptLap['values'], report: (values: KeptLap['values'], reason: string) => void) {
    for (const part of ['lap', 'data'] as const) {
      const own = values.filter((one) => one.part === part);
      if (!own.length) continue;
      const record = keptRecord(own);
      const saved = part === 'lap' ? this.save(row, () => record) : this.saveData(row, record);
      saved.catch((error: Error) => report(own, error.message));
    }
  }

  async #put(row: string, typed: Typed, make: Make, update: (lapID: string) => Promise<unknown>) {
    const entry = this.#entries.find(({ key }) => key === row);
    const isNew = entry && !entry.adding && !entry.lapID;
    const kept = this.#kept.get(row) ?? { lap: this.#keeper.start(this.#runSheetID), saves: 0 };
    kept.saves++;
    kept.lap.lapID = entry ? entry.lapID : row;
    if (isNew) {
      kept.lap.sent = make({});
      kept.lap.known = this.#laps().map(({ _id }) => _id);
    }
    keepValues(kept.lap, typed, this.#lapOf(row));
    this.#kept.set(row, kept);
    this.#keeper.keep(kept.lap);
    try {
      if (isNew) return await this.#add(entry, make({}));
      const id = entry ? (entry.lapID ?? (await entry.adding)) : row;
      if (id) await this.#inTurn(id, () => update(id));
    } finally {
      if (!--kept.saves) {
        this.#kept.delete(row);
        this.#keeper.drop(kept.lap);
      }
    }
  }

  async #add(entry: Entry, values: LapInput) {
    entry.sent = values;
    const isLast = entry === this.#entries.at(-1);
    if (isLast) this.#entries = [...this.#entries, { key: `entry ${++this.#count}` }];
    this.#changed();
    const adding = this.#inTurn('new laps', () => this.#sendNew(entry, values));
    entry.adding = adding;
    try {
      entry.lapID = await adding;
      const kept = this.#kept.get(entry.key)?.lap;
      if (kept) {
        kept.lapID = entry.lapID;
        this.#keeper.keep(kept);
      }
    } catch (error) {
      // The row keeps what was typed, and adds its lap when that is saved again.
      entry.adding = undefined;
      throw error;
    } finally {
      this.#changed();
    }
    void this.#turns.get('new laps')?.then(() => {
      entry.isSeen = true;
      this.#changed();
    });
  }

  async #sendNew(entry: Entry, values: LapInput): Promise<string> {
    const before = this.#laps();
    entry.known = new Set(before.map(({ _id }) => _id));
    const lap = {
      NLapRun: Math.max(0, ...before.map(({ NLapRun }) => NLapRun || 0)) + 1,
      BPitOut: before.length === 0,
      BPitIn: false,
      ...values,
    };
    return this.#reach(async () => {
      // An earlier request may have been cut off only after it had taken effect.
      const added = lapOfEntry(entry, this.#laps());
      if (added) return added._id;
      const answer = (await this.#send(ForceAddLapDocument, {
        runSheetID: this.#runSheetID,
        lap,
      })) as ForceAddLapMutation;
      if (!answer?.forceAddLap) throw new ServerRefusal('The lap was not added');
      return answer.forceAddLap._id;
    });
  }

  /** Repeats a request until the server has been reached. Meanwhile the browser asks before the window closes. */
  async #reach<Answer>(request: () => Promise<Answer>): Promise<Answer> {
    // One for each request, since several may wait.
    const ask = (event: Event) => event.preventDefault();
    try {
      for (;;) {
        try {
          return await request();
        } catch (error) {
          if (error instanceof ServerRefusal) throw error;
        }
        addEventListener('beforeunload', ask);
        await pass(PAUSE);
        this.#keeper.touch();
        await this.#refresh();
      }
    } finally {
      removeEventListener('beforeunload', ask);
    }
  }

  /** Answers as soon as the work is done; the next one waits until the run sheet shows it. */
  #inTurn<Result>(key: string, work: () => Promise<Result>): Promise<Result> {
    const before = this.#turns.get(key) ?? Promise.resolve();
    const done = before.then(work);
    const turn = done.then(() => this.#refresh()).catch(() => {});
    this.#turns.set(key, turn);
    return done;
  }

  readonly #runSheetKey = () => ['GetRunSheetByID', { id: this.#runSheetID }];

  readonly #refresh = () => this.#client.invalidateQueries({ queryKey: this.#runSheetKey() });

  #laps(): Lap[] {
    const answer = this.#client.getQueryData<GetRunSheetByIdQuery>(this.#runSheetKey());
    return answer?.runSheet?.laps?.filter(notNullish) ?? [];
  }

  #kpiKey = () => ['GetLapsWithSelectedKpiForRunSheet', { id: this.#runSheetID }];

  /** The lap of a row, or what a new one was added with until the run sheet shows it. */
  #lapOf(row: string): Partial<Lap> | undefined {
    const entry = this.#entries.find(({ key }) => key === row);
    const id = entry ? entry.lapID : row;
    return (id && this.#lap(id)) || (entry?.sent as Partial<Lap> | undefined);
  }

  #lap(id: string): Lap | undefined {
    const lap = this.#laps().find(({ _id }) => _id === id);
    const [[, answer] = []] = this.#client.getQueriesData<GetLapsWithSelectedKpiForRunSheetQuery>({
      queryKey: this.#kpiKey(),
    });
    const lapKPI = answer?.runSheet?.laps?.find((one) => one?._id === id)?.lapKPI;
    return lap && { ...lap, lapKPI: lapKPI ?? lap.lapKPI };
  }

  #changed() {
    this.#entries = [...this.#entries];
    for (const listener of this.#listeners) listener();
  }
}

/** The lap that a row has become. Its push may come before the answer that names it. */
export function lapOfEntry({ lapID, sent, known }: Entry, laps: readonly Lap[]): Lap | undefined {
  if (lapID) return laps.find(({ _id }) => _id === lapID);
  const values = Object.entries(sent ?? {}).filter(([name]) => name !== 'data' && name !== 'fuelConsumptionThisLap');
  if (!values.length || !known) return undefined;
  const isTyped = (lap: Lap) => values.every(([name, value]) => `${lap[name as keyof Lap]}` === `${value}`);
  return laps.find((lap) => !known.has(lap._id) && isTyped(lap));
}
