/*
 * Lays the blocks out on a grid where they can be moved, resized, opened for editing and deleted.
 * It keeps no copy of the blocks: the pointer, the arrow keys and the delete button each work out
 * a new array and hand it to onChange, and the next blocks prop brings the result back. Pointer
 * changes come as a grid layout and are put into the blocks by placed, while key presses go
 * through moveBlock.
 */
import type { KeyboardEvent, RefObject } from 'react';
import ReactGridLayout, { useContainerWidth } from 'react-grid-layout';
import 'react-grid-layout/css/styles.css';
import { IconButton } from '../../../ui/Button.tsx';
import { Move, Pencil, Trash2 } from '../../../ui/icons.ts';
import type { LayoutBlock } from '../../flex/layout-field.ts';
import { COLUMNS } from '../layout-grid.ts';
import { gridItemsOf, moveBlock, placed } from './arrange-blocks.ts';

/**
 * In pixels, apart from cols. Gaps inside a block's span count towards its height: one that is 3
 * rows high measures 3 × 60 + 2 × 4 = 188.
 */
const grid = { cols: COLUMNS, rowHeight: 60, margin: [4, 4], containerPadding: [0, 0] } as const;
/**
 * A press on the block's buttons must not start a drag, or they could hardly be clicked.
 */
const drag = { cancel: '[data-block-actions]' };

/** By arrow key; with Shift, a block grows and shrinks. */
const steps = {
  ArrowLeft: [{ x: -1 }, { width: -1 }],
  ArrowRight: [{ x: 1 }, { width: 1 }],
  ArrowUp: [{ y: -1 }, { height: -1 }],
  ArrowDown: [{ y: 1 }, { height: 1 }],
} as const;

const titleOf = ({ tabs }: LayoutBlock) => tabs?.map((tab) => tab?.title).join(', ') ?? '';

interface BlockGridProps {
  blocks: readonly LayoutBlock[];
  onChange: (blocks: readonly LayoutBlock[]) => void;
  onEdit: (block: LayoutBlock) => void;
}

/** Where the blocks of a layout stand: moved and sized with the pointer or the arrow keys. */
export function BlockGrid({ blocks, onChange, onEdit }: BlockGridProps) {
  // The grid positions its items from a width in pixels, so it is drawn only after the container
  // has been measured.
  const { width, containerRef, mounted } = useContainerWidth();
  const pressKey = (event: KeyboardEvent, { _id }: LayoutBlock) => {
    // The own-property check makes any other key give false, so it keeps its usual effect, Tab and
    // Enter included. Shift picks the second entry: ArrowRight gives { x: 1 }, with Shift { width:
    // 1 }.
    const step = Object.hasOwn(steps, event.key) && steps[event.key as keyof typeof steps];
    if (!step) return;
    event.preventDefault();
    onChange(moveBlock(blocks, _id ?? '', step[event.shiftKey ? 1 : 0]));
  };
  return (
    <div
      ref={containerRef as RefObject<HTMLDivElement>}
      className="[&_.react-grid-placeholder]:rounded-sm [&_.react-grid-placeholder]:bg-accent! [&_.react-resizable-handle]:after:border-muted!"
    >
      {mounted && (
        <ReactGridLayout
          width={width}
          layout={gridItemsOf(blocks)}
          gridConfig={grid}
          dragConfig={drag}
          onLayoutChange={(layout) => {
            // The grid also reports a layout without a user's move, such as on mounting. The
            // comparison is by identity, so onChange is skipped when placed hands back the very
            // array it was given.
            const next = placed(blocks, layout);
            if (next !== blocks) onChange(next);
          }}
        >
          {blocks.map((block) => (
            <section
              key={block._id}
              aria-label={`Block ${titleOf(block)}`}
              className="flex cursor-grab border border-line bg-surface"
              style={{ borderColor: block.borderColor || undefined }}
            >
              <span className="min-w-0 flex-1 truncate px-2 py-1 text-xs font-semibold text-strong">
                {titleOf(block)}
              </span>
              <span data-block-actions className="flex shrink-0 cursor-default items-start">
                <IconButton
                  icon={Move}
                  label={`Move ${titleOf(block)}`}
                  toolTip="Drag the block, or use the arrow keys here. With Shift they change its size."
                  onKeyDown={(event) => pressKey(event, block)}
                />
                <IconButton icon={Pencil} label={`Edit ${titleOf(block)}`} onClick={() => onEdit(block)} />
                <IconButton
                  icon={Trash2}
                  label={`Delete ${titleOf(block)}`}
                  onClick={() => onChange(blocks.filter((other) => other !== block))}
                />
              </span>
            </section>
          ))}
        </ReactGridLayout>
      )}
    </div>
  );
}
