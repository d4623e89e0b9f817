import { browserStore, KEPT_LAPS } from '../../api/edits/edit-store.ts';
import { isSame } from '../../api/edits/record-path.ts';
import { getHttpUrl } from '../../api/endpoints.ts';
import type { LapInput, UpdateByIdLapDataInput, UpdateByIdLapInput } from '../../api/generated/types.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import type { Lap } from '../data/run-sheet.ts';
import { manualDataOf } from './lap-consumption.ts';

/** A value of a lap, or of what people know of it better than the services. */
interface KeptValue {
  part: 'lap' | 'data';
  name: string;
  value: unknown;
  /** What it replaces. */
  before: unknown;
}

export interface Typed {
  part: KeptValue['part'];
  record: object;
}

/** What was typed into one lap and may not have reached the server. */
export interface KeptLap {
  server: string;
  person: string | null;
  runSheetID: string;
  /** When this was last looked after, in milliseconds since 1970. */
  typedAt: number;
  /** Missing until the lap has been added. */
  lapID?: string;
  /** What a new lap is added with, and the laps that were there before. */
  sent?: LapInput;
  known?: string[];
  values: KeptValue[];
}

type Values = Record<string, unknown>;

const valueIn = (lap: Partial<Lap> | undefined, { part, name }: Pick<KeptValue, 'part' | 'name'>): unknown =>
  ((part === 'data' ? lap && manualDataOf(lap) : lap) as Values | null | undefined)?.[name] ?? null;

/** Puts newly typed values to those that a lap waits with. */
export function keepValues(kept: KeptLap, { part, record }: Typed, lap?: Partial<Lap>) {
  for (const [name, value] of Object.entries(record)) {
    const earlier = kept.values.find((one) => one.part === part && one.name === name);
    if (earlier) earlier.value = value;
    else kept.values.push({ part, name, value, before: valueIn(lap, { part, name }) });
  }
}

export const keptRecord = (values: readonly KeptValue[]): UpdateByIdLapInput & UpdateByIdLapDataInput =>
  Object.fromEntries(values.map(({ name, value }) => [name, value]));

/** For the person who has typed them. */
export const textOfKept = (values: readonly KeptValue[]) =>
  values.map(({ value }) => (typeof value === 'object' ? JSON.stringify(value) : value)).join(', ');

/** Which values still have to be saved into a lap, and which somebody else has changed since they were typed? */
export function compareKept({ values }: KeptLap, lap: Partial<Lap>) {
  const missing = values.filter((one) => !isSame(valueIn(lap, one), one.value ?? null));
  const isOpen = (one: KeptValue) => isSame(valueIn(lap, one), one.before);
  return { open: missing.filter(isOpen), overtaken: missing.filter((one) => !isOpen(one)) };
}

const isKept = (lap: KeptLap | null) => typeof lap?.runSheetID === 'string' && Array.isArray(lap.values);

/** Keeps them on this machine until the server has them, though the window may close before. */
export class KeptLaps {
  #laps: KeptLap[] = [];
  /** Left by windows that are gone, until somebody opens their run sheet. */
  #found: KeptLap[] = [];
  readonly #store: ReturnType<typeof browserStore<KeptLap>>;

  constructor(store = browserStore(KEPT_LAPS, isKept)) {
    this.#store = store;
  }

  start(runSheetID: string): KeptLap {
    return { server: getHttpUrl(), person: getUserID() ?? null, runSheetID, typedAt: Date.now(), values: [] };
  }

  /** Call it after each change of a kept lap. */
  keep(lap: KeptLap) {
    if (!this.#laps.includes(lap)) this.#laps.push(lap);
    this.#save();
  }

  /** Tells other windows that this one still looks after its laps. */
  touch() {
    for (const lap of this.#laps) lap.typedAt = Date.now();
    this.#save();
  }

  drop(lap: KeptLap) {
    this.#laps = this.#laps.filter((one) => one !== lap);
    this.#found = this.#found.filter((one) => one !== lap);
    this.#save();
  }

  /** What closed windows have left of a run sheet. It stays kept until it is dropped. */
  async takeOver(runSheetID: string): Promise<KeptLap[]> {
    await this.#store.takeOver((left) => {
      this.#found.push(...left);
      this.#save();
    });
    const { server, person } = this.start(runSheetID);
    const isOwn = (lap: KeptLap) => lap.runSheetID === runSheetID && lap.server === server && lap.person === person;
    const own = this.#found.filter(isOwn);
    this.#found = this.#found.filter((lap) => !isOwn(lap));
    this.#laps.push(...own);
    return own;
  }

  #save() {
    this.#store.save([...this.#laps, ...this.#found]);
  }
}
