/*
 * Draws one imported car as a list item with a radio button that connects it and its runs as chips
 * that can be dragged into another order. It holds no runs itself: a drop goes up through
 * changeRuns as a function, and the new order comes back in the car prop. The chips are mounted
 * only once the card has been visible, while the radio button is there from the start.
 */
import { memo, useId } from 'react';
import { cn } from '../../ui/cn.ts';
import { type SortableHandle, SortableList } from '../../ui/SortableList.tsx';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import type { ImportedCar, ImportedRun } from './imported-cars.ts';
import { bestLapTime, importedRunKey, reorderImportedRuns } from './imported-runs.ts';
import { RunSummaryChip } from './RunSummaryChip.tsx';

interface ImportedCarCardProps {
  car: ImportedCar;
  isConnected: boolean;
  onConnect: (startNumber: string) => void;
  /**
   * Takes a function and not a finished list, so that a change is worked out from the runs it is
   * given and not from those this card was last drawn with.
   */
  changeRuns: (startNumber: string, change: (runs: readonly ImportedRun[]) => readonly ImportedRun[]) => void;
}

/** A car of the file with its runs, which are put in order here. */
export const ImportedCarCard = memo(({ car, isConnected, onConnect, changeRuns }: ImportedCarCardProps) => {
  const { startNumber, runs } = car;
  // Gives each card a radio group of its own. Which card is checked therefore follows from
  // isConnected alone, and the browser doesn't uncheck the others by itself.
  const name = useId();
  // A race has fifty cars with dozens of runs.
  const [isVisible, ref] = useVisibleOnce(200, 600);
  return (
    <li
      ref={ref}
      className={cn('rounded-sm border border-line p-2', isConnected && 'border-accent ring-1 ring-accent')}
    >
      <label className="flex w-fit items-center gap-2 font-semibold text-strong">
        <input
          type="radio"
          name={name}
          checked={isConnected}
          onChange={() => onConnect(startNumber)}
          className="accent-accent-fill"
        />
        #{startNumber}
        {isConnected && <span className="text-xs font-normal text-accent">connected</span>}
      </label>
      <div className="mt-1 min-h-15">
        {isVisible && (
          <SortableList<ImportedRun>
            horizontal
            wraps
            className="gap-1"
            items={runs}
            getId={importedRunKey}
            getName={({ NRun }) => `run ${NRun}`}
            onReorder={(_, from, to) => changeRuns(startNumber, (runs) => reorderImportedRuns(runs, from, to))}
            renderItem={(run, _, handle) => <ImportedRunChip run={run} handle={handle} />}
          />
        )}
      </div>
    </li>
  );
});

/**
 * The handle's props are spread on the button, so the whole chip can be grabbed. Its touch-none
 * class keeps a touch from scrolling the page in place of dragging. A run without laps has no
 * first lap, so its start is undefined and the chip shows a dash there.
 */
const ImportedRunChip = ({ run, handle }: { run: ImportedRun; handle: SortableHandle }) => (
  <button type="button" {...handle} className="block cursor-grab touch-none rounded-sm hover:brightness-95">
    <RunSummaryChip NRun={run.NRun} start={run.laps[0]?.tDay} lapCount={run.laps.length} best={bestLapTime(run.laps)} />
  </button>
);
