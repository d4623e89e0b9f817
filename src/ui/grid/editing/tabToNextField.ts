import type { GridApi } from 'ag-grid-community';
import { anyField } from './cell-look.ts';
import { enterField } from './enterField.ts';
import { countRows, rowMarkAt, rowPositionOf, showRowAt } from './row-positions.ts';

const fields = `${anyField}:not(:disabled)`;
/** So many frames a row may take to be drawn. */
const TRIES = 10;

type KeyEvent = Pick<
  KeyboardEvent,
  'key' | 'shiftKey' | 'altKey' | 'ctrlKey' | 'metaKey' | 'defaultPrevented' | 'preventDefault'
>;

/** The fields of a row as they are seen, whichever part of the grid is pinned. Nothing until all its cells are drawn. */
function fieldsOf(root: Element, api: GridApi, position: number): HTMLElement[] | undefined {
  const cells = new Map(
    [...root.querySelectorAll(`.ag-row[row-index="${rowMarkAt(api, position)}"] .ag-cell`)].map((cell) => [
      cell.getAttribute('col-id'),
      cell,
    ]),
  );
  const inOrder = api.getAllDisplayedColumns().map((column) => {
    const cell = cells.get(column.getColId());
    return cell && (cell.hasChildNodes() || !column.getColDef().cellRenderer) ? cell : undefined;
  });
  if (inOrder.includes(undefined)) return undefined;
  return inOrder.flatMap((cell) => [...(cell as Element).querySelectorAll<HTMLElement>(fields)]);
}

/**
 * Goes from one field of an unlocked grid to the next with Tab, and with Enter where a scanner ends its codes so: through
 * the row in the order of its columns, then on in the next row that has fields.
 */
export function tabToNextField(root: Element, api: GridApi, event: KeyEvent, { enter = false } = {}) {
  if (event.key !== 'Tab' && !(enter && event.key === 'Enter')) return;
  if (event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
  const current = document.activeElement as HTMLElement | null;
  const row = current?.matches(fields) && current.closest('.ag-row');
  if (!current || !row || !root.contains(row)) return;
  event.preventDefault();

  const step = event.shiftKey ? -1 : 1;
  const index = rowPositionOf(api, row);
  const own = fieldsOf(root, api, index) ?? [];
  const next = own[own.indexOf(current) + step];
  if (next) enterField(next);
  else goOn(index + step, TRIES);

  function goOn(position: number, tries: number) {
    if (position < 0 || position >= countRows(api)) return current?.blur();
    const found = fieldsOf(root, api, position);
    if (found?.length) {
      showRowAt(api, position);
      enterField(found[step > 0 ? 0 : found.length - 1]);
    } else if (found || !tries) goOn(position + step, TRIES);
    else {
      // What is typed meanwhile must not join the text that is done.
      if (tries === TRIES) {
        current?.blur();
        showRowAt(api, position);
      }
      requestAnimationFrame(() => !api.isDestroyed() && goOn(position, tries - 1));
    }
  }
}
