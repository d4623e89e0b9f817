import type { FocusEvent, KeyboardEvent } from 'react';
import { enterField } from './grid/editing/enterField.ts';

/**
 * For a button or link between fields. Tab goes from field to field and passes it: what a fast hand types next would be
 * lost there, and a blank would press it. The arrow keys lead to it and back, by `goBeside`.
 */
export const besideField = { tabIndex: -1, 'data-beside-field': '' } as const;

const isBeside = (element: Element) => element.hasAttribute('data-beside-field');

const controls = 'input:not([type=hidden], [type=file]), select, textarea, button, a[href]';
const usable = `:is(${controls}, [tabindex="0"], [contenteditable=true]):not(:disabled, [aria-hidden=true])`;

/** Is the caret at that end of the text, so that the key would do nothing there? */
export function isAtEnd(target: Element, step: number) {
  if (target instanceof HTMLElement && target.isContentEditable) return false;
  const isText =
    target instanceof HTMLInputElement ? target.type !== 'checkbox' : target instanceof HTMLTextAreaElement;
  if (!isText) return true;
  const { selectionStart, selectionEnd, value } = target as HTMLInputElement;
  return selectionStart === selectionEnd && selectionStart === (step > 0 ? value.length : 0);
}

/** The arrow keys of every page and every dialog. */
export function goBeside(event: KeyboardEvent) {
  const { key, shiftKey, ctrlKey, altKey, metaKey, nativeEvent } = event;
  const target = event.target as Element;
  const step = { ArrowLeft: -1, ArrowRight: 1 }[key];
  if (!step || event.defaultPrevented || shiftKey || ctrlKey || altKey || metaKey || nativeEvent.isComposing) return;
  // What is being sorted is moved by them.
  if (!isAtEnd(target, step) || target.closest('[data-sorting]')) return;
  // A popup stands elsewhere in the page, and React hands on its keys.
  const area = target.closest('[data-dialog-layer]') ?? document.body;
  const walker = document.createTreeWalker(area, NodeFilter.SHOW_ELEMENT, (node) =>
    (node as Element).matches(usable) ? NodeFilter.FILTER_ACCEPT : NodeFilter.FILTER_SKIP,
  );
  walker.currentNode = target;
  const next = (step > 0 ? walker.nextNode() : walker.previousNode()) as HTMLElement | null;
  if (!next || !(isBeside(next) || isBeside(target))) return;
  event.preventDefault();
  enterField(next);
}

let isGoingOn = false;
document.addEventListener(
  'keydown',
  ({ key, shiftKey }) => {
    isGoingOn = key === 'Tab' && !shiftKey;
    if (isGoingOn) setTimeout(() => (isGoingOn = false));
  },
  true,
);

/**
 * For the tools above a text, when they get the focus. Tab from the field before leads past them into the text, since one
 * comes to write. Shift+Tab from there reaches them.
 */
export function goOnToText(event: FocusEvent, text: HTMLElement | null | undefined) {
  if (!text || !isGoingOn || event.currentTarget.contains(event.relatedTarget)) return;
  // A toolbar would go on to its first button.
  event.stopPropagation();
  text.focus();
  // Where a text begins with a table, the browser sets no caret, and what is typed would be lost.
  const caret = getSelection();
  if (text.isContentEditable && !text.contains(caret?.anchorNode ?? null)) caret?.setPosition(text.lastElementChild, 0);
}
