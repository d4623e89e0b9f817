import type { KeyboardEvent } from 'react';
import { isAtEnd } from '../../ui/besideField.ts';
import { enterField } from '../../ui/grid/editing/enterField.ts';

const FIELDS = 'input:enabled, select:enabled';

const allIn = (area: Element | null, what: string) => [...(area?.querySelectorAll<HTMLElement>(what) ?? [])];

/**
 * The way through the tyres by keyboard. Enter ends an entry and goes on like the tab key, with Shift back. The arrow keys
 * go to the neighbours within a row, and so to its buttons, which Tab passes.
 */
export function goOnInTyres(event: KeyboardEvent) {
  const { key, shiftKey, ctrlKey, altKey, metaKey, nativeEvent } = event;
  const target = event.target as HTMLElement;
  const row = target.closest('fieldset');
  // React also hands on the keys of a dialog that a row has opened.
  if (!row || !event.currentTarget.contains(row) || nativeEvent.isComposing || ctrlKey || altKey || metaKey) return;
  if (key === 'Enter' && target instanceof HTMLInputElement) {
    const all = allIn(event.currentTarget, FIELDS);
    return enterField(all[all.indexOf(target) + (shiftKey ? -1 : 1)]);
  }
  if (shiftKey) return;
  const move = (step: number, among: HTMLElement[]) => {
    const next = among[among.indexOf(target) + step];
    if (!next) return;
    event.preventDefault();
    enterField(next);
  };
  const aside = { ArrowLeft: -1, ArrowRight: 1 }[key];
  if (aside && isAtEnd(target, aside)) return move(aside, allIn(row, `${FIELDS}, button:enabled`));
  // In a list box these keys choose.
  const upright = { ArrowUp: -1, ArrowDown: 1 }[key];
  const inputs = allIn(row, 'input:enabled');
  if (upright && inputs.includes(target)) move((upright * inputs.length) / 2, inputs);
}
