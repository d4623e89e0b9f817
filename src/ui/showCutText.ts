import type { PointerEvent } from 'react';
import { textOfValue, widthOfValue } from './widthOfValue.ts';

/** Elements with a tip by this means; others have one of their own. */
const told = new WeakSet<Element>();

/** A select doesn't tell how wide its text is. */
function widthOfChoice(select: HTMLSelectElement) {
  const { paddingLeft, paddingRight } = getComputedStyle(select);
  return widthOfValue(select) + Number.parseFloat(paddingLeft) + Number.parseFloat(paddingRight) - 1;
}

const textOf = (element: Element) =>
  element instanceof HTMLSelectElement || element instanceof HTMLInputElement
    ? textOfValue(element)
    : (element.textContent ?? '').trim();

/** Tells the whole text of what shows only a part of it. For the pointer's way over tables, and over sheets of fields. */
export function showCutText({ target }: PointerEvent) {
  if (!(target instanceof Element)) return;
  const cell = target.matches('input, select')
    ? null
    : target.closest<HTMLElement>('.ag-cell, .ag-header-cell, td, th');
  const place = cell ?? target;
  if (!(place instanceof HTMLElement) || (place.title && !told.has(place))) return;
  // What has a tooltip of its own says it there.
  if (!cell && place.closest('[data-tooltip-id]')) return;
  const isCut = [place, ...(cell?.querySelectorAll(':not(select)') ?? [])].some(
    (part) =>
      part.hasAttribute('data-cut-text') ||
      ((part instanceof HTMLSelectElement ? widthOfChoice(part) : part.scrollWidth) > part.clientWidth &&
        getComputedStyle(part).textOverflow === 'ellipsis'),
  );
  if (isCut) told.add(place);
  if (isCut || place.title) place.title = isCut ? textOf(place) : '';
}
