import type { PointerEvent } from 'react';

/** Values with a tip by this means; others have one of their own. */
const told = new WeakSet<Element>();

let ruler: CanvasRenderingContext2D | null | undefined;

function widthOf(text: string, font: string) {
  ruler ??= document.createElement('canvas').getContext('2d');
  if (!ruler) return 0;
  ruler.font = font;
  return ruler.measureText(text).width;
}

const textIn = (field: HTMLElement) =>
  field instanceof HTMLSelectElement ? field.selectedOptions[0]?.text : (field as HTMLInputElement).value;

/** Tells the whole text of a value that shows only a part of it. For the pointer's way over a sheet of fields. */
export function showCutValue({ target }: PointerEvent) {
  if (!(target instanceof HTMLElement) || (target.title && !told.has(target))) return;
  // What has a tooltip of its own says it there.
  if (target.closest('[data-tooltip-id]')) return;
  const { textOverflow, font, paddingLeft, paddingRight } = getComputedStyle(target);
  if (textOverflow !== 'ellipsis') return;
  // A select doesn't tell how wide its text is.
  const text = textIn(target) ?? target.textContent;
  const room = target.clientWidth - Number.parseFloat(paddingLeft) - Number.parseFloat(paddingRight);
  const isCut = widthOf(text, font) > room + 1;
  if (isCut) told.add(target);
  if (isCut || target.title) target.title = isCut ? text : '';
}
