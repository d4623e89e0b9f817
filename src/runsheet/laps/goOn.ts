import type { KeyboardEvent } from 'react';
import { flushSync } from 'react-dom';
import { isAtEnd } from '../../ui/besideField.ts';
import { waiting } from '../../ui/useVisibleOnce.ts';

const rowsOf = (cell: Element) => [...(cell.closest('tbody')?.rows ?? [])];

/** The field in the same column of another row, `step` rows on. */
function focusBeside(cell: Element, step: number) {
  const rows = rowsOf(cell);
  const row = rows[rows.indexOf(cell.parentElement as HTMLTableRowElement) + step];
  // A fast hand is there before the row is drawn.
  const draw = row && waiting.get(row);
  if (draw) flushSync(draw);
  const column = cell.getAttribute('data-column');
  const same = [...(row?.cells ?? [])].find((one) => one.getAttribute('data-column') === column);
  same?.querySelector<HTMLElement>('input, select, [tabindex="0"]')?.focus();
}

/** The next thing in the same row that can be used. */
function focusAside(cell: Element, target: Element, step: number) {
  const row = cell.closest('tr');
  const all = [...(row?.querySelectorAll<HTMLElement>('input, select, [tabindex="0"], button:enabled') ?? [])];
  all[all.indexOf(target as HTMLElement) + step]?.focus();
}

const steps: Record<string, number> = { ArrowUp: -1, ArrowDown: 1, ArrowLeft: -1, ArrowRight: 1 };

/**
 * The way through the laps by keyboard. Enter ends an entry and goes on in the next lap, with Shift in the one before.
 * The arrow keys go to the neighbours, and so to the buttons at the end of a row, which Tab passes.
 */
export function goOn(event: KeyboardEvent, isReversed: boolean) {
  const { key, shiftKey, ctrlKey, altKey, metaKey, nativeEvent } = event;
  const target = event.target as Element;
  const cell = target.closest('tbody td');
  if (!cell || nativeEvent.isComposing || ctrlKey || altKey || metaKey) return;
  if (key === 'Enter' && target instanceof HTMLInputElement) {
    // By then the row below a new lap is there. A timer would come after the next keys of a fast hand.
    queueMicrotask(() => focusBeside(cell, shiftKey === isReversed ? 1 : -1));
  }
  const step = steps[key];
  if (!step || shiftKey) return;
  const isUpright = key === 'ArrowUp' || key === 'ArrowDown';
  // There the arrow keys choose.
  if (isUpright && target instanceof HTMLSelectElement) return;
  if (!isUpright && !isAtEnd(target, step)) return;
  event.preventDefault();
  if (isUpright) focusBeside(cell, step);
  else focusAside(cell, target, step);
}
