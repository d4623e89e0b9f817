import { partition } from 'es-toolkit';

/** From where to where, in px. */
export interface Span {
  left: number;
  right: number;
}

export interface CellText extends Span {
  /** Whoever sees a part of it takes it for another one. */
  isFigure: boolean;
}

/** Whether an edge of what is in sight goes through it. */
export const isCut = (span: Span, sight: Span) =>
  [sight.left, sight.right].some((edge) => span.left < edge - 1 && span.right > edge + 1);

/** px that "…" needs. */
const DOTS = 12;

/** Which texts of a cell are to be hidden, since an edge of what is in sight cuts them, and where "…" stands for them. */
export function findCut<Text extends CellText>(texts: readonly Text[], sight: Span) {
  const [hidden, shown] = partition(texts, ({ left, right, isFigure }) => {
    const width = right - left;
    const inSight = Math.min(right, sight.right) - Math.max(left, sight.left);
    // What is wider than its place could never be read.
    return inSight < 1 || (isFigure && inSight < width - 1 && width <= sight.right - sight.left);
  });
  if (!hidden.length) return { hidden };
  const isAtEnd = hidden.some(({ right }) => right > sight.right);
  const dots = isAtEnd
    ? Math.min(sight.right - DOTS, ...hidden.map(({ left }) => left))
    : Math.max(sight.left, ...hidden.map(({ right }) => right - DOTS));
  const isFree = shown.every(({ left, right }) => right <= dots || left >= dots + DOTS);
  return { hidden, dots: isFree ? dots : undefined };
}
