import { omit } from 'es-toolkit';
import type { SeenDamper } from './damper-clicks.ts';
import {
  type Fields,
  isItem,
  isSame,
  isSameAt,
  isWithin,
  type Path,
  recordOf,
  toInput,
  type Value,
  valuesOf,
} from './record-path.ts';

export interface Owner {
  server: string;
  person: string;
}

/** A record by the mutation key of its edits and its id. */
export interface RecordName {
  readonly kind: string;
  readonly id: string;
}

/** A value that a person has typed, until the server's record is known to hold it. */
export interface Edit extends Owner, RecordName {
  readonly path: Path;
  readonly value: Value;
  /** The query that showed the record in which it was typed, if that isn't the first of its kind. */
  readonly view?: string;
  /** How the person has written it, with its unit. Of a choice the name of what was chosen. */
  readonly text?: string;
  /** What the person has read beside it. */
  readonly label?: string;
  /** In which record it was typed, in words: "Car 7, FP2, Run 3". */
  readonly place?: string;
  /** What stood there, in words. */
  readonly instead?: string;
  /** How its field writes values: so one can also read what stands there instead. Only the fields know this form. */
  readonly format?: object;
  /** The server shall carry it on to the records that follow this one. */
  isForwarded?: boolean;
  /** Why the server has just not taken it. It is asked some more times. */
  doubt?: string;
  /** Why it was not taken. It waits for the person, who tries again, types anew or gives it up. */
  refusal?: string;
  /**
   * Values that say something only together, such as a tyre set and its tyres, have this in common. They are stored,
   * refused and tried again as one.
   */
  choice?: string;
  /** It has given way to a value of this person that came late: a colleague's, which they had not seen, or a later own one. */
  isReplaced?: boolean;
  /** A text that somebody is still writing. It is saved only when its window is gone. */
  isDraft?: boolean;
}

/** Values at their places, in the order in which they are laid into a record. */
export type Placed = readonly (readonly [Path, Value])[];

export interface QueuedEdit extends Edit {
  /** Places that were typed into since, or together with this. What follows from this leaves them alone. */
  kept: readonly Path[];
  /** What the server may hold where something follows from this, without anybody having typed it since. */
  around: readonly (readonly [Path, readonly Value[]])[];
  /** By the machine's clock, for other windows. */
  typedAt: number;
  /** By this window's own clock, in which it was typed. */
  begunAt?: number;
  /** What the server may hold here without anybody else having meant to change it. */
  known: readonly Value[];
  /** What it has held here from the last look before this was sent until this arrived. */
  former: readonly Value[];
  isSent?: boolean;
  /** Where the server makes a record of this: those that were there before it was asked to. */
  others?: readonly string[];
  /** Where a request may have hit another record than was meant: what is left to tell, should its answer never come. */
  sentOver?: Fields;
  /** The server has made it, and this is its id; the empty text where it doesn't tell. */
  madeID?: string;
  /** What followed from this in the last request with it. */
  followed?: Placed;
  /** The list or map that held it last, or was to hold it. */
  heldIn?: Value;
  /** For clicks: the damper that they were typed for. */
  damper?: SeenDamper;
  /** The server has said that it took this. */
  isSaved?: boolean;
  /** What the server's record has shown since: this value, and then perhaps what became of it. */
  seen?: 'there' | 'replaced' | 'undone' | 'unclear';
  /** How often it had to be sent again since somebody's save had undone it. */
  repairs?: number;
  /** By this window's own clock. Until then a request of the window that left this edit may still take effect. */
  restsUntil?: number;
  /** How often the server has refused it so far, and when it is asked again. */
  refusals?: number;
  retryAt?: number;
  /** Who waits for it to be saved. */
  waiting: readonly { resolve(madeID?: string): void; reject(error: Error): void }[];
}

type Kept =
  | 'server'
  | 'person'
  | 'view'
  | 'kept'
  | 'around'
  | 'text'
  | 'label'
  | 'place'
  | 'instead'
  | 'format'
  | 'isForwarded'
  | 'refusal'
  | 'choice'
  | 'isReplaced'
  | 'isDraft'
  | 'typedAt'
  | 'known'
  | 'damper'
  | 'former'
  | 'heldIn'
  | 'isSent'
  | 'isSaved'
  | 'others'
  | 'sentOver'
  | 'madeID';

/** An edit in the form in which the query cache lists a mutation, and whose it is. */
export interface StoredEdit extends Pick<QueuedEdit, Kept> {
  mutationKey: [string];
  variables: { id: string; record: Fields };
}

export function toStored({ kind, id, path, value, ...edit }: QueuedEdit): StoredEdit {
  const { begunAt, doubt, followed, seen, repairs, restsUntil, refusals, retryAt, waiting, ...kept } = edit;
  return { ...kept, mutationKey: [kind], variables: { id, record: recordOf(path, value) } };
}

/** Kinds that an earlier version of the client knew, and what they are now. */
const formerKinds: Readonly<Record<string, Pick<Edit, 'kind' | 'view'>>> = {
  UpdateFlexCarSetupMutation: { kind: 'UpdateCarSetupMutation', view: 'GetCarSetupForSetupSheetFlex' },
};

export function fromStored({ mutationKey: [kind], variables, ...edit }: StoredEdit, restsUntil: number): QueuedEdit {
  const [[path, value]] = valuesOf(variables.record);
  // Somebody may have replaced a saved value since, so that one must not lie over the record.
  return {
    ...edit,
    ...(formerKinds[kind] ?? { kind }),
    kept: edit.kept ?? [],
    around: edit.around ?? [],
    id: variables.id,
    path,
    value,
    restsUntil,
    seen: edit.isSaved ? 'there' : undefined,
    waiting: [],
  };
}

export const isSameRecord = (a: RecordName, b: RecordName) => a.kind === b.kind && a.id === b.id;
export const isSameOwner = (a: Owner, b: Owner) => a.server === b.server && a.person === b.person;
export const isSameField = (a: Edit, b: Edit) =>
  isSameRecord(a, b) && isSameOwner(a, b) && a.path.join('.') === b.path.join('.');

/** It has still to be sent, or its answer is still to come. */
export const isOpen = ({ isSaved, refusal }: QueuedEdit) => !isSaved && !refusal;

export const isTogether = (a: Edit, b: Edit) =>
  a === b || (!!a.choice && a.choice === b.choice && isSameRecord(a, b) && isSameOwner(a, b));

/** Does this, or what follows from it, take the place of what stands there? */
export const isCovered = (path: Path, by: Placed) => by.some(([place]) => isWithin(path, place));

export const isKnown = ({ known, path }: QueuedEdit, value: Value) =>
  isItem(path) ? isKnownItem(known, value) : known.some((one) => isSameAt(path, one, value));

/** Whoever deletes a record means it as it was: all that people have written in it, wherever it stood. */
function isKnownItem(known: readonly Value[], item: Value): boolean {
  const states = known.filter(Boolean).map(toInput);
  const written = Object.entries(omit(toInput(item) ?? {}, ['NRun']));
  return !states.length || written.every(([name, value]) => states.some((one) => isSame(one[name], value)));
}
