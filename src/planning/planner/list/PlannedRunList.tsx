/*
 * Draws the runs of the chosen plan as a table that can be sorted by dragging, under a bar with
 * buttons to add, open and fold runs. The store gives ids and colours as one text, from which
 * `runs` and `ids` are made; the row groups, the drag order and the announcements are all derived
 * from these. Which runs are open and which times folded runs show is kept in local storage per
 * plan, while `near` lives only as long as the component. An added run goes through `useAddRun`,
 * which calls `open` once the server has given it an id.
 */
import { closestCenter, DndContext } from '@dnd-kit/core';
import { restrictToVerticalAxis } from '@dnd-kit/modifiers';
import { useCallback, useMemo, useState } from 'react';
import { useShallow } from 'zustand/react/shallow';
import { orderPlannedRuns } from '../../../api/edits/run-plans.ts';
import { useLocalStorage } from '../../../frame/base/storage.ts';
import { Button } from '../../../ui/Button.tsx';
import { CustomTooltipWrapper } from '../../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../../ui/cn.ts';
import { Toggle } from '../../../ui/form/Toggle.tsx';
import { GridStyledTable } from '../../../ui/grid/GridStyledTable.tsx';
import { Info, Plus } from '../../../ui/icons.ts';
import { placeIn, sayMoves } from '../../../ui/sayMoves.ts';
import { useDragCursor } from '../../../ui/useDragCursor.ts';
import { useFocusInList } from '../../../ui/useFocusInList.ts';
import { WarningMessage } from '../../../ui/WarningMessage.tsx';
import { newRun } from '../data/new-run.ts';
import { withWaiting } from '../data/waiting-runs.ts';
import { nextNumber, useIsEditable, useLatestRunPlanner, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { narrowest, narrowTable, rowOfWaiting, rowsOfRun, rowsToCome } from './planned-run-rows.tsx';
import { useAddRun } from './useAddRun.ts';
import { useDragOrder } from './useDragOrder.ts';
import { useIsAtLeast } from './useIsAtLeast.ts';

/**
 * By run id. An id that is missing counts as folded, so new runs need no entry.
 */
type OpenRuns = Readonly<Record<string, boolean>>;
/**
 * Defined outside the component so that the default is the same object on every render.
 */
const allFolded: OpenRuns = {};
/** So many runs are drawn at once; the others when one scrolls to them. */
const FIRST = 4;
/** px: 42 rem */
const ROOM_FOR_LAPS = 672;

/** The runs of the plan, one below the other. */
export function PlannedRunList() {
  const planID = useRunPlannerContext(({ runPlan }) => runPlan?._id ?? '');
  // As one text, so that a changed value of a run doesn't draw the list anew.
  const listed = useRunPlannerContext(({ runs }) =>
    runs.map(({ _id, backgroundColor }) => `${_id} ${backgroundColor ?? ''}`).join(),
  );
  // Two runs give "a1 #ff0000,b2 ", which becomes [['a1', '#ff0000'], ['b2', '']]. This relies on
  // ids and colours having neither commas nor spaces. The check for an empty text is needed
  // because ''.split(',') gives [''], which would draw one run without an id.
  const runs = useMemo(() => (listed ? listed.split(',').map((text) => text.split(' ')) : []), [listed]);
  const ids = useMemo(() => runs.map(([id]) => id), [runs]);
  // Called only in the click handler of Add Run, so the next number is worked out at the click and
  // not while drawing.
  const latest = useLatestRunPlanner();
  const isEditable = useIsEditable();

  const [openRuns, setOpenRuns] = useLocalStorage(`run-plan-runs-is-open-${planID}`, allFolded);
  const [isLive, setLive] = useLocalStorage(`run-plan-runs-show-live-${planID}`, false);
  // Works on the value before, so the callback needn't depend on `openRuns` and the rows can keep
  // it. The first toggle of an unknown id turns undefined into true.
  const toggle = useCallback(
    (runID: string) => setOpenRuns((before) => ({ ...before, [runID]: !before?.[runID] })),
    [setOpenRuns],
  );
  // Replaces the whole record instead of merging into it, so entries of runs that have left the
  // plan are dropped here.
  const setAll = (isOpen: boolean) => setOpenRuns(Object.fromEntries(ids.map((id) => [id, isOpen])));

  // Runs whose placeholder has come near the visible part, or that were just added. Ids are only
  // ever added, so a run once drawn doesn't turn back into a placeholder.
  const [near, setNear] = useState<ReadonlySet<string>>(new Set());
  // Copies the set, because React skips the update when it gets the same object back.
  const onNear = useCallback((runID: string) => setNear((before) => new Set(before).add(runID)), []);
  // The ref sits on the section, so the width of the whole panel decides, not that of a cell.
  // Until the first measurement it counts as wide.
  const [isWide, ref] = useIsAtLeast(ROOM_FOR_LAPS);
  const table = useFocusInList<HTMLDivElement>('tbody');
  const open = useCallback(
    (runID: string) => {
      // A run added at index 4 or later would otherwise first appear as a placeholder, with no
      // header or fields in which the person could go on.
      onNear(runID);
      setOpenRuns((before) => ({ ...before, [runID]: true }));
    },
    [onNear, setOpenRuns],
  );
  const { add, addedID } = useAddRun(planID, open);
  // Compared element by element, so a new array with the same waiting runs doesn't rebuild the
  // rows.
  const waiting = useRunPlannerContext(useShallow(({ waitingRuns }) => waitingRuns));
  const rowGroups = useMemo(() => {
    const rows = runs.map(([runID, backgroundColor], index) => {
      const isOpen = !!openRuns[runID];
      // Indexes 0 to 3 are drawn at once. The run at index 5 stays a placeholder of about its
      // later height until `onNear` puts its id into `near`, which makes this memo run again.
      if (index >= FIRST && !near.has(runID)) return rowsToCome(runID, isOpen, onNear);
      const isAdded = runID === addedID;
      return rowsOfRun({ runID, index, isOpen, isLive, isWide, isAdded, backgroundColor, toggle, add });
    });
    // The waiting rows come in after the index has been counted, so they neither use up the first
    // four places nor shift the alternating ground of the other rows.
    return withWaiting(rows, waiting, rowOfWaiting);
  }, [runs, openRuns, isLive, isWide, addedID, near, onNear, toggle, add, waiting]);

  // Called only when a drop really changes the order, with all ids: dragging a onto c in [a, b, c]
  // saves [b, c, a]. The empty catch keeps a failed write from becoming an unhandled rejection.
  const { draggedID, sensors, handlers } = useDragOrder(ids, (order) => {
    orderPlannedRuns(planID, order).catch(() => {});
  });
  useDragCursor(!!draggedID);
  // Screen readers hear the position counted from 1, so the third id is called "run 3" rather than
  // by its id.
  const announcements = sayMoves((id) => `run ${ids.indexOf(id) + 1}`, placeIn(ids));

  // Asks only for the ids of this plan, since the stored record can still hold open runs that are
  // gone.
  const isAnyOpen = ids.some((id) => openRuns[id]);
  return (
    <section ref={ref} aria-label="Planned runs" className="flex flex-col gap-2">
      <div className="sticky top-0 z-11 flex h-8 items-center gap-1 bg-page">
        <Button
          condensed
          primary
          addsOne
          icon={Plus}
          disabled={!isEditable}
          onClick={() => void add(newRun(nextNumber(latest())))}
        >
          Add Run
        </Button>
        <Button condensed onClick={() => setAll(true)}>
          Open all
        </Button>
        <Button condensed onClick={() => setAll(false)}>
          Collapse all
        </Button>
        {isEditable && ids.length > 0 && !isAnyOpen && (
          <WarningMessage
            level="yellow"
            condensed="px-2 py-0.5"
            classNames="mx-0 min-w-0"
            textSize="truncate"
            isFixed
            text="Please uncollapse runs to edit"
          />
        )}
      </div>
      <DndContext
        sensors={sensors}
        collisionDetection={closestCenter}
        modifiers={[restrictToVerticalAxis]}
        accessibility={{ announcements }}
        {...handlers}
      >
        <div {...table}>
          <GridStyledTable
            draggable
            stickyHeader
            betterRowSeperation
            rowTitle="planned-run"
            tableStyle={narrowTable}
            headerItems={[
              { label: '#', columnWidth: 'w-31 @max-[60rem]:w-auto @max-[36rem]:row-span-2 @max-[24rem]:hidden' },
              {
                label: <TimingHead isLive={isLive} setLive={setLive} />,
                columnWidth: cn('w-46 @max-[60rem]:w-auto', narrowest.timing),
              },
              { label: 'Pre/Post Actions', columnWidth: 'w-42 @max-[60rem]:hidden' },
              { label: 'Description', columnWidth: '@max-[60rem]:hidden' },
              { label: 'Fuel', columnWidth: cn('w-31 @max-[60rem]:w-auto', narrowest.fuel) },
              { label: 'Tyres', columnWidth: cn('w-44 @max-[60rem]:w-auto', narrowest.tyres) },
              {
                label: <span className="sr-only">Actions</span>,
                columnWidth: 'w-14 @max-[60rem]:w-auto @max-[24rem]:hidden',
              },
            ]}
            rowGroups={rowGroups}
          />
        </div>
      </DndContext>
    </section>
  );
}

const TIMING = 'Planned times in parenthesis. Actual times visible when linked to a run';

/**
 * The switch changes folded runs only; an open run shows planned and live times side by side.
 */
const TimingHead = ({ isLive, setLive }: { isLive: boolean; setLive: (isLive: boolean) => void }) => (
  <span className="flex items-center gap-1">
    Timing
    <CustomTooltipWrapper content={TIMING}>
      <Info size={12} role="img" aria-label={TIMING} />
    </CustomTooltipWrapper>
    <span className="ml-auto flex items-center gap-1">
      Plan
      <Toggle condensed label="Live times in folded runs" enabled={isLive} setEnabled={setLive} />
      Live
    </span>
  </span>
);
