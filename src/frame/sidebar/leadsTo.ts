export interface Point {
  x: number;
  y: number;
}

/** Hands swing: px to the right for each px up or down; a steeper move goes along the menu. */
const SLOPE = 0.25;
/** px by which a swing may pass the upper or lower edge */
const SWING = 28;

/** Whether somebody who has moved so may be on the way to a pop-up: mostly at the right, or back to one at the left. */
export function leadsTo(popup: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>, from: Point, to: Point): boolean {
  const down = to.y - from.y;
  /** px until it is past the pop-up */
  const room = SWING + (down > 0 ? popup.bottom - to.y : to.y - popup.top);
  if (room <= 0) return false;
  const isRightOfIt = to.x > popup.right;
  const towards = isRightOfIt ? from.x - to.x : to.x - from.x;
  const distance = isRightOfIt ? to.x - popup.right : popup.left - to.x;
  // Above or below it, only up and down count. Close to it, the straight way to its last row is steeper than any swing.
  return distance <= 0 || towards >= Math.abs(down) * Math.min(SLOPE, distance / room);
}
