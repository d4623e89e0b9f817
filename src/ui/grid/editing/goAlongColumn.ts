/*
 * Moves the focus to the field of the same column in the next row below or above, pinned rows
 * included, passing rows that have no enabled field there. A row that isn't drawn yet is scrolled
 * to and looked for again in the following frames.
 */
import type { GridApi } from 'ag-grid-community';
import { anyField } from './cell-look.ts';
import { enterField } from './enterField.ts';
import { countRows, rowMarkAt, rowPositionOf, showRowAt } from './row-positions.ts';

const TRIES = 10;

const steps: Partial<Record<string, number>> = { Enter: 1, ArrowDown: 1, ArrowUp: -1 };

/** As in a spreadsheet: Enter and the arrow keys go to the next field below or above. */
export function goAlongColumn(
  root: Element,
  api: GridApi,
  event: Pick<KeyboardEvent, 'key' | 'defaultPrevented' | 'preventDefault' | 'altKey' | 'ctrlKey' | 'metaKey'>,
) {
  const step = steps[event.key];
  if (!step || event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
  const current = document.activeElement as HTMLElement | null;
  const row = current?.matches(anyField) && current.closest('.ag-row');
  if (!current || !row || !root.contains(row)) return;
  event.preventDefault();
  const column = current.closest('.ag-cell')?.getAttribute('col-id');
  go(rowPositionOf(api, row) + step, TRIES);

  // From position 0, ArrowUp gives -1 and the focus stays; Enter beyond the last row leaves the
  // field.
  function go(position: number, tries: number) {
    // What is typed is stored all the same.
    if (position < 0 || position >= countRows(api)) return event.key === 'Enter' ? current?.blur() : undefined;
    // A filled cell without an enabled field is passed at once; an empty or absent one is awaited
    // for up to ten frames.
    const cell = root.querySelector(`.ag-row[row-index="${rowMarkAt(api, position)}"] .ag-cell[col-id="${column}"]`);
    const field = cell?.querySelector<HTMLElement>(`${anyField}:not(:disabled)`);
    if (field) {
      showRowAt(api, position);
      enterField(field);
    } else if (cell?.hasChildNodes() || !tries) go(position + (step as number), TRIES);
    else {
      if (tries === TRIES) showRowAt(api, position);
      requestAnimationFrame(() => !api.isDestroyed() && go(position, tries - 1));
    }
  }
}
