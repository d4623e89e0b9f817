/** For a part of a list that is about to go: the focus would go with it, so its neighbour takes it. */
export function neighbourOf(part: Element | null) {
  const buttonIn = (neighbour?: Element | null) =>
    neighbour instanceof HTMLButtonElement ? neighbour : neighbour?.querySelector('button');
  return buttonIn(part?.nextElementSibling) ?? buttonIn(part?.previousElementSibling);
}

export const focusNeighbour = (part: Element | null) => neighbourOf(part)?.focus();
