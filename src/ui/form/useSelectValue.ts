import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { PlainCustomSelectProps } from './PlainCustomSelect.tsx';
import type { OptionIndex } from './selectOptions.ts';

/** The value as a list, for both kinds of select. */
export function useSelectValue<V>(props: PlainCustomSelectProps<V>) {
  const [own, setOwn] = useState<V | null | readonly V[] | undefined>(props.defaultValue);
  const value = 'value' in props ? props.value : own;
  const isMultiple = props.select === 'multiple';
  const values = useMemo(
    () => (isMultiple ? ((value ?? []) as readonly V[]) : value === undefined ? [] : [value as V]),
    [value, isMultiple],
  );
  const change = (next: V[]) => {
    if (props.select === 'multiple') {
      setOwn(next);
      props.onChange?.(next);
    } else {
      setOwn(next[0] ?? null);
      props.onChange?.(next[0] ?? null);
    }
  };
  return [values, change] as const;
}

const removesUnknown = <V>({ valuesNotInOptions = 'remove' }: PlainCustomSelectProps<V>) =>
  valuesNotInOptions === 'remove';

/** What a person does. */
export function chooseValues<V>(
  props: PlainCustomSelectProps<V>,
  index: OptionIndex<V>,
  change: (next: V[]) => void,
  next: V[],
) {
  // A value that doesn't show is none that the person has left in the list.
  const chosen = props.select === 'multiple' && removesUnknown(props) ? next.filter((value) => index.has(value)) : next;
  change(chosen);
  if (props.select === 'multiple') props.onChoose?.(chosen);
  else props.onChoose?.(chosen[0] ?? null);
}

/** Drops values that are no longer offered and makes the choice that a screen asked to be made by itself. */
export function useOfferedValues<V>(
  props: PlainCustomSelectProps<V>,
  index: OptionIndex<V>,
  [values, change]: ReturnType<typeof useSelectValue<V>>,
  isBlocked: boolean,
) {
  const settle = useEffectEvent(() => {
    // An empty list is one that is still loading: stored choices must outlive it.
    if (isBlocked || !props.options.length) return;
    const isSingle = props.select === 'single';
    if (removesUnknown(props) && (!isSingle || props.nullable)) {
      const offered = values.filter((value) => index.has(value) || (isSingle && value === null));
      if (offered.length < values.length) return change(offered);
    }
    const isAutomatic = props.autoSelectFirstOption || (props.autoSelectIfSingleOption && props.options.length === 1);
    const first = props.options[0].value;
    if (isAutomatic && (isSingle ? !values[0] && values[0] !== first : !values.length)) change([first]);
  });
  useEffect(() => settle(), [index, values, isBlocked]);
}
