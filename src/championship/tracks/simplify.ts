interface Point {
  x: number;
  y: number;
}

/** The points that a line needs so that none of the others lies further than `tolerance` beside it. */
export function simplify<P extends Point>(points: readonly P[], tolerance: number): P[] {
  const isKept = new Uint8Array(points.length);
  isKept[0] = isKept[points.length - 1] = 1;
  const pieces = [[0, points.length - 1]];
  for (let piece = pieces.pop(); piece; piece = pieces.pop()) {
    const [from, to] = piece;
    const furthest = furthestBeside(points, from, to, tolerance);
    if (!furthest) continue;
    isKept[furthest] = 1;
    pieces.push([from, furthest], [furthest, to]);
  }
  return points.filter((_, index) => isKept[index]);
}

/** The point between two others that lies furthest from the line through them; 0 if all lie within the tolerance. */
function furthestBeside(points: readonly Point[], from: number, to: number, tolerance: number): number {
  const { x, y } = points[from];
  const dx = points[to].x - x;
  const dy = points[to].y - y;
  const length = dx * dx + dy * dy;
  let furthest = 0;
  let most = tolerance * tolerance;
  for (let index = from + 1; index < to; index++) {
    const px = points[index].x - x;
    const py = points[index].y - y;
    const along = length && Math.max(0, Math.min(1, (px * dx + py * dy) / length));
    const distance = (px - along * dx) ** 2 + (py - along * dy) ** 2;
    if (distance <= most) continue;
    most = distance;
    furthest = index;
  }
  return furthest;
}
