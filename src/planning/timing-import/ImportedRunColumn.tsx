/*
 * Draws one imported run as a column: a header with the run's actions above its laps, which can be
 * sorted and take drops from other runs. Laps are split into groups, and a group mounts its rows
 * only while it is near the visible area, so that long runs stay cheap to drag in. The selection
 * and the row callbacks pass through the column to the groups, which turn the shared selection
 * into plain flags for each row.
 */
import { useDroppable } from '@dnd-kit/core';
import { SortableContext, type SortingStrategy, verticalListSortingStrategy } from '@dnd-kit/sortable';
import { chunk } from 'es-toolkit';
import { type ComponentProps, memo, useMemo } from 'react';
import { timeString } from '../../domain/time.ts';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { Plus, Trash2 } from '../../ui/icons.ts';
import { useFocusInList } from '../../ui/useFocusInList.ts';
import { useIsNear } from '../../ui/useIsNear.ts';
import { lapsText } from '../lapsText.ts';
import { ImportedLapRow } from './ImportedLapRow.tsx';
import { type ImportedLap, type ImportedRun, importedLapId } from './imported-cars.ts';
import { bestLapTime, importedRunDropId } from './imported-runs.ts';

/**
 * Taken from the row's own props, so that the callbacks handed down through column and group can't
 * drift away from what the row expects.
 */
type RowProps = Pick<ComponentProps<typeof ImportedLapRow>, 'onClick' | 'onRemove'>;

interface ImportedRunColumnProps extends RowProps {
  run: ImportedRun;
  index: number;
  isOnly: boolean;
  /** A dragged lap would land here. */
  isLanding: boolean;
  selected: ReadonlySet<string>;
  /** All selected laps are being dragged. */
  isMovingSelected: boolean;
  onInsertBefore: (index: number) => void;
  onRemoveRun: (index: number) => void;
}

/**
 * Shifts no row while a whole selection is dragged. The usual strategy makes room for a single
 * lap, which would mislead when several laps land together.
 */
const inPlace: SortingStrategy = () => null;
/** So many laps are drawn, or left out, together. */
const GROUP = 10;

/**
 * Whatever isn't named here ends up in rows and goes on to each group: the selection, onClick and
 * onRemove. A new selection set draws every column again, but a memoized lap row is skipped as
 * long as its own flags and callbacks stay the same.
 */
export const ImportedRunColumn = memo(
  ({
    run,
    index,
    isOnly,
    isLanding,
    isMovingSelected,
    onInsertBefore,
    onRemoveRun,
    ...rows
  }: ImportedRunColumnProps) => {
    const list = useFocusInList<HTMLDivElement>('[role=listitem]');
    // Makes the whole column a drop target besides its laps. Without it an empty run would have
    // nothing to drop on.
    const { setNodeRef } = useDroppable({ id: importedRunDropId(index) });
    // Lists all laps, also those whose rows aren't mounted, so that the order is complete for
    // sorting. The array stays the same one until the laps change.
    const ids = useMemo(() => run.laps.map(importedLapId), [run.laps]);
    const best = bestLapTime(run.laps);
    // Only words the label: the first run (index 0) names the next run, and any later one the
    // previous. The laps are moved by removeImportedRun, so the two have to follow the same rule.
    const heir = index ? 'previous' : 'next';
    return (
      <section
        ref={setNodeRef}
        aria-label={`Run ${run.NRun}`}
        className={cn('min-w-0 rounded-sm border border-line bg-page', isLanding && 'border-accent ring-1 ring-accent')}
      >
        <header className="flex h-7 items-center gap-2 border-b border-line bg-surface px-2">
          <strong className="text-strong">Run {run.NRun}</strong>
          <span className="text-muted">{lapsText(run.laps.length)}</span>
          {best !== undefined && <span className="min-w-0 truncate">Best {timeString(best)}</span>}
          <span className="ml-auto flex">
            <IconButton
              icon={Plus}
              label="Insert an empty run before this run"
              addsOne
              onClick={() => onInsertBefore(index)}
            />
            <IconButton
              icon={Trash2}
              label={isOnly ? 'The last run cannot be removed' : `Remove the run. Its laps go to the ${heir} run.`}
              disabled={isOnly}
              onClick={() => onRemoveRun(index)}
            />
          </span>
        </header>
        <SortableContext items={ids} strategy={isMovingSelected ? inPlace : verticalListSortingStrategy}>
          {/* biome-ignore lint/a11y/useSemanticElements: see the rows */}
          <div role="list" {...list}>
            {chunk([...run.laps], GROUP).map((laps, place) => (
              <LapGroup key={place} laps={laps} isMovingSelected={isMovingSelected} {...rows} />
            ))}
          </div>
        </SortableContext>
        {!run.laps.length && <p className="px-2 py-3 text-center text-muted">Drop laps here</p>}
      </section>
    );
  },
);

interface LapGroupProps extends RowProps {
  laps: readonly ImportedLap[];
  selected: ReadonlySet<string>;
  isMovingSelected: boolean;
}

/** A race has 800 laps, and each that is drawn makes a drag slower. */
function LapGroup({ laps, selected, isMovingSelected, ...row }: LapGroupProps) {
  // The reserved height holds the place of rows that aren't mounted. A run of 23 laps has groups
  // of 10, 10 and 3, which keep 240, 240 and 72 pixels. Without it the groups left out would
  // collapse, the scroll height would jump, and far groups would move near and be drawn after all.
  const [isNear, ref] = useIsNear(120);
  return (
    <div role="none" ref={ref} style={{ minHeight: 24 * laps.length }}>
      {isNear &&
        laps.map((lap) => {
          const id = importedLapId(lap);
          // The set is reduced to a boolean here, before the memoized row. Given the set itself,
          // every mounted row would be redrawn at each click.
          const isSelected = selected.has(id);
          return (
            <ImportedLapRow
              key={id}
              lap={lap}
              isSelected={isSelected}
              isMoving={isSelected && isMovingSelected}
              {...row}
            />
          );
        })}
    </div>
  );
}
