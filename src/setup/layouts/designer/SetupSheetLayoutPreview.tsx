import { memo } from 'react';
import { LayoutPreview } from '../../flex/LayoutPreview.ts';
import type { LayoutBlock } from '../../flex/layout-field.ts';
import { SetupSheetBlocks } from '../../flex/SetupSheetBlocks.tsx';
import { layoutPreview } from './PreviewField.tsx';

/** The sheet as this layout will show it, without a setup. */
export const SetupSheetLayoutPreview = memo(({ blocks }: { blocks: readonly LayoutBlock[] }) => (
  <LayoutPreview value={layoutPreview}>
    <SetupSheetBlocks blocks={blocks} />
  </LayoutPreview>
));
