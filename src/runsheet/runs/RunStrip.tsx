import { type ReactNode, useEffect, useRef } from 'react';
import type { RunSummary } from '../data/SessionDriverContext.tsx';
import { RunSheetTab } from './RunSheetTab.tsx';
import { RunSheetTabContextProvider } from './RunSheetTabContext.tsx';

interface RunStripProps {
  runSheets: readonly RunSummary[];
  /** Id of the chosen run. */
  selectedRun?: string;
  setSelectedRun: (runSheetID: string) => void;
  /** What stands after the last run. */
  children?: ReactNode;
}

/** The runs of a session side by side, the latest in sight. */
export function RunStrip({ runSheets, selectedRun, setSelectedRun, children }: RunStripProps) {
  const strip = useRef<HTMLDivElement>(null);
  const count = runSheets.length;
  useEffect(() => {
    if (count) strip.current?.scrollTo({ left: strip.current.scrollWidth });
  }, [count]);
  return (
    <div ref={strip} className="flex shrink-0 gap-1 overflow-x-auto border-b border-line p-1 print:hidden">
      {runSheets.map((runSheet, index) => (
        <RunSheetTabContextProvider key={runSheet._id} runSheet={runSheet}>
          <RunSheetTab
            runSheet={runSheet}
            runSheetID={runSheet._id}
            index={index}
            selectedRun={selectedRun}
            setSelectedRun={setSelectedRun}
            trackTZ={runSheets[0].session?.event?.track?.timeZone}
          />
        </RunSheetTabContextProvider>
      ))}
      {children}
    </div>
  );
}
