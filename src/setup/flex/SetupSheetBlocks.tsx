import { notNullish } from '../../domain/guards.ts';
import { blockPlace } from '../../ui/block-grid/block-place.ts';
import { showCutText } from '../../ui/showCutText.ts';
import type { LayoutBlock, LayoutSwitches } from './layout-field.ts';
import { SetupSheetLayoutBlock } from './SetupSheetLayoutBlock.tsx';

interface SetupSheetBlocksProps extends LayoutSwitches {
  blocks: readonly (LayoutBlock | null)[];
}

/** The blocks of a layout, each in its place; where there is little room, one below the other. */
export const SetupSheetBlocks = ({ blocks, ...switches }: SetupSheetBlocksProps) => (
  <div className="@container" onPointerOver={showCutText}>
    <div className="grid-cols-6 gap-1 @max-3xl:space-y-1 @3xl:grid">
      {blocks.filter(notNullish).map((block, index) => (
        <div key={block._id ?? index} className="min-w-0" style={blockPlace(block, index)}>
          <SetupSheetLayoutBlock {...switches} block={block} />
        </div>
      ))}
    </div>
  </div>
);
