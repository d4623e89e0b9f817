import { bottom, type Layout, type LayoutItem, verticalCompactor } from 'react-grid-layout/core';
import { COLUMNS, type Placed, placeOf } from './block-place.ts';

export interface GridBlock extends Placed {
  _id?: string | null;
}

/** The blocks as the grid takes them. */
export const gridItemsOf = (blocks: readonly GridBlock[]): LayoutItem[] =>
  blocks.map((block, index) => {
    const { x, y, width, height } = placeOf(block, index);
    const w = Math.min(width, COLUMNS);
    return { i: block._id ?? '', x: Math.min(x, COLUMNS - w), y, w, h: height };
  });

/** The blocks in the places that the grid gives them; the same list where nothing moves. */
export function placed<Block extends GridBlock>(blocks: readonly Block[], layout: Layout): readonly Block[] {
  const places = new Map(layout.map((item) => [item.i, item]));
  const next = blocks.map((block) => {
    const { x, y, w: width, h: height } = places.get(block._id ?? '') ?? {};
    const stays = x === block.x && y === block.y && width === block.width && height === block.height;
    return x === undefined || stays ? block : { ...block, x, y, width, height };
  });
  return next.some((block, index) => block !== blocks[index]) ? next : blocks;
}

const compacted = (layout: readonly LayoutItem[]) => verticalCompactor.compact([...layout], COLUMNS);

/** The blocks without gaps between them, as the grid shows them. */
export const arranged = <Block extends GridBlock>(blocks: readonly Block[]) =>
  placed(blocks, compacted(gridItemsOf(blocks)));

/** The same with one more block, below all others. */
export const withBlock = <Block extends GridBlock>(blocks: readonly Block[], block: Block) =>
  arranged([...blocks, { ...block, y: bottom(gridItemsOf(blocks)) }]);

const fitting = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most));

interface Step {
  x?: number;
  /** −1 changes places with the blocks above it, 1 with those below. */
  y?: number;
  width?: number;
  height?: number;
}

/** One block a step further or larger; the others make room for it. */
export function moveBlock<Block extends GridBlock>(blocks: readonly Block[], id: string, step: Step): readonly Block[] {
  const layout = gridItemsOf(blocks);
  const moving = layout.find(({ i }) => i === id);
  if (!moving) return blocks;
  const w = fitting(moving.w + (step.width ?? 0), 1, COLUMNS - moving.x);
  const h = fitting(moving.h + (step.height ?? 0), 1, Infinity);
  const x = fitting(moving.x + (step.x ?? 0), 0, COLUMNS - w);
  const rows = layout.filter((other) => other.x < x + w && x < other.x + other.w).map(({ y }) => y);
  // Twice as far apart, so that there is a place between any two of them.
  let y = 2 * moving.y;
  if (step.y === -1) y = 2 * Math.max(0, ...rows.filter((row) => row < moving.y)) - 1;
  if (step.y === 1) y = 2 * (rows.filter((row) => row > moving.y).sort((a, b) => a - b)[0] ?? moving.y) + 1;
  const ordered = layout.map((other) => (other === moving ? { ...moving, x, y, w, h } : { ...other, y: 2 * other.y }));
  return placed(blocks, compacted(ordered.map((item) => ({ ...item, y: item.y + 1 }))));
}
