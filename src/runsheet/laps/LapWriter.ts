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
import type { Lap } from '../data/run-sheet.ts';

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

type Send = (document: string, variables: object) => Promise<unknown>;

/** Milliseconds */
const TIMEOUT = 20_000;
const PAUSE = 2_000;

const send: Send = (document, variables) => fetcher(document, variables, { signal: AbortSignal.timeout(TIMEOUT) })();
const pass = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

/**
 * Saves what is typed into the laps of a run sheet. The saves of one lap follow each other, each made from what the last
 * one has left, and laps are added in the order of their rows. While the server is away, everything waits for it.
 */
export class LapWriter {
  #entries: readonly Entry[] = [{ key: 'entry 1' }];
  #count = 1;
  readonly #turns = new Map<string, Promise<unknown>>();
  readonly #listeners = new Set<() => void>();
  readonly #client: QueryClient;
  readonly #runSheetID: string;
  readonly #send: Send;

  constructor(client: QueryClient, runSheetID: string, request = send) {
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
    return this.#put(row, make, async (id) => {
      const values = make(this.#lap(id) ?? {});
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
    return this.#put(row, make, (id) =>
      this.#reach(() => this.#send(UpdateLapDataByIdDocument, { id, record, source: 'MANUAL' })),
    );
  }

  async #put(row: string, make: (lap: Partial<Lap>) => LapInput, update: (lapID: string) => Promise<unknown>) {
    const entry = this.#entries.find(({ key }) => key === row);
    if (entry && !entry.adding && !entry.lapID) return this.#add(entry, make({}));
    const id = entry ? (entry.lapID ?? (await entry.adding)) : row;
    if (id) await this.#inTurn(id, () => update(id));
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

  readonly #refresh = () => this.#client.invalidateQueries({ queryKey: ['GetRunSheetByID', { id: this.#runSheetID }] });

  #laps(): Lap[] {
    const answer = this.#client.getQueryData<GetRunSheetByIdQuery>(['GetRunSheetByID', { id: this.#runSheetID }]);
    return answer?.runSheet?.laps?.filter(notNullish) ?? [];
  }

  #kpiKey = () => ['GetLapsWithSelectedKpiForRunSheet', { id: this.#runSheetID }];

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
