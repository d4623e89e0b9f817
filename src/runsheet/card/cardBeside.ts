const cardIn = (place?: HTMLElement | null) => place?.querySelector<HTMLElement>('[role=group]');

/**
 * The card of the next run, or else of the one before: those that are far away are not drawn yet. A dashboard has one card
 * for a selection, and leads on from there to that of the next run by itself.
 */
export function cardBeside(id: string) {
  const cards = [...document.querySelectorAll<HTMLElement>('article[data-run]')];
  const place = cards.findIndex(({ dataset }) => dataset.run === id);
  if (place < 0) return cardIn(document.querySelector<HTMLElement>(`[data-run="${id}"]`));
  return cardIn(cards[place + 1]) ?? cardIn(cards[place - 1]);
}
