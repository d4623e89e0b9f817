import type { ReactNode, Ref } from 'react';
import { useProtocolDashboardContext } from '../../analysis/data/contexts.tsx';
import { useSessionDriverContext } from '../../runs/data/SessionDriverContext.tsx';
import { cn } from '../../ui/cn.ts';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { useIsLate } from '../../ui/useIsLate.ts';

interface AwaitedProps extends LateRunProps {
  isWaiting: boolean;
  ref?: Ref<HTMLDivElement>;
  /** Of the run before, until the next one is here. */
  children: ReactNode;
}

/**
 * Keeps what the run before shows, so that the tab keeps its place, but takes no entry for it. Where the next run is late,
 * nobody may take the old figures for its own: they go, and the tab says what it waits for.
 */
export function Awaited({ isWaiting, ref, children, ...run }: AwaitedProps) {
  const isLate = useIsLate(isWaiting);
  return (
    <>
      {isLate && <LateRun {...run} />}
      <div
        ref={ref}
        inert={isWaiting}
        className={cn('transition-opacity delay-150 inert:opacity-50', isLate && 'inert:opacity-0')}
      >
        {children}
      </div>
    </>
  );
}

interface LateRunProps {
  runSheetID: string | null;
  /** What of the run the tab shows: "the setup of " */
  part?: string;
}

function LateRun({ runSheetID, part = '' }: LateRunProps) {
  const loaded = useProtocolDashboardContext((data) => data.loadedRunSheets[runSheetID ?? '']?.runSheet);
  const listed = useSessionDriverContext().runSheets.find(({ _id }) => _id === runSheetID);
  const { NRunTiming, NRun } = listed ?? loaded ?? {};
  const number = NRunTiming || NRun;
  return (
    <div className="sticky top-0 z-10 h-0">
      <div className="pt-16">
        <LoadingIndicator text={`Loading ${part}${number ? `run ${number}` : 'the run'}`} />
      </div>
    </div>
  );
}
