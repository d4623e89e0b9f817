import type { ReactNode } from 'react';
import { COLUMNS, type Placed } from './block-place.ts';
import { type Box, boxesOf, cutApart } from './cut-apart.ts';

interface RowsProps {
  boxes: readonly Box[];
  /** The columns that they have together. */
  left: number;
  right: number;
  draw: (index: number) => ReactNode;
}

const Rows = ({ boxes, left, right, draw }: RowsProps) =>
  cutApart(boxes, 'top', 'bottom').map((row) => (
    <div
      key={row[0].index}
      className="contents print:mb-1 print:grid print:gap-x-1"
      style={{ gridTemplateColumns: `repeat(${right - left}, minmax(0, 1fr))` }}
    >
      {cutApart(row, 'left', 'right').map((column) => {
        const [from, to] = [column[0].left, Math.max(...column.map((box) => box.right))];
        const isWhole = column.length === 1 || column.length === boxes.length;
        return (
          <div
            key={column[0].index}
            className="contents print:block"
            style={{ gridColumn: `${from - left + 1} / ${to - left + 1}` }}
          >
            {isWhole ? (
              column.map(({ index }) => draw(index))
            ) : (
              <Rows boxes={column} left={from} right={to} draw={draw} />
            )}
          </div>
        );
      })}
    </div>
  ));

interface PlacedBlocksProps<Block> {
  blocks: readonly (Block | null)[];
  children: (block: Block, index: number) => ReactNode;
}

/**
 * Blocks for the grid around them, which is none on paper: a row of it doesn't grow with a block over several rows that
 * goes on on the next page, and the blocks below would lie over its end. There they stand in rows and columns of their own.
 */
export function PlacedBlocks<Block extends Placed>({ blocks, children }: PlacedBlocksProps<Block>) {
  const draw = (index: number) => children(blocks[index] as Block, index);
  return <Rows boxes={boxesOf(blocks)} left={0} right={COLUMNS} draw={draw} />;
}
