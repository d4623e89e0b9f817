const indexOf = (row: Element) => Number(row.getAttribute('row-index'));

/**
 * A row is done, and its controls are about to go: the next one that still has some takes the focus, so that one works
 * down a list by keyboard. Whoever has gone elsewhere meanwhile stays there.
 */
export function focusNextControl(inside: HTMLElement | null) {
  const row = inside?.closest('.ag-row');
  const { activeElement } = document;
  if (!row || (activeElement !== document.body && !row.contains(activeElement))) return;
  const later = [...(row.parentElement?.children ?? [])]
    .filter((one) => indexOf(one) > indexOf(row))
    .sort((a, b) => indexOf(a) - indexOf(b));
  const control = later.map((one) => one.querySelector<HTMLElement>('select')).find(Boolean);
  control?.focus();
  control?.scrollIntoView({ block: 'nearest' });
}
