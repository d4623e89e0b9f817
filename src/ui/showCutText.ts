import type { PointerEvent } from 'react';

/** Elements with a tip by this means; others have one of their own. */
const told = new WeakSet<Element>();

/** A select doesn't tell how wide its text is. */
function widthOfChoice(select: HTMLSelectElement) {
  const { font, paddingLeft, paddingRight } = getComputedStyle(select);
  const ruler = document.createElement('canvas').getContext('2d');
  if (!ruler) return 0;
  ruler.font = font;
  const { width } = ruler.measureText(textOf(select));
  return width + Number.parseFloat(paddingLeft) + Number.parseFloat(paddingRight) - 1;
}

function textOf(element: Element) {
  if (element instanceof HTMLSelectElement) return element.selectedOptions[0]?.text ?? '';
  return element instanceof HTMLInputElement ? element.value : (element.textContent ?? '').trim();
}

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
      (part instanceof HTMLSelectElement ? widthOfChoice(part) : part.scrollWidth) > part.clientWidth &&
      getComputedStyle(part).textOverflow === 'ellipsis',
  );
  if (isCut) told.add(place);
  if (isCut || place.title) place.title = isCut ? textOf(place) : '';
}
