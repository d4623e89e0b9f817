import { browserStore, KEPT_LAPS } from '../../api/edits/edit-store.ts';
import { notes } from '../../api/edits/notes.ts';
import { isSame, type Value } from '../../api/edits/record-path.ts';
import { getHttpUrl } from '../../api/endpoints.ts';
import type { LapInput } from '../../api/generated/types.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import type { Lap } from '../../runs/data/run-sheet.ts';

/** A new lap that may not have reached the server. */
export interface KeptLap {
  server: string;
  person: string | null;
  runSheetID: string;
  /** When this was last looked after, in milliseconds since 1970. */
  typedAt: number;
  /** What it is added with, and the laps that were there before. */
  sent: LapInput;
  known: readonly string[];
  /** Its number in the run, as the person has seen it. */
  number?: number;
  /** In which run, in words: it may be deleted before the lap arrives. */
  place?: string;
  /** What was typed into it since. */
  later?: LapInput;
  /** What somebody is still writing in it. It counts only when the window is gone. */
  draft?: LapInput;
}

const withDraft = ({ draft, ...lap }: KeptLap): KeptLap =>
  draft ? { ...lap, later: { ...lap.later, ...draft } } : lap;

/** Of what was typed into a lap after it was sent, what nobody else has changed in it. */
export function unchangedValues({ sent, later = {} }: KeptLap, lap: Lap): LapInput {
  const [before, now] = [sent, lap] as Record<string, Value>[];
  return Object.fromEntries(
    Object.entries(later).filter(([name]) => name === 'data' || isSame(now[name], before[name])),
  );
}

const isKept = (lap: KeptLap | null) =>
  typeof lap?.runSheetID === 'string' && Array.isArray(lap.known) && Object(lap.sent) === lap.sent;

/** Keeps them on this machine until the server has them, though the window may close before. */
export class KeptLaps {
  #laps: KeptLap[] = [];
  /** Left by windows that are gone, until the person who typed them is signed in. */
  #found: KeptLap[] = [];
  readonly #store: ReturnType<typeof browserStore<KeptLap>>;

  constructor(store = browserStore(KEPT_LAPS, isKept)) {
    this.#store = store;
  }

  start(lap: Pick<KeptLap, 'runSheetID' | 'sent' | 'known' | 'number'>): KeptLap {
    return {
      server: getHttpUrl(),
      person: getUserID() ?? null,
      typedAt: Date.now(),
      place: notes.ofRun?.(lap.runSheetID),
      ...lap,
    };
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

  /** What closed windows have left of the signed-in person's. It stays kept until it is dropped. */
  async takeOver(): Promise<KeptLap[]> {
    await this.#store.takeOver((left) => {
      this.#found.push(...left);
      this.#save();
    });
    const [server, person] = [getHttpUrl(), getUserID() ?? null];
    const isOwn = (lap: KeptLap) => lap.server === server && lap.person === person;
    const own = this.#found.filter(isOwn).map(withDraft);
    this.#found = this.#found.filter((lap) => !isOwn(lap));
    this.#laps.push(...own);
    return own;
  }

  #save() {
    this.#store.save([...this.#laps, ...this.#found]);
  }
}
