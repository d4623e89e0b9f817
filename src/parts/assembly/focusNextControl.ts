const indexOf = (row: Element) => Number(row.getAttribute('row-index'));

/**
 * A row is done, and its controls are about to go, or gone: the next one that still has some takes the focus, so that one
 * works down a list by keyboard. Whoever has gone elsewhere meanwhile stays there.
 */
export function focusNextControl(row: Element) {
  const { activeElement } = document;
  // A dialog takes back the focus that was lost in it.
  const isLost = [document.body, row.closest('[role=dialog]')].includes(activeElement as HTMLElement);
  if (!isLost && !row.contains(activeElement)) return;
  const later = [...(row.parentElement?.children ?? [])]
    .filter((one) => indexOf(one) > indexOf(row))
    .sort((a, b) => indexOf(a) - indexOf(b));
  const control = later.map((one) => one.querySelector<HTMLElement>('select')).find(Boolean);
  control?.focus();
  control?.scrollIntoView({ block: 'nearest' });
}
