/** For a part of a list that is about to go: the focus would go with it, so its neighbour takes it. */
export function focusNeighbour(part: Element | null) {
  const neighbour = part?.nextElementSibling ?? part?.previousElementSibling;
  neighbour?.querySelector('button')?.focus();
}
