/** By the element that they draw into */
const waiting = new Map<object, () => void>();
let isWorking = false;

/** A turn of its own: a click or a key that came meanwhile goes first. */
const nextTurn = () => setTimeout(drawNext);

/** Milliseconds of a turn after which nothing more begins. What is drawn together is also painted together. */
const TURN = 45;

function drawNext() {
  isWorking = waiting.size > 0;
  if (!isWorking) return;
  nextTurn();
  const end = performance.now() + TURN;
  for (const [place, draw] of waiting) {
    waiting.delete(place);
    draw();
    if (performance.now() > end) return;
  }
}

/**
 * A new lap changes all plots of a page, and each takes its time to draw: one after the other, they hold up nobody for
 * long. Of several drawings for the same place the last one counts.
 */
export function drawInTurn(place: object, draw: () => void) {
  waiting.set(place, draw);
  if (isWorking) return;
  isWorking = true;
  // What else has changed is painted first: people wait for the lap time in the table, not for its point in a plot.
  requestAnimationFrame(nextTurn);
}

export const cancelDrawing = (place: object) => waiting.delete(place);
