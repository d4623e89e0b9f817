import { memo, type ReactNode, useDeferredValue, useMemo } from 'react';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useIsForPaper } from '../../ui/drawEverything.ts';
import { SkeletonLoader } from '../../ui/LoadingIndicator.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { RunSheetLayoutContext } from '../blocks/RunSheetLayoutContext.ts';
import type { RunSheetStyle, RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { RunSheetBlocks } from './RunSheetBlocks.tsx';
import { RunSheetCardHeader } from './RunSheetCardHeader.tsx';

interface RunSheetContentProps {
  style?: RunSheetStyle | null;
  isStyleLoading: boolean;
  /** Shown in place of those of the style. */
  overwriteBlocks?: RunSheetStyleBlock[];
  isFolded: boolean;
  setIsFolded: (isFolded: boolean) => void;
  hideHeader?: boolean;
  /** Laps are typed in by hand. */
  lapManual?: boolean;
  /** About how high it will be, px: the better this is met, the less the page jumps. */
  height: number;
  /** It takes the place of another run: nothing may blink or move. */
  isAtOnce?: boolean;
  /** What is to be said about the style. */
  children?: ReactNode;
}

/** The run sheet around it: its header, and the blocks of a style below. */
export const RunSheetContent = memo((props: RunSheetContentProps) => {
  const { style, isStyleLoading, overwriteBlocks, isFolded, ...rest } = props;
  const { setIsFolded, hideHeader, lapManual, height, isAtOnce, children } = rest;
  const hasArrived = useRunSheetContext(({ runSheet }) => !!runSheet);
  const isLoading = useRunSheetContext(({ loading }) => loading);
  const hasFailed = useRunSheetContext(({ error }) => !!error);
  const layout = useMemo(() => ({ data: style }), [style]);
  const blocks = overwriteBlocks ?? style?.blocks;
  const openBlocks = (hasArrived && !isFolded && blocks) || null;
  // Hundreds of fields and rows are made between frames, so that scrolling and typing go on.
  const laterBlocks = useDeferredValue(openBlocks, isAtOnce ? openBlocks : null);
  const isForPaper = useIsForPaper();
  const shownBlocks = isForPaper ? openBlocks : laterBlocks;
  const isOnTheWay = !isFolded && !shownBlocks && (blocks ? blocks.length > 0 : isStyleLoading);

  if (isLoading && !hasArrived) {
    if (isForPaper) return <WarningMessage classNames="my-4" text="This run had not been read yet." />;
    const bars = Array.from({ length: 5 }, (_, place) => <SkeletonLoader key={place} />);
    return (
      <div data-loading className="flex flex-col gap-4 p-4">
        {bars}
      </div>
    );
  }
  if (!hasArrived) {
    const text = hasFailed ? 'Unable to connect to the database.' : 'This run sheet does not exist any more.';
    return <WarningMessage classNames="my-4" text={text} />;
  }
  return (
    <RunSheetLayoutContext value={layout}>
      {!hideHeader && <RunSheetCardHeader isFolded={isFolded} setIsFolded={setIsFolded} />}
      {children}
      {shownBlocks && <RunSheetBlocks blocks={shownBlocks} lapManual={lapManual} />}
      {/* Without it the next cards come near, and they all ask the server at once. */}
      {isOnTheWay && <div data-loading style={{ height }} />}
    </RunSheetLayoutContext>
  );
});
