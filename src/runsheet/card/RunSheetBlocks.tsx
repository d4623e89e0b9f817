import type { CSSProperties } from 'react';
import { getContrastYIQ } from '../../domain/colours.ts';
import { blockPlace } from '../../ui/block-grid/block-place.ts';
import { PlacedBlocks } from '../../ui/block-grid/PlacedBlocks.tsx';
import { BlockPlace } from '../blocks/KeptLook.tsx';
import type { RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { RunSheetBlockSwitch } from './RunSheetBlockSwitch.tsx';

/** A ground of the person's choice: everything on it, fields and lines too, takes colours that can be read there. */
function groundStyle(color: string) {
  const text = getContrastYIQ(color);
  const mixed = (percent: number) => `color-mix(in srgb, ${text} ${percent}%, ${color})`;
  return {
    backgroundColor: color,
    color: text,
    '--run-sheet-block-text': text,
    '--color-text': text,
    '--color-strong': text,
    '--color-muted': mixed(80),
    '--color-off': mixed(60),
    '--color-line': mixed(35),
    '--color-line-soft': mixed(20),
    '--color-hover': mixed(15),
    '--color-field': mixed(8),
    '--color-surface': color,
    '--color-strip': mixed(15),
    '--color-control': mixed(8),
    // The rows of tables lie on it.
    '--color-page': color,
  };
}

function cellStyle(block: RunSheetStyleBlock, index: number): CSSProperties {
  const color: string | undefined = block.colorMap?.backgroundColor;
  return { ...blockPlace(block, index), ...(color && groundStyle(color)) };
}

/** For the colours that have a meaning, such as those of best times. */
function themeOf({ colorMap }: RunSheetStyleBlock) {
  if (!colorMap?.backgroundColor) return undefined;
  return getContrastYIQ(colorMap.backgroundColor, 'hard') === 'white' ? 'dark' : 'light';
}

interface RunSheetBlocksProps {
  blocks: readonly (RunSheetStyleBlock | null)[];
  /** Laps are typed in by hand. */
  lapManual?: boolean;
}

/** The blocks of a run sheet style, each in its place. */
export const RunSheetBlocks = ({ blocks, lapManual }: RunSheetBlocksProps) => (
  <div className="grid grid-cols-6 gap-1 p-1 print:block">
    <PlacedBlocks blocks={blocks}>
      {(block, index) => (
        <div
          // Not by id: each save of the style gives all blocks new ones, and what is open here stays open.
          key={`${index} ${block.__typename}`}
          // Nor does a flexbox grow on paper with what goes on on the next page.
          className="flex min-w-0 flex-col border border-line-soft print:block"
          data-theme={themeOf(block)}
          style={cellStyle(block, index)}
        >
          <BlockPlace value={`${index} ${block.__typename}`}>
            <RunSheetBlockSwitch block={block} lapManual={lapManual} />
          </BlockPlace>
        </div>
      )}
    </PlacedBlocks>
  </div>
);
