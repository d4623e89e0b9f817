// Which rows of the menu show a pop-up beside them: those that the pointer rests on or a key has opened. There is one
// pointer, so it is followed for the whole menu at once.
import { create } from 'zustand';
import { leadsTo, type Point } from './leadsTo.ts';

interface OpenRow {
  id: string;
  /** Of the row, from the top of the window */
  top: number;
  /** The first entry of its pop-up takes the focus. */
  byKey: boolean;
}

/** From the outermost on */
export const usePopupRows = create<{ open: readonly OpenRow[] }>(() => ({ open: [] }));

/** Milliseconds for which a pop-up waits for the pointer after its last move towards it, and after any other. */
const PATIENCE = { coming: 250, leaving: 100 };
/** px of a move that say where it leads. */
const STEP = 4;

const idOf = (row: Element) => row.getAttribute('data-popup-row') ?? '';

function rowsAround(place: EventTarget | null): Element[] {
  // While something is dragged out of the window, it is the document.
  const row = place instanceof Element && place.closest('[data-popup-row]');
  return row ? [...rowsAround(row.parentElement), row] : [];
}

/** Opens these rows, each of which stands in the pop-up of the one before, and closes all others. */
function show(rows: readonly Element[], byKey?: Element) {
  const { open } = usePopupRows.getState();
  const toOpen = (row: Element): OpenRow => ({
    id: idOf(row),
    top: row.getBoundingClientRect().top,
    byKey: row === byKey,
  });
  usePopupRows.setState({
    open: rows.map((row) => (row !== byKey && open.find(({ id }) => id === idOf(row))) || toOpen(row)),
  });
}

/** Closes the row's pop-up with all that stands in it. */
export const closeRow = (id: string) =>
  usePopupRows.setState(({ open }) => {
    const place = open.findIndex((row) => row.id === id);
    return place < 0 ? { open } : { open: open.slice(0, place) };
  });

let underPointer: readonly Element[] = [];
let from: Point = { x: 0, y: 0 };
let waiting: ReturnType<typeof setTimeout> | undefined;
/** Of the wait, in milliseconds */
let end = Number.POSITIVE_INFINITY;

function stopWaiting() {
  clearTimeout(waiting);
  waiting = undefined;
  end = Number.POSITIVE_INFINITY;
}

function settle() {
  stopWaiting();
  show(underPointer);
}

export function openByKey(row: Element) {
  stopWaiting();
  show(rowsAround(row), row);
}

/** After an entry was chosen. The row under the pointer opens again only when the pointer comes back to it. */
export function closeAll() {
  stopWaiting();
  underPointer = underPointer.slice(0, 1);
  usePopupRows.setState({ open: [] });
}

/** Whether a key was pressed since the pointer last moved, which only lies there. */
let isPointerIdle = false;

/** For a new page. A late answer may have brought it to somebody who is in the menu, and whose pop-up stays. */
export function closeWithPage(isBack: boolean) {
  if (!isBack && !isPointerIdle) return;
  underPointer = [];
  settle();
}

/**
 * On its way to a pop-up the pointer crosses other rows, which wait until it has arrived, turned away or come to rest.
 * Only moves open: a pointer also enters a row when a dialog that lay between closes.
 */
function followPointer({ type, target, relatedTarget, clientX: x, clientY: y }: MouseEvent) {
  const isLeaving = type === 'mouseout';
  if (!isLeaving) isPointerIdle = false;
  const rows = rowsAround(isLeaving ? relatedTarget : target);
  if (isLeaving && rows.length) return;
  const isSame = rows.length === underPointer.length && rows.every((row, i) => row === underPointer[i]);
  const isStep = Math.hypot(x - from.x, y - from.y) >= STEP;
  const before = from;
  if (isStep) from = { x, y };
  if (isSame && !(waiting && isStep)) return;
  underPointer = rows;

  const left = usePopupRows.getState().open.find(({ id }) => !rows.some((row) => idOf(row) === id));
  const popups = left ? [...document.querySelectorAll(`[data-popup-row="${left.id}"] [role=menu]`)] : [];
  if (!popups.length) return settle();
  const isComing = popups.some((popup) => leadsTo(popup.getBoundingClientRect(), before, { x, y }));
  const now = Date.now();
  end = isComing ? now + PATIENCE.coming : Math.min(end, now + PATIENCE.leaving);
  clearTimeout(waiting);
  waiting = setTimeout(settle, end - now);
}

function noteKey() {
  isPointerIdle = true;
}

/** All over the window: the way to a pop-up may lead past the menu. */
export function watchPointer() {
  const moves = ['mousemove', 'mouseout'] as const;
  for (const move of moves) window.addEventListener(move, followPointer);
  // Before the key has its effect.
  window.addEventListener('keydown', noteKey, true);
  return () => {
    for (const move of moves) window.removeEventListener(move, followPointer);
    window.removeEventListener('keydown', noteKey, true);
    underPointer = [];
    settle();
  };
}
