import { type FocusEvent, useLayoutEffect, useMemo, useRef } from 'react';

const firstButton = (element: HTMLElement | null | undefined) =>
  element?.matches('button') ? element : element?.querySelector<HTMLElement>('button');

/**
 * For a list whose entries can be removed, or disabled: when the one with the focus goes, the one in its place gets it. Spread
 * the result on the element around the list. `selector` finds the entries; the focus goes to the first button of one,
 * or, when none is left, of the list.
 */
export function useFocusInList<List extends HTMLElement>(selector: string) {
  const list = useRef<List>(null);
  /** The entry with the focus, or -1 */
  const place = useRef(-1);
  const before = useRef(-1);
  const entries = () => [...(list.current?.querySelectorAll<HTMLElement>(selector) ?? [])];
  useLayoutEffect(() => {
    const holder = document.activeElement;
    if (place.current < 0 || (holder !== document.body && !holder?.matches(':disabled'))) return;
    const left = entries();
    const heir = firstButton(left[Math.min(place.current, left.length - 1)] ?? list.current);
    (heir ?? list.current?.querySelector('input'))?.focus();
  });
  // React tells of no blur while it removes what has the focus.
  return useMemo(
    () => ({
      ref: list,
      onFocus({ target }: FocusEvent) {
        const isInList = list.current?.contains(target);
        // A dialog that an entry has opened belongs to it.
        place.current = isInList ? entries().findIndex((entry) => entry.contains(target)) : before.current;
      },
      onBlur() {
        if (place.current >= 0) before.current = place.current;
        place.current = -1;
      },
    }),
    [],
  );
}
