// People double-click where one click would do. What the first click has added, removed or opened must stay alone.

/** ms and px between the presses of a double click. */
export const DOUBLE_CLICK = 500;
const SLIP = 8;
/** px. Up to here the browser counts the clicks; a hand slips further, and makes two single ones of them. */
const COUNTED = 2;

let last: PointerEvent | undefined;
let hasSlipped = false;
document.addEventListener(
  'pointerdown',
  (event) => {
    const slip = last ? Math.max(Math.abs(event.clientX - last.clientX), Math.abs(event.clientY - last.clientY)) : 0;
    hasSlipped = !!last && event.timeStamp - last.timeStamp < DOUBLE_CLICK && slip > COUNTED && slip <= SLIP;
    last = event;
  },
  true,
);

/** What one presses to act: a menu's entry and a box can open a dialog, too. */
const PRESSED = 'button, [type=checkbox], [role=menuitem]';
let isOnButton = false;
document.addEventListener(
  'mousedown',
  (event) => {
    if (event.detail === 1) isOnButton = !!(event.target as Element).closest(PRESSED);
    // It would mark the text that has come under the pointer, and the next press would drag that in place of clicking.
    else if (isOnButton) event.preventDefault();
  },
  true,
);

/** Where the first press was: on what, in which dialog, and on which page. */
let first: { on: Element; dialog: Element | null; page: string } | undefined;
const page = () => location.hash.split('?')[0];
document.addEventListener(
  'mousedown',
  ({ detail, target }) => {
    if (detail > 1 || hasSlipped) return;
    const on = target as Element;
    first = {
      on: on.closest(`${PRESSED}, a`) ?? on,
      dialog: on.closest('[role=dialog], [role=alertdialog]'),
      page: page(),
    };
  },
  true,
);
document.addEventListener(
  'click',
  (event) => {
    const target = event.target as Element;
    if (!first || !isSecondClick(event) || first.on.contains(target)) return;
    // The first click has closed the dialog or left the page, and what has come under the pointer was never meant.
    if (first.dialog?.contains(target) ?? first.page === page()) return;
    event.preventDefault();
    event.stopPropagation();
  },
  true,
);

/** Is this the second click of a double click? Something else may have come under the pointer meanwhile. */
export const isSecondClick = ({ detail }: { detail: number }) => detail > 1 || (detail === 1 && hasSlipped);

/** A click handler that does nothing on the second click of a double click. */
export const notTwice =
  <E extends { detail: number }>(call: ((event: E) => void) | undefined) =>
  (event: E) =>
    isSecondClick(event) || call?.(event);

/** For the library's menus and lists: what the first click of a double click has opened stays open. */
export function keepOpen(
  isOpen: boolean,
  { reason, event, cancel }: { reason: string; event: Event; cancel: () => void },
) {
  if (!isOpen && reason === 'trigger-press' && isSecondClick(event as MouseEvent)) cancel();
}
