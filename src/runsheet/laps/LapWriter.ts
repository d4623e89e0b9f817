import { type QueryClient, QueryObserver } from '@tanstack/react-query';
import { groupBy } from 'es-toolkit';
import type { EditQueue, Typing } from '../../api/edits/edit-queue.ts';
import { editQueue } from '../../api/edits/edits.ts';
import { NEW } from '../../api/edits/record-path.ts';
import { PAUSE, pass, TIMEOUT } from '../../api/edits/waiting-times.ts';
import { getHttpUrl } from '../../api/endpoints.ts';
import { fetcher, ServerRefusal } from '../../api/fetcher.ts';
import { ForceAddLapDocument } from '../../api/generated/operations/ForceAddLap.ts';
import { GetRunSheetByIdDocument } from '../../api/generated/operations/GetRunSheetById.ts';
import type {
  ForceAddLapMutation,
  ForceAddLapMutationVariables,
  GetLapsWithSelectedKpiForRunSheetQuery,
  GetRunSheetByIdQuery,
  LapInput,
  UpdateByIdLapDataInput,
  UpdateByIdLapInput,
} from '../../api/generated/types.ts';
import { queryClient } from '../../api/queryClient.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import type { Lap, RunSheet } from '../../runs/data/run-sheet.ts';
import { type DoubledLap, tellDoubled } from './doubled-laps.ts';
import { type KeptLap, KeptLaps, unchangedValues } from './kept-laps.ts';
import { lapRecord } from './lap-edits.ts';

/** A row to type a lap in. It keeps its key when the lap has come, so the cursor stays in it. */
export interface Entry {
  key: string;
  /** What the lap is added with, and the laps that were there before. */
  sent?: LapInput;
  known?: ReadonlySet<string>;
  /** All that was typed into it, while the run sheet doesn't show the lap. */
  typed?: Partial<Lap>;
  /** Resolves to the lap's id when the run sheet shows the lap. */
  adding?: Promise<string>;
  lapID?: string;
  /** The run sheet has shown the lap: if it is missing now, somebody has deleted it. */
  isSeen?: boolean;
}

type AddLap = (variables: ForceAddLapMutationVariables) => Promise<ForceAddLapMutation>;

interface Surroundings {
  client: QueryClient;
  queue: Pick<EditQueue, 'homeOf' | 'isRefusal' | 'keep' | 'receive' | 'save'>;
  addLap: AddLap;
  read(runSheetID: string): Promise<unknown>;
  keeper: KeptLaps;
  tellDoubled(runSheet: RunSheet, laps: readonly DoubledLap[]): void;
}

/** Of the edits in a run sheet. */
const KIND = 'UpdateRunsheetMutation';

const addLap: AddLap = (variables) =>
  fetcher(ForceAddLapDocument, variables, { signal: AbortSignal.timeout(TIMEOUT) })();
const read = (id: string) => fetcher(GetRunSheetByIdDocument, { id }, { signal: AbortSignal.timeout(TIMEOUT) })();

const tellUnsaved = ({ message }: Error) => showErrorNotification(`A lap was not saved. ${message}`);

/** Of this window. */
const surroundings: Surroundings = {
  client: queryClient,
  queue: editQueue,
  addLap,
  read,
  keeper: new KeptLaps(),
  tellDoubled,
};
const writers = new Map<string, LapWriter>();

/** The one writer of a run sheet. It goes on when the person has gone to another page. */
export function lapWriterOf(runSheetID: string): LapWriter {
  const key = JSON.stringify([getHttpUrl(), getUserID(), runSheetID]);
  const writer = writers.get(key) ?? new LapWriter(runSheetID);
  writers.set(key, writer);
  return writer;
}

/** Adds the laps that windows have left which were closed while the server was away, whatever page is open now. */
export async function addLeftLaps() {
  const left = groupBy(await surroundings.keeper.takeOver(), ({ runSheetID }) => runSheetID);
  await Promise.all(Object.entries(left).map(([runSheetID, laps]) => lapWriterOf(runSheetID).resume(laps)));
}

/**
 * Saves what is typed into the rows of a run sheet's laps. Values of a lap go the way of all values of the run sheet, and
 * laps are added in the order of their rows. While the server is away, new laps wait for it, also when the window closes:
 * the next one goes on.
 */
export class LapWriter {
  #entries: readonly Entry[] = [{ key: 'entry 1' }];
  #count = 1;
  /** Ends when the lap added last shows. */
  #turn: Promise<unknown> = Promise.resolve();
  readonly #listeners = new Set<() => void>();
  readonly #runSheetID: string;
  readonly #around: Surroundings;
  readonly #person = getUserID();
  readonly #server = getHttpUrl();
  /** New laps that may not have reached the server, by row. */
  readonly #kept = new Map<string, KeptLap>();
  /** Some of these laps have waited for the server. */
  #wasAway = false;
  /** By their run sheets. */
  readonly #doubled = new Map<string, readonly DoubledLap[]>();

  constructor(runSheetID: string, around = surroundings) {
    this.#runSheetID = runSheetID;
    this.#around = around;
  }

  /** A new list after each change. */
  readonly getEntries = () => this.#entries;

  readonly subscribe = (listener: () => void) => {
    this.#listeners.add(listener);
    return () => this.#listeners.delete(listener);
  };

  /** Is the row a lap, or about to be one? */
  hasLap(row: string): boolean {
    const entry = this.#entryOf(row);
    return !entry || !!entry.adding || !!entry.lapID;
  }

  /** Saves values of the lap in a row, or adds the lap. `make` is given the lap as the person sees it. */
  save(row: string, make: (lap: Partial<Lap>) => UpdateByIdLapInput, typing?: Typing): Promise<void> {
    return this.#put(row, make, async (id) => {
      const lap = this.#lap(id) ?? {};
      const values = make(lap);
      await this.#saveInto(id, lap, values, typing);
      // Another answer than the run sheet's holds these, and the next save of the lap builds on them.
      if (values.lapKPI) await this.#around.client.invalidateQueries({ queryKey: this.#kpiKey() });
    });
  }

  /** Saves what a person knows better than the services. */
  saveData(row: string, record: UpdateByIdLapDataInput, typing?: Typing): Promise<void> {
    const { mFuelConsumptionThisLap } = record;
    const make = ({ data }: LapInput) => ({
      ...(record as UpdateByIdLapInput),
      ...(mFuelConsumptionThisLap !== undefined && { fuelConsumptionThisLap: mFuelConsumptionThisLap }),
      data: [{ ...data?.[0], source: 'MANUAL' as const, ...record }],
    });
    return this.#put(row, make, (id) => this.#saveInto(id, {}, { data: [record] }, typing));
  }

  /** Keeps what is being written in a lap that isn't there yet. Without `draft` it forgets it. */
  keepDraft(row: string, draft?: LapInput) {
    const kept = this.#kept.get(row);
    if (!kept) return;
    kept.draft = draft;
    this.#around.keeper.keep(kept);
  }

  /** Adds laps that other windows have left. Their rows show at once: it may take hours until the server is back. */
  async resume(left: readonly KeptLap[]) {
    this.#wasAway = true;
    const stopWatching = this.#watch();
    // A request that was cut off takes effect by then or never.
    const look = this.#turn.then(() => pass(PAUSE)).then(() => this.#reach(this.#readRunSheet));
    this.#turn = look.catch(() => {});
    await Promise.all(
      left.map((kept) => this.#add(this.#openRow(), kept, () => this.#addLeft(kept)).catch(tellUnsaved)),
    );
    stopWatching();
  }

  /** The window may have added the lap, and closed before it heard so. */
  async #addLeft(kept: KeptLap): Promise<string | undefined> {
    const laps = this.#laps(await this.#reach(() => this.#homeOf(kept)));
    const lap = lapOfEntry({ key: '', sent: kept.sent, known: this.#knownTo(kept) }, laps);
    if (lap) {
      // What somebody has changed in the lap since it was added stays.
      this.#saveInto(lap._id, lap, unchangedValues(kept, lap)).catch(tellUnsaved);
      return lap._id;
    }
    Object.assign(kept, { sent: { ...kept.sent, ...kept.later }, later: undefined });
    this.#around.keeper.keep(kept);
  }

  /** Keeps the run sheet at hand though no page shows it. */
  #watch() {
    const options = {
      queryKey: this.#runSheetKey(),
      queryFn: () => this.#around.read(this.#runSheetID),
      staleTime: Number.POSITIVE_INFINITY,
    };
    return new QueryObserver(this.#around.client, options).subscribe(() => {});
  }

  /** Above the last one, where the person may be typing. */
  #openRow(): Entry {
    const entry = { key: `entry ${++this.#count}` };
    this.#entries = [...this.#entries.slice(0, -1), entry, ...this.#entries.slice(-1)];
    return entry;
  }

  async #put(row: string, make: (lap: Partial<Lap> & LapInput) => LapInput, update: (lapID: string) => Promise<void>) {
    const entry = this.#entryOf(row);
    if (!entry) return update(row);
    if (entry.isSeen && entry.lapID) return update(entry.lapID);
    if (!entry.adding) {
      const known = this.#laps().map(({ _id }) => _id);
      const lap = { runSheetID: this.#runSheetID, sent: make({}), known, number: this.#numberOf(entry) };
      return this.#add(entry, this.#around.keeper.start(lap));
    }
    const kept = this.#kept.get(row);
    if (kept) {
      kept.later = { ...kept.later, ...make(typedLap(kept) as Partial<Lap> & LapInput) };
      this.#around.keeper.keep(kept);
      entry.typed = typedLap(kept);
      this.#changed();
    }
    return update(await entry.adding);
  }

  async #add(entry: Entry, kept: KeptLap, find: () => Promise<string | undefined> = async () => undefined) {
    entry.typed = typedLap(kept);
    this.#kept.set(entry.key, kept);
    this.#around.keeper.keep(kept);
    const isLast = entry === this.#entries.at(-1);
    if (isLast) this.#entries = [...this.#entries, { key: `entry ${++this.#count}` }];

    const stopWatching = this.#watch();
    const added = this.#turn.then(async () => (await find()) ?? this.#sendNew(entry, kept));
    const shown = added.then(() => this.#reach(this.#readRunSheet));
    this.#turn = shown.catch(() => {}).then(stopWatching);
    entry.adding = shown.then(() => added);
    // Who waits for it hears of a refusal, and often nobody does.
    entry.adding.catch(() => {});
    this.#changed();
    try {
      entry.lapID = await added;
    } catch (error) {
      // The row keeps what was typed, and adds its lap when that is saved again.
      entry.adding = undefined;
      entry.typed = undefined;
      this.#forget(entry);
      const isLate = this.#wasAway && this.#around.queue.isRefusal(error);
      if (isLate) this.#leaveToPerson(entry, kept, (error as Error).message);
      this.#tellDoubled();
      if (!isLate) throw error;
      return;
    } finally {
      this.#changed();
    }
    void entry.adding.then((lapID) => {
      entry.isSeen = true;
      void this.#compare(kept, lapID);
      // Values that were typed meanwhile are saved in this turn, too, and then kept with all others.
      setTimeout(() => this.#forget(entry));
      this.#changed();
    });
  }

  /** Nobody may look at the row any more, or the run may be gone: the lap stands in the list of what is not saved. */
  #leaveToPerson(entry: Entry, { sent, later }: KeptLap, refusal: string) {
    const path = ['laps', NEW, `${Date.now()} ${entry.key}`];
    const lap = { kind: KIND, id: this.#runSheetID, path, value: [{ ...sent, ...later }] };
    this.#around.queue.keep(lap, refusal);
    this.#entries = this.#entries.filter((one) => one !== entry);
  }

  /** As the table shows it. */
  #numberOf(entry: Entry): number {
    const laps = this.#laps();
    const open = this.#entries.filter((one) => !one.isSeen && !lapOfEntry(one, laps));
    return highest(laps) + open.indexOf(entry) + 1;
  }

  /** Whoever had no connection may have noted what others have noted, too. They hear of it when all their laps are there. */
  async #compare(kept: KeptLap, lapID: string) {
    const { known } = kept;
    if (kept.number && this.#wasAway) {
      const runSheetID = await this.#homeOf(kept).catch(() => this.#runSheetID);
      const laps = this.#laps(runSheetID);
      // In a run that somebody has split it counts from the lap behind which it was noted.
      const last = runSheetID !== this.#runSheetID && laps.find(({ _id }) => _id === known.at(-1));
      const number = last ? kept.number - known.length + (last.NLapRun ?? 0) : kept.number;
      const own = new Set(this.#entries.map((entry) => entry.lapID));
      const isTheirs = ({ _id, NLapRun }: Lap) => NLapRun === number && !known.includes(_id) && !own.has(_id);
      const doubled = this.#doubled.get(runSheetID) ?? [];
      if (laps.some(isTheirs)) this.#doubled.set(runSheetID, [...doubled, { number, lapID }]);
    }
    this.#tellDoubled();
  }

  #tellDoubled() {
    if (this.#entries.some(({ adding, isSeen }) => adding && !isSeen)) return;
    for (const [id, doubled] of this.#doubled) {
      const runSheet = this.#runSheet(id);
      if (runSheet) this.#around.tellDoubled(runSheet, doubled);
    }
    this.#doubled.clear();
    this.#wasAway = false;
  }

  #forget({ key }: Entry) {
    const kept = this.#kept.get(key);
    this.#kept.delete(key);
    if (kept) this.#around.keeper.drop(kept);
  }

  async #sendNew(entry: Entry, kept: KeptLap): Promise<string> {
    entry.sent = kept.sent;
    entry.known = new Set([...this.#knownTo(kept), ...this.#laps().map(({ _id }) => _id)]);
    return this.#reach(async () => {
      if (this.#wasAway) await this.#readAnew();
      const runSheetID = await this.#homeOf(kept);
      const laps = this.#laps(runSheetID);
      // An earlier request may have been cut off only after it had taken effect.
      const added = lapOfEntry(entry, laps);
      if (added) return added._id;
      const lap = { NLapRun: highest(laps) + 1, BPitOut: laps.length === 0, BPitIn: false, ...kept.sent };
      const answer = await this.#around.addLap({ runSheetID, lap });
      if (!answer?.forceAddLap) throw new ServerRefusal('The lap was not added');
      return answer.forceAddLap._id;
    });
  }

  /** The laps that none of this person's new ones can be. */
  readonly #knownTo = ({ known }: KeptLap) => new Set([...known, ...this.#entries.flatMap(({ lapID }) => lapID ?? [])]);

  /** A new lap comes behind the last one that was there, wherever that stands by now. */
  async #homeOf({ known }: KeptLap): Promise<string> {
    const last = known.at(-1);
    const id = this.#runSheetID;
    return last ? this.#around.queue.homeOf({ kind: KIND, id }, ['laps', '$items', `_id=${last}`]) : id;
  }

  /** Repeats a request until the server has been reached. Meanwhile the browser asks before the window closes. */
  async #reach<Answer>(request: () => Promise<Answer>): Promise<Answer> {
    // One for each request, since several may wait.
    const ask = (event: Event) => event.preventDefault();
    try {
      for (;;) {
        try {
          // Nothing goes out under another person's name, or to another server.
          if (this.#isPersonHere()) return await request();
        } catch (error) {
          if (this.#around.queue.isRefusal(error)) throw error;
        }
        this.#wasAway = true;
        addEventListener('beforeunload', ask);
        await pass(PAUSE);
        this.#around.keeper.touch();
        if (this.#isPersonHere()) await this.#around.client.invalidateQueries({ queryKey: this.#runSheetKey() });
      }
    } finally {
      removeEventListener('beforeunload', ask);
    }
  }

  readonly #isPersonHere = () => getUserID() === this.#person && getHttpUrl() === this.#server;

  async #saveInto(id: string, lap: Partial<Lap>, values: LapInput, typing?: Typing) {
    const record = lapRecord(id, lap, values);
    if (record) await this.#around.queue.save(KIND, { id: this.#runSheetID, record }, typing);
  }

  readonly #runSheetKey = (id = this.#runSheetID) => ['GetRunSheetByID', { id }];
  readonly #kpiKey = () => ['GetLapsWithSelectedKpiForRunSheet', { id: this.#runSheetID }];

  readonly #readRunSheet = async () => {
    const { client } = this.#around;
    await client.refetchQueries({ queryKey: this.#runSheetKey() }, { throwOnError: true });
  };

  /** Past the cache: its own reads may have ended with the sign-in of somebody who is back by now. */
  async #readAnew() {
    const { runSheet } = (await this.#around.read(this.#runSheetID)) as GetRunSheetByIdQuery;
    if (runSheet) this.#around.queue.receive(KIND, runSheet);
  }

  readonly #entryOf = (row: string) => this.#entries.find(({ key }) => key === row);

  readonly #runSheet = (id?: string) =>
    this.#around.client.getQueryData<GetRunSheetByIdQuery>(this.#runSheetKey(id))?.runSheet ?? undefined;

  readonly #laps = (id?: string): Lap[] => this.#runSheet(id)?.laps?.filter(notNullish) ?? [];

  #lap(id: string): Lap | undefined {
    const lap = this.#laps().find(({ _id }) => _id === id);
    const [[, answer] = []] = this.#around.client.getQueriesData<GetLapsWithSelectedKpiForRunSheetQuery>({
      queryKey: this.#kpiKey(),
    });
    const lapKPI = answer?.runSheet?.laps?.find((one) => one?._id === id)?.lapKPI;
    return lap && { ...lap, lapKPI: { ...lapKPI, ...lap.lapKPI } };
  }

  #changed() {
    this.#entries = [...this.#entries];
    for (const listener of this.#listeners) listener();
  }
}

const highest = (laps: readonly Lap[]) => Math.max(0, ...laps.map(({ NLapRun }) => NLapRun || 0));

/** The server takes KPIs as pairs, and gives them as an object. */
function typedLap({ sent, later }: KeptLap): Partial<Lap> {
  const { lapKPI, ...values } = { ...sent, ...later };
  return { ...values, ...(lapKPI && { lapKPI: Object.fromEntries(lapKPI) }) } as Partial<Lap>;
}

/** The lap that a row has become. Its push may come before the answer that names it. */
export function lapOfEntry({ lapID, sent, known }: Entry, laps: readonly Lap[]): Lap | undefined {
  if (lapID) return laps.find(({ _id }) => _id === lapID);
  const values = Object.entries(sent ?? {}).filter(([name]) => name !== 'data' && name !== 'fuelConsumptionThisLap');
  if (!values.length || !known) return undefined;
  const isTyped = (lap: Lap) => values.every(([name, value]) => `${lap[name as keyof Lap]}` === `${value}`);
  return laps.find((lap) => !known.has(lap._id) && isTyped(lap));
}
