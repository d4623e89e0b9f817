import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { isEqual, memoize } from 'es-toolkit';
import { seeded } from '../../../tools/random.ts';
import { AddRunToRunPlanDocument } from '../generated/operations/AddRunToRunPlan.ts';
import { ForwardUpdateCarSetupDocument } from '../generated/operations/ForwardUpdateCarSetup.ts';
import { InsertRunInRunPlanDocument } from '../generated/operations/InsertRunInRunPlan.ts';
import { RemoveRunFromRunPlanDocument } from '../generated/operations/RemoveRunFromRunPlan.ts';
import { ReorderRunPlanRunsDocument } from '../generated/operations/ReorderRunPlanRuns.ts';
import { UpdateCarSetupDocument } from '../generated/operations/UpdateCarSetup.ts';
import { UpdateLapByIdDocument } from '../generated/operations/UpdateLapById.ts';
import { UpdateLapDataByIdDocument } from '../generated/operations/UpdateLapDataById.ts';
import { UpdateRunInRunPlanDocument } from '../generated/operations/UpdateRunInRunPlan.ts';
import { UpdateRunPlanDocument } from '../generated/operations/UpdateRunPlan.ts';
import { UpdateRunsheetDocument } from '../generated/operations/UpdateRunsheet.ts';
import { UpdateTrackingSourceSourceValueInAssemblyDocument } from '../generated/operations/UpdateTrackingSourceSourceValueInAssembly.ts';
import type { AnyOperation } from '../operation.ts';
import { pathsReadBy } from '../read-paths.ts';
import type { Owner, Placed, StoredEdit } from './edit.ts';
import { EditQueue } from './edit-queue.ts';
import { type Kind, kinds, type RecordKind } from './kinds.ts';
import {
  type Fields,
  isEntry,
  lay,
  type Path,
  pathOf,
  recordOf,
  recordWith,
  type Value,
  valueAt,
  valuesOf,
} from './record-path.ts';
import { TypedElsewhere } from './typed-elsewhere.ts';
import { FRESH, PAUSE, PUSH, TIMEOUT } from './waiting-times.ts';

/** The longest way to the server, or back. What is cut off arrives as late. */
const WAY = PAUSE - 500;

interface Answer {
  data?: Value;
  errors?: readonly { message: string }[];
}

/** A server that answers in the moment in which a request arrives. */
export interface TestServer {
  answer(person: string | null, document: string, variables: Fields): Answer;
  /** Makes an empty run sheet. */
  add(): string;
  /** Takes a run's last lap to a new run behind it. */
  split(id: string): string;
  onWrite: (id: string) => void;
  recordOf(id: string): Fields;
  /** Milliseconds. Each write takes one. */
  clock: number;
}

const isMap = (value: Value) => value && typeof value === 'object' && !Array.isArray(value);
/** What the server stores as it comes. */
const isFree = (name: string) => name.startsWith('brake') || name === 'customSimulationPayload';

function merge(before: Value, input: Fields): Fields {
  const after = { ...before };
  for (const [name, value] of Object.entries(input))
    after[name] =
      name === 'mBallasts' || name === 'rGearRatios'
        ? Object.fromEntries(value)
        : isMap(value) && !isFree(name)
          ? merge(before?.[name], value)
          : value;
  return after;
}

const lapPath = (id: string) => ['laps', '$items', `_id=${id}`];

const withRuns = (plan: Fields, change: (runs: Value[]) => Value[]) => ({
  ...plan,
  runs: change(plan.runs ?? []).map((run, i) => ({ ...run, NRun: i + 1 })),
});
let runs = 0;
const added = (run: Fields) => ({ ...run, _id: `run${++runs}` });

/** The record after a write, and the answer. */
const writes: Record<string, (record: Fields, variables: Fields) => [after: Fields, answer: Value]> = {
  [AddRunToRunPlanDocument](plan, { runs }) {
    const after = withRuns(plan, (before) => [...before, ...runs.map(added)]);
    return [after, { addRunToRunPlan: after }];
  },
  [InsertRunInRunPlanDocument](plan, { run, NRun }) {
    const after = withRuns(plan, (before) => before.toSpliced(NRun - 1, 0, added(run)));
    return [after, { insertRunInRunPlan: after }];
  },
  [RemoveRunFromRunPlanDocument](plan, { NRun }) {
    const after = withRuns(plan, (before) => before.toSpliced(NRun - 1, 1));
    return [after, { removeRunFromRunPlan: after }];
  },
  [ReorderRunPlanRunsDocument](plan, { newNRunOrder }) {
    const after = withRuns(plan, (before) => newNRunOrder.map((NRun: number) => before[NRun - 1]));
    return [after, { reorderRunPlanRuns: after }];
  },
  [UpdateRunInRunPlanDocument](plan, { NRun, updatedFields }) {
    const after = withRuns(plan, (before) => before.with(NRun - 1, { ...before[NRun - 1], ...updatedFields }));
    return [after, { updateRunInRunPlan: after }];
  },
  [UpdateRunsheetDocument]: (before, { record }) => [merge(before, record), { updateRunSheet: { recordId: 'r' } }],
  [UpdateRunPlanDocument]: (before, { record }) => [merge(before, record), { updateRunPlan: { recordId: 'r' } }],
  [UpdateCarSetupDocument]: (before, { record }) => [merge(before, record), { updateCarSetup: { recordId: 'r' } }],
  [ForwardUpdateCarSetupDocument]: (before, { field, value = null }) => [
    lay(before, pathOf(field, field.startsWith('mBallasts') ? 'mBallasts' : undefined, '$pairs'), value),
    { forwardUpdateCarSetup: {} },
  ],
  [UpdateTrackingSourceSourceValueInAssemblyDocument]: (before, { value }) => [
    { ...before, runDistance: value },
    { updateTrackingSourceSourceValueInAssembly: { success: true } },
  ],
  [UpdateLapByIdDocument](before, { id, record: { runSheetID, ...record } }) {
    const path = lapPath(id);
    return [lay(before, path, merge(valueAt(before, path), record)), { updateLapByID: { record: {} } }];
  },
  [UpdateLapDataByIdDocument](before, { id, record, source }) {
    const path = [...lapPath(id), 'data', '$list', `source=${source}`];
    const data = { source, ...valueAt(before, path), ...record };
    return [lay(before, path, data), { updateLapDataByID: { recordId: id } }];
  },
};

const readers = memoize(pathsReadBy as (document: string) => (path: string) => boolean);

/** What a query reads of a record. */
function selected(value: Value, path: string, document: string): Value {
  if (!isMap(value)) return value;
  const entries = Object.entries(value as Fields).filter(([name]) => readers(document)(`${path}.${name}`));
  return Object.fromEntries(entries.map(([name, inner]) => [name, selected(inner, `${path}.${name}`, document)]));
}

/** The least that the contract asks of a server. */
export function modelServer(): TestServer {
  const records = new Map<string, Fields>();
  const server: TestServer = {
    clock: 1e6,
    onWrite() {},
    recordOf: (id) => records.get(id) as Fields,
    add() {
      const id = `r${records.size}`;
      records.set(id, { _id: id, updatedAt: '', laps: [{ _id: 'l1' }, { _id: 'l2' }] });
      return id;
    },
    split(id) {
      const next = server.add();
      const { laps, ...record } = records.get(id) as Fields;
      records.set(next, { ...records.get(next), nextRunSheetID: record.nextRunSheetID, laps: laps.slice(-1) });
      records.set(id, { ...record, nextRunSheetID: next, laps: laps.slice(0, -1) });
      server.onWrite(id);
      return next;
    },
    answer(person, document, variables): Answer {
      if (!person) return { errors: [{ message: 'You must be logged in' }] };
      const write = writes[document];
      const { carSetupId, runPlanID } = variables;
      const named = [carSetupId, variables.record?.runSheetID, runPlanID, variables.id].find((id) => records.has(id));
      // What is typed for a lap or an assembly names only that.
      const isMeant = ({ laps, chassisAssemblyID }: Fields) =>
        variables.assemblyID
          ? variables.assemblyID === chassisAssemblyID
          : laps.some(({ _id }: Fields) => _id === variables.id);
      const id = named ?? [...records.keys()].findLast((one) => isMeant(records.get(one) as Fields));
      if (!id) return { errors: [{ message: `There is no ${variables.id}` }] };
      const record = records.get(id) as Fields;
      if (!write)
        return { data: { runSheet: record, runPlan: record, carSetup: selected(record, 'carSetup', document) } };
      if (typeof variables.record?.weather?.TAir === 'string') return { errors: [{ message: 'No number' }] };
      // A new one may come behind all others.
      const places = (record.runs?.length ?? 0) + Number(!!variables.run);
      if (variables.NRun > places) return { errors: [{ message: `This plan has no run ${variables.NRun}` }] };
      if (variables.newNRunOrder && variables.newNRunOrder.length !== record.runs?.length)
        return { errors: [{ message: 'The new order must name each run once' }] };
      const [after, answer] = write(record, variables);
      records.set(id, { ...after, updatedAt: new Date(++server.clock).toISOString() });
      server.onWrite(id);
      return { data: answer };
    },
  };
  return server;
}

export interface Field {
  name: string;
  path: Path;
  /** Lists and maps are sent whole, so an entry may be replaced for a moment. */
  isEntry: boolean;
}

const field = (path: Path, name = path.join(' ')): Field => ({ name, path, isEntry: isEntry(path) });

/** By the query in whose record they are typed. */
export const FIELDS = {
  GetRunSheetByID: [
    field(['info']),
    field(['weather', 'TAir']),
    field(['weather', 'TTrack']),
    ...[0, 1, 2].map((place) => field(pathOf(`tyreFL.hTyreTread[${place}]`))),
    field(pathOf('consumptions[trackLayoutID=a].fuelRequired.PUSH')),
    field(pathOf('consumptions[trackLayoutID=a].fuelRequired.OUT')),
    field(pathOf('consumptions[trackLayoutID=b].fuelRequired.PUSH')),
    ...['TDisk', 'hDisc'].map((name) =>
      field(pathOf(`brakePostRunMeasurementsFL.${name}`, 'brakePostRunMeasurementsFL')),
    ),
    field([...lapPath('l1'), 'lapComment']),
    field([...lapPath('l2'), 'lapComment']),
    field([...lapPath('l2'), 'tSectorsManual', '$list', '1']),
    field([...lapPath('l2'), 'data', '$items', 'source=MANUAL', 'mFuelLapEnd']),
  ],
  GetCarSetupForSetupSheetFlex: [
    field(['frontLeft', 'hRide']),
    field(['rear', 'hRide']),
    ...[0, 2].map((place) => field(pathOf(`frontLeft.damper.adjusters[${place}].value`))),
    ...['nose', 'rear.left'].map((name) => field(pathOf(`mBallasts.${name}`, 'mBallasts', '$pairs'))),
    field(pathOf('customSimulationPayload.aero.drag', 'customSimulationPayload', '$filled')),
  ],
  GetCarSetup: ['frontLeft', 'frontRight'].map((corner) => field([corner, 'hRide'])),
  /** Its runs come and go, so they have a test of their own. */
  GetRunPlannerWithSessionEventData: [],
} satisfies Record<string, Field[]>;
export type TestedQuery = keyof typeof FIELDS;

const kindOf = (query: TestedQuery) =>
  (Object.keys(kinds) as Kind[]).find((kind) => Object.hasOwn(kinds[kind].views, query)) as Kind;

/** One value that somebody has typed, and what became of it. Each value is typed only once. */
export interface Typed extends Owner {
  value: number;
  field: Field;
  id: string;
  machine: Machine;
  window: Window;
  at: number;
  /** Typed before the window had the record: its person could see nothing there. */
  isBlind: boolean;
  acceptedAt?: number;
  isRefused?: boolean;
  /** All that was chosen with it, if it says something only together with that. */
  choice?: readonly Typed[];
}

/** A value that a record of a server has held. */
export interface Effect {
  value: number | null;
  at: number;
  /** Who sent it, and when. */
  person?: string;
  window?: Window;
  sentAt?: number;
  /** The moment of the server that this window had looked at last. */
  lookedAt?: number;
  /** Has the window heard the answer? */
  isHeard?: boolean;
  /** Did the request want to change this value? Who sends a list sends the others' entries along. */
  isMeant?: boolean;
}

export class World {
  readonly typed: Typed[] = [];
  /** Refused values that their person has given up. */
  readonly discarded = new Set<number>();
  readonly machines: Machine[] = [];
  readonly #effects = new Map<string, Map<Field, Effect[]>>();
  /** How often a request is cut off. */
  trouble = 0.15;
  /** How often a request takes long to the server, as in a dead spot. */
  late = 0;
  /** How often the server can't reach its own database, and answers without a word about it. */
  idle = 0.01;
  /** Values of colleagues of which somebody has read that an own one has replaced them. */
  readonly told = new Set<number>();
  /** Milliseconds in which most things arrive. */
  readonly pace: number;
  requests = 0;
  isDown = false;
  /** How often the server was started anew. What is under way meanwhile is cut off. */
  restarts = 0;
  readonly arrivals = new Set<number>();
  /** The request that the server is answering. */
  request: Partial<Effect> & { meant: number[] } = { meant: [] };
  readonly random: () => number;
  readonly servers: Record<string, TestServer>;
  readonly ids: string[];
  readonly kind: Kind;
  readonly query: TestedQuery;
  /** The queries that read the record. */
  readonly views: readonly { name: string; read: AnyOperation }[];
  readonly fields: readonly Field[];
  /** Values that a server was asked to carry on to later records. */
  readonly forwarded: number[] = [];

  constructor(seed: number, servers: TestServer[], query: TestedQuery) {
    this.kind = kindOf(query);
    this.query = query;
    const { views }: RecordKind = kinds[this.kind];
    this.views = Object.entries(views).map(([name, { read }]) => ({ name, read }));
    this.fields = FIELDS[query];
    this.random = seeded(seed);
    this.pace = [100, 400, 1000][seed % 3];
    this.servers = Object.fromEntries(servers.map((server, i) => [`server${i}`, server]));
    this.ids = servers.map((server) => server.add());
    for (const [name, server] of Object.entries(this.servers)) {
      server.onWrite = (id) => this.#written(name, id);
      this.#effects.set(name, new Map(this.fields.map((field) => [field, [{ value: null, at: 0 }]])));
    }
  }

  below = (limit: number) => Math.floor(this.random() * limit);
  pick = <T>(from: readonly T[]): T => from[this.below(from.length)];
  get windows() {
    return this.machines.flatMap(({ windows }) => [...windows]);
  }

  /** Nothing goes wrong by chance from now on. */
  calm() {
    this.trouble = 0;
    this.idle = 0;
  }

  /** Cuts all connections. The windows come back one after another, and none gets the pushes that it has missed. */
  restart(pause: number) {
    if (this.isDown) return;
    this.isDown = true;
    this.restarts++;
    for (const window of this.windows) window.disconnect();
    setTimeout(() => {
      this.isDown = false;
      for (const window of this.windows) setTimeout(() => window.reconnect(), this.below(5000));
    }, pause);
  }

  /** With which the record is read. */
  variablesOf(id: string): Fields {
    const { foundBy = ['id'] }: RecordKind = kinds[this.kind];
    return { [foundBy[0]]: id };
  }

  recordOf(server: string): Fields {
    const id = this.idOf(server);
    return this.servers[server].recordOf(id);
  }

  idOf = (server: string) => this.ids[Object.keys(this.servers).indexOf(server)];

  effectsOf = (server: string, field: Field) => this.#effects.get(server)?.get(field) as Effect[];

  #written(server: string, id: string) {
    if (id !== this.idOf(server)) return;
    const record = this.recordOf(server);
    const { meant, ...request } = this.request;
    for (const field of this.fields) {
      const effects = this.effectsOf(server, field);
      const value = toNumber(valueAt(record, field.path));
      if (value !== effects.at(-1)?.value)
        effects.push({ ...request, isMeant: meant.includes(Number(value)), value, at: Date.now() });
    }
    for (const window of this.windows) window.push(server, record);
  }
}

export const toNumber = (value: Value): number | null => (value == null ? null : Number(value));

/** A browser: what its windows share. */
export class Machine {
  readonly windows = new Set<Window>();
  readonly world: World;
  /** As text, like on a disk. */
  readonly stored = new Map<Window, string>();
  owner: Owner | null;
  /** The server doesn't know the token any more; the client has not heard of it yet. */
  isExpired = false;

  constructor(world: World, owner: Owner) {
    this.world = world;
    this.owner = owner;
    world.machines.push(this);
  }

  open() {
    const window = new Window(this);
    this.windows.add(window);
    window.start();
  }

  signOut() {
    this.owner = null;
    for (const window of this.windows) {
      window.disconnect();
      window.client.clear();
    }
  }

  signIn(owner: Owner) {
    this.owner = owner;
    this.isExpired = false;
    for (const window of this.windows) window.start();
  }
}

class Refusal extends Error {}

export class Window {
  readonly machine: Machine;
  readonly client = new QueryClient({
    defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY }, mutations: { gcTime: Number.POSITIVE_INFINITY } },
  });
  readonly queue: EditQueue;
  readonly elsewhere = new TypedElsewhere();
  #goneAt = Number.POSITIVE_INFINITY;
  /** The connection over which the server pushes. What one has sent arrives in order, or is lost with it. */
  #socket = { isOpen: false, lastArrival: 0 };
  #stopWatching: (() => void)[] = [];
  #lookedAt = 0;
  /** When the window has heard of a value first. */
  readonly heard = new Map<number, number>();

  constructor(machine: Machine) {
    this.machine = machine;
    for (const text of machine.stored.values()) this.elsewhere.take(JSON.parse(text));
    this.queue = new EditQueue({
      kinds,
      elsewhere: this.elsewhere,
      client: this.client,
      owner: () => machine.owner,
      isInReach: async () => true,
      isRefusal: (error) => error instanceof Refusal && !error.message.startsWith('You must be logged in'),
      request: (document, variables) => this.#request(document, variables, true),
      store: {
        save: (edits) => {
          if (this.#isGone) return;
          machine.stored.set(this, JSON.stringify(edits));
          for (const { isReplaced, variables } of edits)
            if (isReplaced) machine.world.told.add(Number(valuesOf(variables.record)[0][1]));
          for (const window of machine.windows) if (window !== this) window.elsewhere.take(structuredClone(edits));
        },
        takeOver: async (take) => {
          const left = [...machine.stored].filter(([window]) => !machine.windows.has(window));
          if (this.#isGone || !left.length) return;
          take(left.flatMap(([, text]): StoredEdit[] => JSON.parse(text)));
          for (const [window] of left) machine.stored.delete(window);
        },
      },
    });
  }

  /** Shows the run sheet of the server to which the person is signed in. */
  start() {
    const { owner, world } = this.machine;
    if (!owner) return;
    for (const stop of this.#stopWatching) stop();
    const id = world.idOf(owner.server);
    this.#stopWatching = world.views.map(({ name, read }) =>
      new QueryObserver(this.client, {
        queryKey: [name, world.variablesOf(id)],
        queryFn: () => this.#request(read, world.variablesOf(id)),
        retry: true,
        retryDelay: 1000,
      }).subscribe(() => {}),
    );
    this.connect();
    const resume = () => {
      if (this.#isGone) return;
      void this.queue.resume();
      setTimeout(resume, 5000);
    };
    resume();
  }

  /** The old connection, if there is one, is dropped. */
  connect() {
    const socket = { isOpen: true, lastArrival: Date.now() };
    this.#socket = socket;
    setTimeout(() => {
      if (this.#socket === socket && !this.#isGone) void this.client.invalidateQueries();
    }, this.#delay());
  }

  reconnect() {
    if (!this.#isGone && !this.#socket.isOpen && this.machine.owner && !this.machine.world.isDown) this.connect();
  }

  disconnect() {
    this.#socket = { isOpen: false, lastArrival: 0 };
  }

  push(server: string, record: Fields) {
    const socket = this.#socket;
    if (!socket.isOpen || server !== this.machine.owner?.server) return;
    const { kind, views } = this.machine.world;
    // Each query that shows the record follows it by itself.
    for (const { name, read } of views) {
      // Some come later than expected.
      socket.lastArrival = Math.max(socket.lastArrival, Date.now() + this.#delay(PUSH + FRESH));
      const pushed = kind === 'UpdateCarSetupMutation' ? selected(record, 'carSetup', read) : record;
      setTimeout(() => {
        if (this.#socket !== socket || this.#isGone) return;
        // Of a plan comes only a part, so it is read again.
        if (kind === 'UpdateRunPlanMutation') void this.client.invalidateQueries();
        else {
          this.#hear(pushed);
          this.queue.receive(kind, pushed, name);
        }
      }, socket.lastArrival - Date.now());
    }
  }

  #note(field: Field, owner: Owner, value: number): [Typed, Placed[number]] {
    const { machine } = this;
    const { world } = machine;
    const typed: Typed = {
      ...owner,
      value,
      field,
      id: world.idOf(owner.server),
      machine,
      window: this,
      at: Date.now(),
      isBlind: !this.record(),
    };
    world.typed.push(typed);
    const isBad = field.name === 'weather TAir' && world.random() < 0.1;
    return [typed, [field.path, isBad || field.name === 'info' ? `${value}` : value]];
  }

  /** Enters values that belong together. */
  choose(fields: readonly Field[]) {
    const { owner, world } = this.machine;
    if (!owner) return;
    const noted = fields.map((field) => this.#note(field, owner, world.typed.length + 1));
    const choice = noted.map(([typed]) => typed);
    const record = recordWith(noted.map(([, placed]) => placed));
    const saved = this.queue.save(world.kind, { id: choice[0].id, record }, { view: world.query, together: true });
    const end = (result: Partial<Typed>) => () => {
      for (const one of choice) Object.assign(one, result);
    };
    for (const one of choice) one.choice = choice;
    saved.then(() => end({ acceptedAt: Date.now() })(), end({ isRefused: true }));
  }

  type(field: Field, value = this.machine.world.typed.length + 1) {
    const { owner, world } = this.machine;
    if (!owner) return;
    const [typed, [path, input]] = this.#note(field, owner, value);
    const { id } = typed;
    const record = recordOf(path, input);
    const isFlexible = world.query === 'GetCarSetupForSetupSheetFlex';
    const mutation = this.client.getMutationCache().build(this.client, { mutationKey: [world.kind] });
    const saved = isFlexible
      ? this.queue.save(world.kind, { id, record }, { view: world.query, isForwarded: world.random() < 0.5 })
      : mutation.execute({ id, record } as never);
    saved.then(
      () => {
        typed.acceptedAt = Date.now();
      },
      () => {
        typed.isRefused = true;
      },
    );
  }

  /** Enters several values at once into the record that a query shows. */
  save(values: Placed, view: string) {
    const { owner, world } = this.machine;
    const record = recordWith(values);
    if (owner) this.queue.save(world.kind, { id: world.idOf(owner.server), record }, { view }).catch(() => {});
  }

  /** The record as the person sees it, where a query shows it. */
  record(query: string = this.machine.world.query): Fields | undefined {
    const { world, owner } = this.machine;
    const { field } = kinds[world.kind];
    return this.client.getQueryData<Fields>([query, world.variablesOf(world.idOf(owner?.server as string))])?.[field];
  }

  #hear(record: Fields) {
    for (const { path } of this.machine.world.fields) {
      const value = toNumber(valueAt(record, path));
      if (value && !this.heard.has(value)) this.heard.set(value, Date.now());
    }
  }

  get #isGone() {
    return this.#goneAt <= Date.now();
  }

  /** Closed or killed: nothing more happens in it, but its requests may still reach the server. */
  crash() {
    this.#goneAt = Date.now();
    for (const stop of this.#stopWatching) stop();
    this.disconnect();
    this.machine.windows.delete(this);
  }

  /** Mostly short, at times long. Two things never arrive in the same turn, as in a browser. */
  #delay(longest = WAY): number {
    const { random, arrivals, pace } = this.machine.world;
    let delay = Math.ceil(random() * (random() < 0.8 ? pace : longest));
    while (arrivals.has(Date.now() + delay)) delay++;
    arrivals.add(Date.now() + delay);
    return delay;
  }

  #request(document: string, variables: Fields, isQueue = false): Promise<Value> {
    const { machine } = this;
    const { world, owner, isExpired } = machine;
    world.requests++;
    const server = world.servers[owner?.server ?? 'server0'];
    const person = owner && !isExpired ? owner.person : null;
    return new Promise((resolve, reject) => {
      const there = this.#delay() + (world.late && world.random() < world.late ? world.below(TIMEOUT - 2 * WAY) : 0);
      const open = this.queue.edits.filter((edit) => !['saved', 'refused'].includes(this.queue.stateOf(edit)));
      const meant = open.map(({ value }) => Number(value));
      const request: World['request'] = {
        person: person ?? undefined,
        window: this,
        sentAt: Date.now(),
        lookedAt: this.#lookedAt,
        meant,
      };
      const { restarts } = world;
      const isCut = world.random() < world.trouble;
      const fail = () => this.#isGone || reject(new TypeError('Failed to fetch'));
      const answer = (answer: Answer, at: number) => {
        if (this.#isGone || isCut) return;
        if (world.restarts !== restarts) return fail();
        request.isHeard = true;
        if (isQueue && answer.data && world.views.some(({ read }) => read === document))
          this.#lookedAt = Math.max(this.#lookedAt, at);
        if (answer.data && isEqual(owner, machine.owner)) this.#hear(answer.data[kinds[world.kind].field]);
        if (!answer.errors) return resolve(answer.data);
        const [{ message }] = answer.errors;
        if (isExpired && machine.isExpired) machine.signOut();
        reject(new Refusal(message));
      };
      const isLost = isCut && world.random() < 0.5;
      if (!isLost) {
        setTimeout(() => {
          if (world.isDown || world.restarts !== restarts) return fail();
          // What a closed window has sent arrives soon or never.
          if (Date.now() > this.#goneAt + WAY) return;
          const at = Date.now();
          world.request = request;
          const isIdle = isQueue && world.random() < world.idle;
          if (person && !isIdle && document === ForwardUpdateCarSetupDocument) world.forwarded.push(variables.value);
          const given = isIdle ? { data: null } : server.answer(person, document, variables);
          setTimeout(() => answer(given, at), this.#delay());
        }, there);
      }
      // What takes long is cut off after a while, and arrives soon after that or never.
      if (isCut) setTimeout(fail, Math.max(this.#delay(there + WAY), there - WAY));
    });
  }
}
