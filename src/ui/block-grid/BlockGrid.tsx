/*
 * Shows the blocks of a layout on a grid where they can be moved, sized, edited and deleted. The
 * caller owns the list: a drag, an arrow key or a deletion hands a new one to `onChange`, and the
 * grid follows once it comes back as `blocks`. Pointer changes arrive as a layout of the library
 * and are turned back into blocks, while key presses change the blocks directly.
 */
import type { KeyboardEvent, RefObject } from 'react';
import ReactGridLayout, { useContainerWidth } from 'react-grid-layout';
import 'react-grid-layout/css/styles.css';
import { IconButton } from '../Button.tsx';
import { Move, Pencil, Trash2 } from '../icons.ts';
import { type GridBlock, gridItemsOf, moveBlock, placed } from './arrange-blocks.ts';
import { COLUMNS } from './block-place.ts';
import { useReleaseAnywhere } from './useReleaseAnywhere.ts';

const grid = { cols: COLUMNS, rowHeight: 60, margin: [4, 4], containerPadding: [0, 0] } as const;
/**
 * A press on such a button starts no drag, so it stays a click. The Move button goes without the
 * mark, as the block can be dragged by it.
 */
const drag = { cancel: '[data-block-action]' };

/** By arrow key; with Shift, a block grows and shrinks. */
const steps = {
  ArrowLeft: [{ x: -1 }, { width: -1 }],
  ArrowRight: [{ x: 1 }, { width: 1 }],
  ArrowUp: [{ y: -1 }, { height: -1 }],
  ArrowDown: [{ y: 1 }, { height: 1 }],
} as const;

interface BlockGridProps<Block> {
  blocks: readonly Block[];
  /** What a block is called, here and for its buttons. */
  titleOf: (block: Block) => string;
  /**
   * Without a colour the border keeps that of its class.
   */
  borderOf?: (block: Block) => string | null | undefined;
  /**
   * Gets the whole list, not just the block that changed.
   */
  onChange: (blocks: readonly Block[]) => void;
  onEdit: (block: Block) => void;
}

/** Where the blocks of a layout stand: moved and sized with the pointer or the arrow keys. */
export function BlockGrid<Block extends GridBlock>({
  blocks,
  titleOf,
  borderOf,
  onChange,
  onEdit,
}: BlockGridProps<Block>) {
  const { width, containerRef, mounted } = useContainerWidth();
  useReleaseAnywhere();
  const pressKey = (event: KeyboardEvent, { _id }: Block) => {
    // False for other keys, so that Tab and Enter keep their usual effect.
    const step = Object.hasOwn(steps, event.key) && steps[event.key as keyof typeof steps];
    if (!step) return;
    // Otherwise the page would scroll as well. `goBeside` also leaves a key alone that was dealt
    // with here.
    event.preventDefault();
    // ArrowRight takes the first entry, `{ x: 1 }`, and with Shift the second, `{ width: 1 }`.
    onChange(moveBlock(blocks, _id ?? '', step[event.shiftKey ? 1 : 0]));
  };
  // The container is there from the start, since its width is measured; the grid follows once that
  // is known.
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
            const next = placed(blocks, layout);
            // Compared by identity: the library also reports layouts that nobody changed, as on
            // mount, and these must not reach the caller as an edit. `placed` therefore has to
            // return the same array when nothing moved.
            if (next !== blocks) onChange(next);
          }}
        >
          {blocks.map((block) => (
            <section
              key={block._id}
              aria-label={`Block ${titleOf(block)}`}
              className="flex cursor-grab flex-wrap content-start overflow-hidden border border-line bg-surface"
              style={{ borderColor: borderOf?.(block) || undefined }}
            >
              {/* The buttons go below a name that needs the whole width. */}
              <span className="min-w-0 grow truncate px-2 py-1 text-xs font-semibold text-strong">
                {titleOf(block)}
              </span>
              <span className="flex shrink-0 items-start">
                <IconButton
                  icon={Move}
                  label={`Move ${titleOf(block)}`}
                  toolTip="Drag the block, or use the arrow keys here. With Shift they change its size."
                  className="cursor-grab"
                  onKeyDown={(event) => pressKey(event, block)}
                />
                <IconButton
                  icon={Pencil}
                  label={`Edit ${titleOf(block)}`}
                  data-block-action
                  onClick={() => onEdit(block)}
                />
                <IconButton
                  icon={Trash2}
                  data-block-action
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
