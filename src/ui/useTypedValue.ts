import { type FocusEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react';
import { type FieldKind, fieldText, outOfRange, refusalOf, typedValue } from '../domain/field-text.ts';
import { useClock } from './domain/useClock.ts';

/** A number, an instant as UTC text, or nothing. */
export type TypedValue = number | string | null;

type TypedValueKind = FieldKind & {
  /** 1 takes whole numbers only. */
  step?: number | string;
};

/** The properties of an input that holds a value and not its text. */
export type TypedValueProps<Value extends TypedValue> = Omit<TypedValueKind, 'type'> & {
  type?: 'number' | 'percent' | 'time' | 'datetime-local';
  value: Value | undefined;
  onChange: (value: Value) => void;
};

type Leaving = {
  onBlur?: (event: FocusEvent<HTMLInputElement>) => void;
  onKeyDown?: (event: KeyboardEvent<HTMLInputElement>) => unknown;
};

type Typing = {
  text: string;
  /** What the owner holds for this text. */
  value: TypedValue;
  /** What it held before. */
  before: TypedValue;
  hasLeft?: boolean;
};

function read(text: string, kind: TypedValueKind, before: TypedValue): { value: TypedValue; refusal?: string } {
  const value = typedValue(text, kind, before) as TypedValue;
  if (Number.isNaN(value)) return { value: null, refusal: refusalOf(kind) };
  if (typeof value !== 'number') return { value };
  if (Number(kind.step) === 1 && !kind.typedUnit && !Number.isInteger(value))
    return { value, refusal: 'Not a whole number' };
  return { value, refusal: outOfRange(value, kind) };
}

/** Nothing can be said yet against a sign or a decimal mark. */
const isBeginning = (text: string) => /^[\s+\-\u2212.,:]*$/.test(text);

/**
 * The text of a number, a time or an instant while a person types it. The owner holds the value, never the text: nothing
 * while it can't be read, when the field says so and its form isn't sent.
 */
export function useTypedValue(
  given: TypedValue | undefined,
  change: (value: TypedValue) => void,
  kind: TypedValueKind,
  { onBlur, onKeyDown }: Leaving,
) {
  const held = given === '' || given === undefined ? null : given;
  const isDate = kind.type === 'datetime-local';
  const control = useRef<HTMLInputElement>(null);
  // On a laptop that has woken in another zone, what one types into the old text would be read on the new clock.
  useClock();
  // What is typed stands while it says what is held: "12," is not rewritten to "12" before the next digit, and a value
  // that changes meanwhile takes its place.
  const [stored, setTyping] = useState<Typing | null>(null);
  const typing = stored && Object.is(stored.value, held) ? stored : null;
  const refusal = typing ? read(typing.text, kind, typing.before).refusal : undefined;

  // The browser then holds back the form, whoever checks its values.
  useLayoutEffect(() => control.current?.setCustomValidity(refusal ?? ''), [refusal]);

  function type(element: HTMLInputElement) {
    control.current = element;
    const text = element.value;
    const before = typing ? typing.before : held;
    const next = read(text, kind, before);
    let { value } = next;
    // Back at the text of a rounded value, which is that value again.
    if (text === fieldText(before, kind)) value = before;
    // Half a date reads as nothing, but is no wish to empty the value.
    if (isDate && (next.refusal || element.validity.badInput)) value = held;
    setTyping({ text, value, before });
    if (!Object.is(value, held)) change(value);
  }

  function leave() {
    // Half a date that was then erased as a whole: its text was empty before, so nobody heard of it.
    if (isDate && typing?.text === '' && held !== null && !control.current?.validity.badInput) change(null);
    setTyping(refusal && typing ? { ...typing, hasLeft: true } : null);
  }

  const isShown = typing && (typing.hasLeft || !(isDate || isBeginning(typing.text)));
  return {
    text: typing ? typing.text : fieldText(held, kind),
    refusal: isShown ? refusal : undefined,
    type,
    leaving: {
      onBlur(event: FocusEvent<HTMLInputElement>) {
        leave();
        onBlur?.(event);
      },
      onKeyDown(event: KeyboardEvent<HTMLInputElement>) {
        if (event.key === 'Enter') leave();
        return onKeyDown?.(event);
      },
    },
  };
}
