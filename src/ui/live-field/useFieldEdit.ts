import { pick, pickBy } from 'es-toolkit';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  type FieldKind,
  fieldText,
  isRecordID,
  outOfRange,
  refusalOf,
  typedValue,
  type WrittenKind,
  writtenText,
} from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import {
  editingValue,
  type FieldEdit,
  incomingChange,
  leavingField,
  lookOf,
  mergeMarker,
  resetField,
  showServerValue,
  startSave,
  stateChange,
  updateDirty,
  type WaitingValue,
} from './fieldEdit.ts';
import { useLeaving } from './useLeaving.ts';

export type SaveCallbacks = {
  onSuccess: () => void;
  onError: (error?: unknown) => void;
  /** How the value reads, for whoever keeps it beyond this field. */
  typing: FieldTyping;
};

interface FieldTyping {
  /** With its unit; of a select the chosen option. */
  text: string;
  label?: string;
  format: WrittenKind;
}
export type SaveValue = (value: Exclude<ServerValue, undefined>, callbacks: SaveCallbacks) => unknown;

export type FieldValueProps = FieldKind & {
  /** The value as the server holds it now. */
  currentServerValue?: ServerValue;
  /** What was typed here and waits for the server, or was refused, where somebody keeps it beyond this field. */
  waiting?: WaitingValue;
  /** Saves one value. The field waits for one of the two callbacks, which may come later than the function's end. */
  updateValueOnServer: SaveValue;
  /** Id of the record that owns the value; without it nothing is saved. */
  valueSourceId?: string | null;
  /** Saved in place of an empty entry. */
  fallbackValue?: ServerValue;
  /** What is wrong with the value, though it is stored. */
  mistake?: string;
  /** The value is only proposed: whoever types the same means it. */
  isProposed?: boolean;
  /** Keeps a colleague's text beside the user's own when both write. */
  allowMultiUserEdit?: boolean;
  rows?: number;
  /** Keeps a text while it is being written. Without a value it forgets it. */
  keepDraft?: (value?: ServerValue, typing?: FieldTyping) => void;
  /** The owner takes the text at the end of the edit by itself. */
  leavesSavingToOwner?: boolean;
  label?: string;
  'aria-label'?: string;
  /** Of a select, at this moment: how its options read, by their values. */
  optionsNow?: () => Readonly<Record<string, string>>;
};

/** What makes the field write its value in this way, and nothing of how it looks. */
export const formatOf = (props: FieldKind): FieldKind =>
  pick(props, [
    ...(['type', 'typedUnit', 'limitDecimals', 'maxDecimals', 'fixedDecimals', 'leastDecimals'] as const),
    ...(['tyrePressureShorthand', 'timeZone'] as const),
  ]);

function typingOf(value: ServerValue, props: FieldValueProps): FieldTyping {
  const options = props.optionsNow?.() ?? {};
  const format = formatOf(props);
  // The record beside an id has its name, and there may be hundreds of them.
  const written = { ...format, options: pickBy(options, (text, name) => text !== name && !isRecordID(`${name}`)) };
  return {
    text: writtenText(value, { ...format, options }),
    label: props.label ?? props['aria-label'],
    format: props.optionsNow ? written : format,
  };
}

const countsAgain = ({ isProposed, waiting }: FieldValueProps) => isProposed || !!waiting?.refusal;

function parsedValue(input: string, props: FieldValueProps) {
  const value = typedValue(input, props, props.currentServerValue);
  return value === null && props.fallbackValue ? props.fallbackValue : value;
}

/** Why the field keeps its text to itself, if it does. */
export const typingMistake = (value: ServerValue, kind: FieldKind): string | undefined =>
  Number.isNaN(value) ? refusalOf(kind) : outOfRange(value, kind);

/**
 * The text of a value that saves itself, and what becomes of it: the user's edit, the changes that arrive meanwhile and
 * the answers of the server.
 */
export function useFieldEdit(props: FieldValueProps, isBlocked = false) {
  const { valueSourceId, typedUnit, allowMultiUserEdit, rows } = props;
  const unit = typedUnit?.unit ?? undefined;
  // What was refused stays in sight, whichever comes first: the refusal, or what the server holds instead.
  const { waiting } = props;
  const shown = fieldText(waiting?.refusal ? waiting.value : props.currentServerValue, props);
  const [stored, store] = useState(() => resetField(shown, valueSourceId, unit));

  let edit = stored;
  if (stored.valueSourceId !== valueSourceId || stored.unit !== unit) edit = resetField(shown, valueSourceId, unit);
  else if (stored.seenText !== shown) {
    const joint = rows ? `\n${mergeMarker}\n` : mergeMarker;
    edit = incomingChange(stored, shown, allowMultiUserEdit ? joint : undefined, !!waiting && !waiting.refusal);
  }
  if (edit !== stored) store(edit);

  // What callbacks and events find, which may come between two drawings.
  const latest = useRef({ props, edit });
  const saves = useRef(0);
  const change = (next: FieldEdit) => {
    latest.current.edit = next;
    store(next);
  };

  useLayoutEffect(() => {
    latest.current = { props, edit };
  });

  function send(text: string) {
    const { props, edit } = latest.current;
    if (!props.valueSourceId) return change({ ...edit, value: text });
    const value = parsedValue(text, props);
    const refusal = typingMistake(value, props);
    if (refusal) return change({ ...edit, state: 'error', refusal });
    const save = ++saves.current;
    change(startSave(edit, fieldText(value, props), save));
    const callbacks = {
      onSuccess() {
        change(stateChange(latest.current.edit, save, 'idle'));
        // A colleague's text was merged in after the user had left.
        if (latest.current.edit.state === 'editing' && !leaving.hasFocus()) commit();
      },
      onError(error?: unknown) {
        const reason = error instanceof Error ? error.message : undefined;
        const next = stateChange(latest.current.edit, save, 'error', reason);
        // A check box has no frame that turns red: a refused tick would look stored.
        const isTick = props.type === 'checkbox' && next.state === 'error';
        change(isTick ? { ...showServerValue(next), state: 'error' } : next);
      },
    };
    call(props, value, callbacks).then(
      () => change(updateDirty(latest.current.edit, save)),
      // It stays dirty and is sent again when the field is next left.
      (error) => {
        if (latest.current.edit.isSaving) callbacks.onError(error);
      },
    );
  }

  function commit() {
    const { props, edit } = latest.current;
    if (!props.valueSourceId) return;
    const next = leavingField(edit, countsAgain(props));
    if (next === 'send') send(edit.value);
    else change(next === 'wait' ? { ...edit, state: 'inprogress' } : showServerValue(edit));
  }

  const savesItself = !props.leavesSavingToOwner;
  const leaving = useLeaving({
    place: `${valueSourceId} ${unit}`,
    isEditing: edit.state === 'editing' && savesItself,
    commit: () => savesItself && commit(),
    release() {
      const { edit, props } = latest.current;
      if (edit.state !== 'editing' || leavingField(edit, countsAgain(props)) !== 'send') return;
      if (!props.valueSourceId) return;
      const value = parsedValue(edit.value, props);
      if (typingMistake(value, props) || props.leavesSavingToOwner) return;
      call(props, value, { onSuccess() {}, onError() {} }).catch(() => {});
    },
    draft: {
      keep() {
        const { props, edit } = latest.current;
        const value = parsedValue(edit.value, props);
        props.keepDraft?.(value, typingOf(value, props));
      },
      forget: () => latest.current.props.keepDraft?.(),
    },
  });

  // A control that is blocked while someone types loses the focus without a word.
  const leaveBlocked = useEffectEvent(() => edit.state === 'editing' && savesItself && commit());
  useEffect(() => {
    if (isBlocked) leaveBlocked();
  }, [isBlocked]);

  function type(text: string) {
    change(editingValue(latest.current.edit, text));
    leaving.afterTyping();
  }
  /** Half a date reads as nothing, but is no wish to empty the value. */
  const typeIncomplete = () => change({ ...latest.current.edit, value: '', isDirty: false });
  const { focus, leave } = leaving;
  return { ...edit, ...lookOf(edit, waiting, props.mistake), type, typeIncomplete, focus, leave, commit, send };
}

async function call(props: FieldValueProps, value: ServerValue, callbacks: Omit<SaveCallbacks, 'typing'>) {
  const typing = typingOf(value, props);
  await props.updateValueOnServer(value as Exclude<ServerValue, undefined>, { ...callbacks, typing });
}
