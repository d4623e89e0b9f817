export type Size = { width: number; height: number };
export type Box = Size & { left: number; top: number };

/** What is kept clear, and how much it matters against others. */
export type Kept = Box & { weight?: number };

/** The place at the top right of a window, as distances from its top and its right edge. */
export type Place = { top: number; right: number };

/** Below the bar with a screen's main button. */
export const usual: Place = { top: 44, right: 16 };

const gap = 2;

const overlap = (start: number, size: number, otherStart: number, otherSize: number) =>
  Math.max(0, Math.min(start + size, otherStart + otherSize) - Math.max(start, otherStart));

/** How much of what is kept clear lies under messages of this size at this place. */
export function coveredAt({ top, right }: Place, size: Size, window: Size, kept: Kept[]) {
  const left = window.width - right - size.width;
  let covered = 0;
  for (const box of kept)
    covered +=
      overlap(left - gap, size.width + 2 * gap, box.left, box.width) *
      overlap(top - gap, size.height + 2 * gap, box.top, box.height) *
      (box.weight ?? 1);
  return covered;
}

/** The place that covers least without being far from the usual one, where people look for messages. */
export function clearPlace(size: Size, window: Size, kept: Kept[]): Place {
  const farthest = Math.max(usual.right + 224, window.width / 2 - size.width);
  const lowest = Math.max(usual.top, window.height / 2);
  const near = kept.filter(
    ({ left, top, width }) =>
      left + width > window.width - farthest - size.width - gap && top < lowest + size.height + gap,
  );
  let best = { place: usual, cost: coveredAt(usual, size, window, near) };
  for (let top = gap; top <= lowest; top += 4)
    for (let right = usual.right; right <= farthest; right += 8) {
      // A pixel further off weighs as much as a square one of a button.
      const away = Math.abs(top - usual.top) + right - usual.right;
      if (away >= best.cost) continue;
      const cost = away + coveredAt({ top, right }, size, window, near);
      if (cost < best.cost) best = { place: { top, right }, cost };
    }
  return best.place;
}
