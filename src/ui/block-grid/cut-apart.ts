import { type Placed, placeOf } from './block-place.ts';

/** Where a block begins and ends on its grid. */
export interface Box {
  index: number;
  left: number;
  right: number;
  top: number;
  bottom: number;
}

export const boxesOf = (blocks: readonly (Placed | null)[]): Box[] =>
  blocks.flatMap((block, index) => {
    if (!block) return [];
    const { x, y, width, height } = placeOf(block, index);
    return [{ index, left: x, right: x + width, top: y, bottom: y + height }];
  });

/** The groups between which a straight cut is possible, from the first to the last. */
export function cutApart(boxes: readonly Box[], from: 'left' | 'top', to: 'right' | 'bottom'): Box[][] {
  const groups: Box[][] = [];
  let end = Number.NEGATIVE_INFINITY;
  for (const box of boxes.toSorted((a, b) => a[from] - b[from])) {
    if (box[from] >= end) groups.push([]);
    groups[groups.length - 1].push(box);
    end = Math.max(end, box[to]);
  }
  return groups;
}
