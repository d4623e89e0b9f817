import { QueryClient, QueryObserver } from '@tanstack/react-query';
import { seeded } from '../../../tools/random.ts';
import { GetRunSheetByIdDocument } from '../generated/operations/GetRunSheetById.ts';
import { UpdateRunsheetDocument } from '../generated/operations/UpdateRunsheet.ts';
import type { Owner, StoredEdit } from './edit.ts';
import { EditQueue } from './edit-queue.ts';
import { type Fields, isEntry, type Path, pathOf, recordOf, type Value, valueAt } from './record-path.ts';

export const KIND = 'UpdateRunsheetMutation';
const kinds = {
  [KIND]: {
    query: 'GetRunSheetByID',
    field: 'runSheet',
    read: GetRunSheetByIdDocument,
    write: UpdateRunsheetDocument,
    written: 'updateRunSheet',
  },
};

interface Answer {
  data?: Value;
  errors?: readonly { message: string }[];
}

/** A server that answers in the moment in which a request arrives. */
export interface TestServer {
  answer(person: string | null, document: string, variables: Fields): Answer;
  /** Makes an empty run sheet. */
  add(): string;
  onWrite: (id: string) => void;
}

/** The least that the contract asks of a server. */
export function modelServer(): TestServer {
  const records = new Map<string, Fields>();
  let writes = 0;
  const isMap = (value: Value) => value && typeof value === 'object' && !Array.isArray(value);
  const merge = (before: Value, input: Fields): Fields => {
    const after = { ...before };
    for (const [name, value] of Object.entries(input)) {
      const isFree = name.startsWith('brake');
      after[name] = isMap(value) && !isFree ? merge(before?.[name], value) : value;
    }
    return after;
  };
  const server: TestServer = {
    onWrite() {},
    add() {
      const id = `r${records.size}`;
      records.set(id, { _id: id, updatedAt: '' });
      return id;
    },
    answer(person, document, { id, record }) {
      if (!person) return { errors: [{ message: 'You must be logged in' }] };
      if (document !== UpdateRunsheetDocument) return { data: { runSheet: records.get(id) } };
      if (typeof record.weather?.TAir === 'string') return { errors: [{ message: 'No number' }] };
      const updatedAt = new Date(++writes).toISOString();
      records.set(id, { ...merge(records.get(id), record), updatedAt });
      server.onWrite(id);
      return { data: { updateRunSheet: { recordId: id } } };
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

export const FIELDS: Field[] = [
  ['info'],
  ['weather.TAir'],
  ['weather.TTrack'],
  ['tyreFL.hTyreTread[0]'],
  ['tyreFL.hTyreTread[1]'],
  ['tyreFL.hTyreTread[2]'],
  ['consumptions[trackLayoutID=a].fuelRequired.PUSH'],
  ['consumptions[trackLayoutID=a].fuelRequired.OUT'],
  ['consumptions[trackLayoutID=b].fuelRequired.PUSH'],
  ['brakePostRunMeasurementsFL.TDisk', 'brakePostRunMeasurementsFL'],
  ['brakePostRunMeasurementsFL.hDisc', 'brakePostRunMeasurementsFL'],
].map(([name, group]) => {
  const path = pathOf(name, group);
  return { name, path, isEntry: isEntry(path) };
});

/** One value that somebody has typed, and what became of it. Each value is typed only once. */
export interface Typed extends Owner {
  value: number;
  field: Field;
  id: string;
  machine: Machine;
  window: Window;
  at: number;
  acceptedAt?: number;
  isRefused?: boolean;
}

/** A value that a record of a server has held. */
export interface Effect {
  value: number | null;
  at: number;
  /** Who sent it, and when. */
  person?: string;
  sentAt?: number;
  /** The moment of the server that this window had looked at last. */
  lookedAt?: number;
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

  constructor(seed: number, servers: TestServer[]) {
    this.random = seeded(seed);
    this.servers = Object.fromEntries(servers.map((server, i) => [`server${i}`, server]));
    this.ids = servers.map((server) => server.add());
    for (const [name, server] of Object.entries(this.servers)) {
      server.onWrite = (id) => this.#written(name, id);
      this.#effects.set(name, new Map(FIELDS.map((field) => [field, [{ value: null, at: 0 }]])));
    }
  }

  below = (limit: number) => Math.floor(this.random() * limit);
  pick = <T>(from: readonly T[]): T => from[this.below(from.length)];
  get windows() {
    return this.machines.flatMap(({ windows }) => [...windows]);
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

  recordOf(server: string): Fields {
    const id = this.idOf(server);
    return this.servers[server].answer('anyone', GetRunSheetByIdDocument, { id }).data.runSheet;
  }

  idOf = (server: string) => this.ids[Object.keys(this.servers).indexOf(server)];

  effectsOf = (server: string, field: Field) => this.#effects.get(server)?.get(field) as Effect[];

  #written(server: string, id: string) {
    if (id !== this.idOf(server)) return;
    const record = this.recordOf(server);
    const { meant, ...request } = this.request;
    for (const field of FIELDS) {
      const effects = this.effectsOf(server, field);
      const value = toNumber(valueAt(record, field.path));
      if (value !== effects.at(-1)?.value)
        effects.push({ ...request, isMeant: meant.includes(Number(value)), value, at: Date.now() });
    }
    const { session, ...pushed } = record;
    for (const window of this.windows) window.push(server, pushed);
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
  #isGone = false;
  /** The connection over which the server pushes. What one has sent arrives in order, or is lost with it. */
  #socket = { isOpen: false, lastArrival: 0 };
  #stopWatching = () => {};
  #lookedAt = 0;

  constructor(machine: Machine) {
    this.machine = machine;
    this.queue = new EditQueue({
      kinds,
      client: this.client,
      owner: () => machine.owner,
      isRefusal: (error) => error instanceof Refusal && !error.message.startsWith('You must be logged in'),
      request: (document, variables) => this.#request(document, variables, true),
      store: {
        save: (edits) => {
          if (!this.#isGone) machine.stored.set(this, JSON.stringify(edits));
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
    this.#stopWatching();
    const id = world.idOf(owner.server);
    const queryFn = () => this.#request(GetRunSheetByIdDocument, { id });
    const observer = new QueryObserver(this.client, {
      queryKey: ['GetRunSheetByID', { id }],
      queryFn,
      retry: true,
      retryDelay: 1000,
    });
    this.#stopWatching = observer.subscribe(() => {});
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
    socket.lastArrival = Math.max(socket.lastArrival, Date.now() + this.#delay(6000));
    setTimeout(() => {
      if (this.#socket === socket && !this.#isGone) this.queue.receive(KIND, record);
    }, socket.lastArrival - Date.now());
  }

  type(field: Field, value = this.machine.world.typed.length + 1) {
    const { owner, world } = this.machine;
    if (!owner) return;
    const id = world.idOf(owner.server);
    const { machine } = this;
    const typed: Typed = { ...owner, value, field, id, machine, window: this, at: Date.now() };
    world.typed.push(typed);
    const isBad = field.name === 'weather.TAir' && world.random() < 0.1;
    const input = isBad || field.name === 'info' ? `${value}` : value;
    const mutation = this.client.getMutationCache().build(this.client, { mutationKey: [KIND] });
    mutation.execute({ id, record: recordOf(field.path, input) } as never).then(
      () => {
        typed.acceptedAt = Date.now();
      },
      () => {
        typed.isRefused = true;
      },
    );
  }

  /** The run sheet as the person sees it. */
  record(): Fields | undefined {
    const id = this.machine.world.idOf(this.machine.owner?.server as string);
    return this.client.getQueryData<Fields>(['GetRunSheetByID', { id }])?.runSheet;
  }

  /** Closed or killed: nothing more happens in it, but its requests may still reach the server. */
  crash() {
    this.#isGone = true;
    this.#stopWatching();
    this.disconnect();
    this.machine.windows.delete(this);
  }

  /** Mostly short, at times long. Two things never arrive in the same turn, as in a browser. */
  #delay(longest = 2500): number {
    const { random, arrivals } = this.machine.world;
    let delay = Math.ceil(random() < 0.8 ? random() * 100 : random() * longest);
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
      const there = this.#delay();
      const open = this.queue.edits.filter((edit) => !['saved', 'refused'].includes(this.queue.stateOf(edit)));
      const meant = open.map(({ value }) => Number(value));
      const request = { person: person ?? undefined, sentAt: Date.now(), lookedAt: this.#lookedAt, meant };
      const { restarts } = world;
      const isCut = world.random() < world.trouble;
      const fail = () => this.#isGone || reject(new TypeError('Failed to fetch'));
      const answer = (answer: Answer, at: number) => {
        if (this.#isGone || isCut) return;
        if (world.restarts !== restarts) return fail();
        if (isQueue && document === GetRunSheetByIdDocument) this.#lookedAt = Math.max(this.#lookedAt, at);
        if (!answer.errors) return resolve(answer.data);
        const [{ message }] = answer.errors;
        if (isExpired && machine.isExpired) machine.signOut();
        reject(new Refusal(message));
      };
      const isLost = isCut && world.random() < 0.5;
      if (!isLost) {
        setTimeout(() => {
          if (world.isDown || world.restarts !== restarts) return fail();
          const at = Date.now();
          world.request = request;
          // A server that can't reach its own database answers without a word about it.
          const isIdle = isQueue && world.random() < 0.01;
          const given = isIdle ? { data: null } : server.answer(person, document, variables);
          setTimeout(() => answer(given, at), this.#delay());
        }, there);
      }
      if (isCut) setTimeout(fail, this.#delay(there + 2500));
    });
  }
}
