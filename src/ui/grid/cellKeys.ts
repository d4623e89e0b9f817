import type { SuppressKeyboardEventParams } from 'ag-grid-community';

const controls = ':is(a[href], button, input, select, textarea, [tabindex="0"]):not(:disabled)';

/**
 * Lets the controls inside cells be used by keyboard, since the grid takes Tab, Enter, Space and the arrow keys for
 * itself. Enter goes from the cell to its first control, or presses a single one; Tab goes on from there. True keeps a
 * key from the grid.
 */
export function isKeyOfCellContent({ event, editing, colDef }: SuppressKeyboardEventParams): boolean {
  const target = event.target as HTMLElement;
  // A row across the whole grid is a small page of its own.
  const wide = target.closest('.ag-full-width-row');
  if (wide && wide !== target) return event.key !== 'Tab';
  const cell = target.closest('.ag-cell');
  if (editing || !cell) return false;
  const inside = [...cell.querySelectorAll<HTMLElement>(controls)];
  if (target === cell) {
    if (event.key !== 'Enter' || !inside.length || colDef.editable) return false;
    event.preventDefault();
    if (inside.length === 1 && inside[0].matches('button, a')) inside[0].click();
    else inside[0].focus();
    return true;
  }
  if (event.key !== 'Tab') return true;
  return !!inside[inside.indexOf(target) + (event.shiftKey ? -1 : 1)];
}

/** For columns of fields: all keys in these belong to them, also those by which a grid moves from cell to cell. */
export const keysOfFields = (fields: string) => ({
  suppressKeyboardEvent: (params: SuppressKeyboardEventParams) =>
    (params.event.target as HTMLElement).matches(fields) || isKeyOfCellContent(params),
});
