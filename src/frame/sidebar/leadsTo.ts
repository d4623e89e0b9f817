export interface Point {
  x: number;
  y: number;
}

/** Hands swing: px to the right for each px up or down; a steeper move goes along the menu. */
const SLOPE = 0.25;
/** px by which a swing may pass the upper or lower edge */
const SWING = 28;

/** Whether somebody who has moved so may be on the way to a pop-up at the right. */
export function leadsTo(popup: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>, from: Point, to: Point): boolean {
  const [right, down] = [to.x - from.x, to.y - from.y];
  /** px until it is past the pop-up */
  const room = SWING + (down > 0 ? popup.bottom - to.y : to.y - popup.top);
  if (room <= 0 || to.x > popup.right) return false;
  // Close to the pop-up, the straight way to its last row is steeper than any swing.
  return right >= Math.abs(down) * Math.min(SLOPE, Math.max(0, popup.left - to.x) / room);
}
