/** The card of the next run, or else of the one before. Those that are far away are not drawn yet. */
export function cardBeside(id: string) {
  const cards = [...document.querySelectorAll<HTMLElement>('[data-run]')];
  const place = cards.findIndex(({ dataset }) => dataset.run === id);
  const beside = [cards[place + 1], cards[place - 1]].map((card) => card?.querySelector<HTMLElement>('[role=group]'));
  return beside.find((card) => !!card);
}
