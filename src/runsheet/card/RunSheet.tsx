import { memo } from 'react';
import { Link } from 'react-router';
import { profilePaths } from '../../frame/base/paths.ts';
import { RunSheetContextProvider } from '../../runs/data/RunSheetContext.tsx';
import { cn } from '../../ui/cn.ts';
import { onPaper } from '../../ui/onPaper.ts';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { RunSheetErrorBoundary } from '../blocks/RunSheetErrorBoundary.tsx';
import type { RunSheetStyleBlock } from '../blocks/run-sheet-style.ts';
import { RunSheetCard } from './RunSheetCard.tsx';
import { RunSheetContent } from './RunSheetContent.tsx';
import { useFolded } from './useFolded.ts';
import { choosesRunSheetStyle, usePersonRunSheetStyle } from './usePersonRunSheetStyle.ts';

/** px above and below the visible area. */
const NEAR = 250;
/** About how high a card is, px: the better this is met, the less the page jumps. */
const HEIGHT = 400;

interface RunSheetProps {
  runSheetID: string;
  /** The run that the person has just added or chosen: it doesn't wait for its turn, and has its height at once. */
  isChosen?: boolean;
  /** Folds or unfolds the card whenever it changes. Meanwhile each card goes its own way. */
  runSheetFolded?: boolean;
  /** Laps are typed in by hand. */
  lapManual?: boolean;
  hideHeader?: boolean;
  /** Shown in place of those of the person's style. */
  overwriteBlocks?: RunSheetStyleBlock[];
  /** Shows the style that the person has chosen for comparing runs. */
  isRunCompare?: boolean;
}

/**
 * One run, in the layout that the person has chosen. On a long page its content comes when it is near. The list around
 * it is drawn anew with every lap of the session, and the other runs are not.
 */
export const RunSheet = memo(({ runSheetID, isChosen, hideHeader, ...body }: RunSheetProps) => {
  const [isVisible, ref] = useVisibleOnce(NEAR, NEAR, { inTurn: true, fromStart: isChosen });
  return (
    <article
      ref={ref}
      data-run={runSheetID}
      // On paper a run with twenty laps and its jobs is small enough for one sheet, also for one in letter format.
      className={cn(!isChosen && '[content-visibility:auto]', onPaper, 'print:[zoom:0.51]')}
      style={{ containIntrinsicSize: `auto ${HEIGHT}px` }}
    >
      {isVisible ? (
        <RunSheetErrorBoundary>
          <RunSheetContextProvider runSheetID={runSheetID}>
            <RunSheetCard hideHeader={hideHeader}>
              <Body {...body} />
            </RunSheetCard>
          </RunSheetContextProvider>
        </RunSheetErrorBoundary>
      ) : (
        <div style={{ height: HEIGHT }} />
      )}
    </article>
  );
});

const profileLink = (
  <Link to={profilePaths.getIndexPath()} className="underline">
    Profile Page
  </Link>
);

type BodyProps = Omit<RunSheetProps, 'runSheetID' | 'isChosen' | 'hideHeader'>;

function Body({ runSheetFolded = false, lapManual, overwriteBlocks, isRunCompare }: BodyProps) {
  const { isFolded, setIsFolded } = useFolded(runSheetFolded);
  const { data: style, hasRunSheetStyleAssigned, isLoading } = usePersonRunSheetStyle(isRunCompare);
  const blocks = overwriteBlocks ?? style?.blocks;
  return (
    <RunSheetContent
      style={style}
      overwriteBlocks={overwriteBlocks}
      isFolded={isFolded}
      setIsFolded={setIsFolded}
      lapManual={lapManual}
      isStyleLoading={isLoading}
      height={HEIGHT}
    >
      {!hasRunSheetStyleAssigned && (
        <WarningMessage
          classNames="my-2"
          text={
            choosesRunSheetStyle() ? (
              <>You have no Run Sheet Style assigned yet. Can you choose one on your {profileLink}.</>
            ) : (
              'You have no Run Sheet Style assigned yet. An administrator can choose one for you.'
            )
          }
        />
      )}
      {hasRunSheetStyleAssigned && blocks?.length === 0 && (
        <WarningMessage
          classNames="my-2"
          text={
            <>
              Your selected Run Sheet Style is empty. You can edit it under Settings - Run Sheet Styles, or assign a
              different one one on your {profileLink}.
            </>
          }
        />
      )}
    </RunSheetContent>
  );
}
