import { memo } from 'react';
import { RunSheetContextProvider } from '../../runs/data/RunSheetContext.tsx';
import type { RunSheet } from '../../runs/data/run-sheet.ts';
import { RunSheetErrorBoundary } from '../blocks/RunSheetErrorBoundary.tsx';
import { isOpenAtFirst, type RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { RunSheetBlocks } from '../card/RunSheetBlocks.tsx';

/** Empty: without a run some blocks show nothing at all. */
const noRun = { runSheet: {} as RunSheet, laps: [], loading: false };

/** The run sheet as this style will show it, without a run. */
export const RunSheetStylePreview = memo(({ blocks }: { blocks: readonly RunSheetStyleBlock[] }) => (
  // A new one when a block comes, goes or is to start folded: those on the screen keep their state.
  <RunSheetErrorBoundary key={blocks.map((block) => `${block._id} ${isOpenAtFirst(block)}`).join()}>
    <RunSheetContextProvider value={noRun}>
      {/* Some of its buttons write without a run, too. */}
      <div inert>
        <RunSheetBlocks blocks={blocks} />
      </div>
    </RunSheetContextProvider>
  </RunSheetErrorBoundary>
));
