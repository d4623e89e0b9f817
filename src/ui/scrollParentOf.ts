/** What an element scrolls in; nothing where that is the page itself. */
export function scrollParentOf(element: HTMLElement): HTMLElement | undefined {
  const parent = element.parentElement;
  if (!parent || parent === document.body) return undefined;
  return /auto|scroll/.test(getComputedStyle(parent).overflowY) ? parent : scrollParentOf(parent);
}
