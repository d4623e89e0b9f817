/** By the element that they draw into */
const waiting = new Map<object, () => void>();
let isWorking = false;

/** A turn of its own: a click or a key that came meanwhile goes first. */
const nextTurn = () => setTimeout(drawNext);

/** The most milliseconds of a turn, as far as that can be told: what is drawn together is also painted together. */
const TURN = 75;

function drawNext() {
  isWorking = waiting.size > 0;
  if (!isWorking) return;
  nextTurn();
  const end = performance.now() + TURN;
  for (const [place, draw] of waiting) {
    const start = performance.now();
    waiting.delete(place);
    draw();
    // The next one will take about as long.
    const now = performance.now();
    if (now + (now - start) > end) return;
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
