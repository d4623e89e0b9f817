import { RunSheetBlockContainer } from './RunSheetBlockContainer.tsx';
import type { RunSheetStyleBlock } from './run-sheet-style.ts';

/** Keeps the place of a kind of block that doesn't exist so far. */
export const notBuiltYet =
  (title: string) =>
  ({ block }: { block: RunSheetStyleBlock }) => (
    <RunSheetBlockContainer title={title} defaultOpenState={block.defaultOpenState}>
      <p className="px-2 pb-2 text-muted">Not built yet</p>
    </RunSheetBlockContainer>
  );
