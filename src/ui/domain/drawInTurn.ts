/** By the element that they draw into */
const waiting = new Map<object, () => void>();
let isWorking = false;

/** A turn of its own: a click or a key that came meanwhile goes first. */
const nextTurn = () => setTimeout(drawNext);

function drawNext() {
  const [next] = waiting;
  isWorking = !!next;
  if (!next) return;
  const [place, draw] = next;
  waiting.delete(place);
  nextTurn();
  draw();
}

/**
 * A new lap changes all plots of a page, and each takes its time to draw: one after the other, they hold up nobody for
 * long. Of several drawings for the same place the last one counts.
 */
export function drawInTurn(place: object, draw: () => void) {
  waiting.set(place, draw);
  if (isWorking) return;
  isWorking = true;
  nextTurn();
}

export const cancelDrawing = (place: object) => waiting.delete(place);
