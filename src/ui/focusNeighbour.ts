/** For a part of a list that is about to go: the focus would go with it, so its neighbour takes it. */
export function focusNeighbour(part: Element | null) {
  const buttonIn = (neighbour?: Element | null) => neighbour?.querySelector('button');
  const button = buttonIn(part?.nextElementSibling) ?? buttonIn(part?.previousElementSibling);
  button?.focus();
}
