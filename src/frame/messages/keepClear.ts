import { clearPlace, coveredAt, type Kept, type Place, usual } from './clearPlace.ts';

const controls =
  'a[href], button, input, select, textarea, summary, [contenteditable=true], ' +
  '[role=button], [role=tab], [role=combobox], [role=switch], [role=checkbox], [role=menuitem], [role=option], ' +
  '[role=textbox]';

/** Links are many in a table, and one rarely needs them next. */
function weightOf(control: Element) {
  if (control === document.activeElement) return 100;
  return control.localName === 'a' ? 0.1 : 1;
}

/** The hand is on its way to what lies beside the pointer. */
const reach = 24;

/** How long a page goes on after a message: a dialog closes, a list arrives. In milliseconds. */
const settling = 2000;

/**
 * Keeps the messages in `frame` clear of buttons and fields, of the pointer and of the focus. A message that has found its
 * place stays there, so that it can be read: it doesn't run from what somebody scrolls below it.
 */
export function keepClear(frame: HTMLElement, signal: AbortSignal) {
  let pointer: { x: number; y: number } | undefined;
  let timer: ReturnType<typeof setInterval> | undefined;
  let settlesUntil = 0;
  let dialog: Element | null = null;
  let place = usual;
  let count = 0;

  const shown = () => frame.querySelector<HTMLElement>('.Toastify__toast-container--top-right');

  function readKept(isNew: boolean) {
    const kept: Kept[] = [];
    for (const control of document.querySelectorAll<HTMLElement>(controls)) {
      const { left, top, width, height } = control.getBoundingClientRect();
      if (!width || !height || left + width < innerWidth / 4 || top > innerHeight || top + height < 0) continue;
      if (frame.contains(control) || !control.checkVisibility({ visibilityProperty: true })) continue;
      kept.push({ left, top, width, height, weight: weightOf(control) });
    }
    // Later the pointer may come to read a message, or to close it.
    if (pointer && isNew)
      kept.push({ left: pointer.x - reach, top: pointer.y - reach, width: 2 * reach, height: 2 * reach, weight: 100 });
    return kept;
  }

  function moveTo(next: Place, covered: number) {
    place = next;
    frame.style.setProperty('--toastify-toast-top', `${place.top}px`);
    frame.style.setProperty('--toastify-toast-right', `${place.right}px`);
    frame.toggleAttribute('data-over-controls', covered > 0);
  }

  function hidesFocus(messages: HTMLElement) {
    const { activeElement } = document;
    // The page itself may have it, or a whole part of it.
    if (!activeElement?.matches(controls)) return false;
    const message = messages.getBoundingClientRect();
    const focused = activeElement.getBoundingClientRect();
    return (
      focused.left < message.right &&
      focused.right > message.left &&
      focused.top < message.bottom &&
      focused.bottom > message.top
    );
  }

  function look(isNew = false) {
    const messages = shown();
    if (!messages) return;
    const size = { width: messages.offsetWidth, height: messages.offsetHeight };
    const room = { width: innerWidth, height: innerHeight };
    const kept = readKept(isNew);
    const covered = coveredAt(place, size, room, kept);
    const isInUse = messages.matches(':hover, :focus-within');
    const mayMove = isNew || (!isInUse && (performance.now() < settlesUntil || hidesFocus(messages)));
    if (!covered || !mayMove) return moveTo(place, covered);
    const next = clearPlace(size, room, kept);
    const left = coveredAt(next, size, room, kept);
    // What is hardly better is worth no move.
    if (isNew || left < covered / 2) moveTo(next, left);
    else moveTo(place, covered);
  }

  function settle() {
    settlesUntil = performance.now() + settling;
    timer ??= setInterval(() => {
      if (performance.now() < settlesUntil) return look();
      clearInterval(timer);
      timer = undefined;
    }, 250);
  }

  function follow() {
    const countBefore = count;
    count = frame.querySelectorAll('.Toastify__toast').length;
    if (!count) {
      settlesUntil = 0;
      place = usual;
    } else {
      look(count > countBefore);
      if (count > countBefore) settle();
    }
  }

  const changes = new MutationObserver(follow);
  changes.observe(frame, { childList: true, subtree: true });

  const listen = <Name extends keyof DocumentEventMap>(name: Name, hear: (event: DocumentEventMap[Name]) => void) =>
    document.addEventListener(name, hear, { signal, passive: true, capture: true });
  listen('pointermove', ({ clientX: x, clientY: y }) => (pointer = { x, y }));
  listen('scroll', () => (settlesUntil = 0));
  const uncoverFocus = () => {
    const messages = shown();
    if (messages && hidesFocus(messages)) look();
  };
  listen('input', uncoverFocus);
  listen('focusin', ({ target }) => {
    const before = dialog;
    dialog = (target as Element).closest('[role=dialog], [role=alertdialog]');
    if (!count || frame.contains(target as Element)) return;
    if (dialog !== before) settle();
    uncoverFocus();
  });
  // Buttons may have come below a message that catches clicks.
  frame.addEventListener('pointerover', () => look(), { signal });
  signal.addEventListener('abort', () => {
    changes.disconnect();
    clearInterval(timer);
  });
}
