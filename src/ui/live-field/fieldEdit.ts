import type { ServerValue } from '../../domain/values.ts';
import type { FieldState } from '../fieldLook.tsx';

/** Stands between two people's texts. */
export const mergeMarker = '##########';

/** What a field that saves itself knows of its value. */
export type FieldEdit = {
  /** What the control shows. */
  value: string;
  state: FieldState;
  /** Holds something typed that the server hasn't taken yet. */
  isDirty: boolean;
  /** The record that the value belongs to, and the unit it is shown in. */
  valueSourceId?: string | null;
  unit?: string;
  /** The server's value as the owner last passed it in. */
  seenText: string;
  /** What the server holds as far as one can know here; null after a refusal. */
  serverText: string | null;
  /** What the user's text was built on. */
  baseText: string;
  /** The texts sent from here, latest last: one that comes back is no colleague's. */
  sentTexts: string[];
  /** Number of the latest save; the answers to older ones no longer count. */
  save: number;
  isSaving: boolean;
  /** Why the server refused the value. */
  refusal?: string;
};

export const resetField = (text: string, valueSourceId?: string | null, unit?: string): FieldEdit => ({
  value: text,
  state: 'idle',
  isDirty: false,
  valueSourceId,
  unit,
  seenText: text,
  serverText: text,
  baseText: text,
  sentTexts: [],
  save: 0,
  isSaving: false,
});

export const editingValue = (edit: FieldEdit, text: string): FieldEdit => ({
  ...edit,
  value: text,
  state: 'editing',
  isDirty: true,
  baseText: edit.isDirty || edit.state === 'inprogress' ? edit.baseText : edit.value,
  refusal: undefined,
});

const partsOf = (text: string) => text.split(/\n?#{10}\n?/);

/**
 * The incoming text, followed by what the user wrote. What others wrote and have replaced since is not repeated.
 * `joint` is the marker with or without line breaks.
 */
function mergeTexts(base: string, incoming: string, own: string, joint: string): string {
  const known = new Set([...partsOf(base), ...partsOf(incoming)].map((part) => part.trim()));
  const added = partsOf(own).filter((part) => part.trim() && !known.has(part.trim()));
  return added.length ? [incoming, ...added].join(joint) : incoming;
}

/**
 * A new server value. It replaces the shown text, but never what someone is writing; with `joint` the two are merged.
 * `isOwn` tells that the same person has set it, by a button or in another window: it is newer than what is under way.
 */
export function incomingChange(edit: FieldEdit, text: string, joint?: string, isOwn = false): FieldEdit {
  const known = { ...edit, seenText: text, serverText: text };
  // What was refused has been taken after all.
  if (edit.state === 'error' && !edit.isDirty && text === edit.sentTexts.at(-1)) return showServerValue(known);
  if (!edit.isDirty && edit.state !== 'inprogress') return { ...known, value: text };
  if (isOwn && !edit.isDirty && !edit.sentTexts.includes(text)) return showServerValue(known);
  if (!joint || edit.sentTexts.includes(text) || edit.value.trim() === text.trim()) return known;
  const value = mergeTexts(edit.baseText, text, edit.value, joint);
  return { ...known, value: value.trim() === edit.value.trim() ? edit.value : value, baseText: text, isDirty: true };
}

/**
 * What leaving the field has to do: send its text, wait for the answer to it, or show the server's value again. Whoever
 * types `again` what was refused or only proposed means it.
 */
export function leavingField({ value, state, isDirty, serverText, sentTexts, isSaving }: FieldEdit, again = false) {
  const isTypedAnew = again && state === 'editing';
  if (isSaving && value === sentTexts.at(-1) && !isTypedAnew) return 'wait';
  return isDirty && (state === 'error' || isTypedAnew || value !== serverText) ? 'send' : 'show';
}

/** A value that its person has typed, here or elsewhere, and the server doesn't have yet. */
export interface WaitingValue {
  readonly value: ServerValue;
  readonly isSaved?: boolean;
  /** Why the server has not taken it. */
  readonly refusal?: string;
}

type Look = Pick<FieldEdit, 'state' | 'refusal'>;

/** How the value looks wherever it shows, also after a reload. */
export function waitingLook(waiting?: WaitingValue): Look {
  if (!waiting || waiting.isSaved) return { state: 'idle' };
  return waiting.refusal ? { state: 'error', refusal: waiting.refusal } : { state: 'inprogress' };
}

/** The same for a field in which somebody may be typing. What is stored may have a mistake. */
export function lookOf({ state, refusal }: FieldEdit, waiting?: WaitingValue, mistake?: string): Look {
  const look = waitingLook(waiting);
  if (mistake && look.state === 'idle' && state === 'idle') return { state: 'error', refusal: mistake };
  return look.state === 'idle' || (state !== 'idle' && state !== 'inprogress') ? { state, refusal } : look;
}

export const showServerValue = (edit: FieldEdit): FieldEdit => ({
  ...edit,
  value: edit.serverText ?? edit.seenText,
  state: 'idle',
  isDirty: false,
  refusal: undefined,
});

export const startSave = (edit: FieldEdit, text: string, save: number): FieldEdit => ({
  ...edit,
  value: text,
  state: 'inprogress',
  isDirty: true,
  serverText: text,
  sentTexts: [...edit.sentTexts.slice(-9), text],
  save,
  isSaving: true,
  refusal: undefined,
});

/** The saving function has finished: what it was given is its business now. */
export const updateDirty = (edit: FieldEdit, save: number): FieldEdit =>
  edit.save === save && edit.value === edit.sentTexts.at(-1) ? { ...edit, isDirty: false } : edit;

/** The server has answered. What was typed meanwhile stays, and is still to be sent. */
export function stateChange(edit: FieldEdit, save: number, answer: 'idle' | 'error', refusal?: string): FieldEdit {
  if (edit.save !== save) return edit;
  const answered = { ...edit, isSaving: false };
  const isSentText = edit.value === edit.sentTexts.at(-1);
  if (answer === 'error') {
    const refused = { ...answered, serverText: null };
    return isSentText ? { ...refused, state: 'error', refusal } : refused;
  }
  return isSentText || edit.value === edit.serverText ? showServerValue(answered) : { ...answered, state: 'editing' };
}
