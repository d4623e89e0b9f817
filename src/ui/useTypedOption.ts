import { type KeyboardEvent, type KeyboardEventHandler, useRef } from 'react';

/** ms within which a further letter belongs to the same word */
const PAUSE = 1_000;

/**
 * Letters choose an option of a closed list, as in any browser. But a text that is typed whole wins: "P" is P, also where
 * PR comes first. Gives what hears the keys of the select, and hands them on before.
 */
export function useTypedOption(onKeyDown?: KeyboardEventHandler<HTMLSelectElement>) {
  const typed = useRef({ text: '', at: Number.NEGATIVE_INFINITY });
  return (event: KeyboardEvent<HTMLSelectElement>) => {
    onKeyDown?.(event);
    const { key, currentTarget: select } = event;
    if (event.defaultPrevented || key.length !== 1 || event.ctrlKey || event.metaKey || event.altKey) return;
    const now = performance.now();
    const text = (now - typed.current.at < PAUSE ? typed.current.text : '') + key.toLowerCase();
    // It opens the list.
    if (text === ' ') return;
    event.preventDefault();
    typed.current = { text, at: now };

    const options = Array.from(select.options).filter(({ disabled }) => !disabled);
    const textOf = (option: HTMLOptionElement) => option.text.toLowerCase();
    // One letter again and again leads from each of its options to the next.
    const isRepeated = new Set(text).size === 1;
    const chosen = options.indexOf(select.selectedOptions[0]);
    const from = isRepeated ? chosen + 1 : Math.max(chosen, 0);
    const inOrder = [...options.slice(from), ...options.slice(0, from)];
    const found =
      options.find((option) => textOf(option) === text) ??
      inOrder.find((option) => textOf(option).startsWith(isRepeated ? text[0] : text));
    if (!found || found.selected) return;
    select.value = found.value;
    select.dispatchEvent(new Event('change', { bubbles: true }));
  };
}
