/*
 * Lets the laps of a run be dragged into order, added and removed in place. Drag, menu and add
 * button all end in one change function, which hands changeLaps an updater rather than a finished
 * list. During a drag the laps keep their stored order while the projected ids supply the numbers
 * to show; the drop then turns the new id order into a sort of the laps.
 */
import { closestCenter, DndContext, DragOverlay } from '@dnd-kit/core';
import { snapCenterToCursor } from '@dnd-kit/modifiers';
import { rectSortingStrategy, SortableContext } from '@dnd-kit/sortable';
import { Fragment, useCallback, useMemo, useRef, useState } from 'react';
import type { EnumLapType } from '../../../api/generated/enumerations/EnumLapType.ts';
import { reasonOf } from '../../../api/reasonOf.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { IconButton } from '../../../ui/Button.tsx';
import { FloatingPopup } from '../../../ui/FloatingPopup.tsx';
import { Plus } from '../../../ui/icons.ts';
import { placeIn, sayMoves } from '../../../ui/sayMoves.ts';
import { useDragCursor } from '../../../ui/useDragCursor.ts';
import { DraggedBadge } from '../../lap-sequence/LapSequenceEditorField.tsx';
import { LapTypePickerGrid } from '../../lap-sequence/LapTypePickerGrid.tsx';
import {
  type EditorLap,
  getLapIdentity,
  newLap,
  shouldRenderLapSequenceDividerColumn,
} from '../../lap-sequence/lap-sequence.ts';
import { changeLaps } from '../data/newest-laps.ts';
import { useDragOrder } from '../list/useDragOrder.ts';
import { useLatestRunPlanner, useRunPlannerContext } from '../RunPlannerContext.tsx';
import { RunPlanLapChip } from './RunPlanLapChip.tsx';
import { useRunLaps } from './useRunLaps.ts';

const LAP_SEQUENCE_MINI_MAX_LAPS_PER_ROW = 40;
/**
 * Asked for the index of each lap, and once more with the number of laps, which is the place of
 * the add button. So a divider can also stand right before that button.
 */
const hasDivider = (index: number) => shouldRenderLapSequenceDividerColumn(index, LAP_SEQUENCE_MINI_MAX_LAPS_PER_ROW);
const Divider = () => <span className="w-px shrink-0 self-stretch bg-line" />;

/** The laps of a run on one line, where they are put in order, added and removed. */
export function SortableLaps({ runID }: { runID: string }) {
  const laps = useRunLaps(runID);
  const raceSeriesID = useRunPlannerContext(({ raceSeriesID }) => raceSeriesID);
  const latest = useLatestRunPlanner();
  // The plan id is read when the change is made, so it needn't be a dependency. The function stays
  // the same while latest and runID do, which lets the memoised chips skip renders.
  const change = useCallback(
    (next: (laps: readonly EditorLap[]) => readonly EditorLap[]) =>
      changeLaps(latest().runPlan?._id ?? '', runID, next),
    [latest, runID],
  );
  // For callers that don't wait, the drop and the chip menu: it catches the rejection, which would
  // otherwise surface as unhandled. append awaits change itself because it shows a notice of its
  // own.
  const start = useCallback((next: Parameters<typeof change>[0]) => void change(next).catch(() => {}), [change]);
  // The same identities serve as sortable ids, React keys and positions in projected, so they must
  // be unique within the sequence.
  const ids = useMemo(() => laps.map(getLapIdentity), [laps]);
  const { draggedID, projected, sensors, handlers } = useDragOrder(ids, (order) => {
    // A lap that a colleague has added meanwhile comes last.
    const places = new Map(order.map((id, place) => [id, place]));
    // An order of [c, a, b] gives c 0, a 1 and b 2, and a lap that isn't in it gets 3.
    const placeOf = (lap: EditorLap) => places.get(getLapIdentity(lap)) ?? order.length;
    // Sorts the laps that the updater receives instead of storing the dragged list, so a lap
    // removed meanwhile doesn't come back. The sort is stable: several laps unknown to the order
    // keep their sequence among themselves.
    start((laps) => laps.toSorted((a, b) => placeOf(a) - placeOf(b)));
  });
  useDragCursor(!!draggedID);
  // Undefined while nothing is dragged, and also if the dragged lap disappears meanwhile; the
  // overlay is then empty.
  const dragged = laps.find((lap) => getLapIdentity(lap) === draggedID);

  async function append(lapType: EnumLapType) {
    try {
      // The number of the new lap counts from 1 and is taken from the laps in the updater, not
      // from those drawn: after 4 laps it is 5.
      await change((laps) => [...laps, newLap(lapType, laps.length + 1)]);
    } catch (error) {
      showErrorNotification(`Unable to append lap: ${reasonOf(error)}`);
    }
  }
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      accessibility={{ announcements: sayMoves((id) => `lap ${ids.indexOf(id) + 1}`, placeIn(ids)) }}
      {...handlers}
    >
      <SortableContext items={ids} strategy={rectSortingStrategy}>
        {laps.map((lap, index) => (
          <Fragment key={ids[index]}>
            {hasDivider(index) && <Divider />}
            <RunPlanLapChip
              lap={lap}
              displayIndex={projected.indexOf(ids[index])}
              lapIndex={index}
              raceSeriesID={raceSeriesID}
              onChange={start}
            />
          </Fragment>
        ))}
      </SortableContext>
      {hasDivider(laps.length) && <Divider />}
      <AddLap raceSeriesID={raceSeriesID} append={append} />
      <DragOverlay modifiers={[snapCenterToCursor]}>
        {dragged && (
          <DraggedBadge
            number={projected.indexOf(draggedID ?? '') + 1}
            lapType={dragged.lapType ?? 'OUT'}
            raceSeriesID={raceSeriesID}
          />
        )}
      </DragOverlay>
    </DndContext>
  );
}

interface AddLapProps {
  raceSeriesID: string | null;
  /**
   * Nothing is awaited here, so the function passed in has to deal with its own failures, as
   * append does.
   */
  append: (lapType: EnumLapType) => void;
}

function AddLap({ raceSeriesID, append }: AddLapProps) {
  const [isOpen, setOpen] = useState(false);
  // The popup is placed by the span around the button, which holds the popup as well.
  const button = useRef<HTMLSpanElement>(null);
  return (
    <span ref={button} className="shrink-0">
      <IconButton icon={Plus} label="Add a lap" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)} />
      {isOpen && (
        <FloatingPopup open floatingPositionRef={button} label="Add a lap" onClickOutside={() => setOpen(false)}>
          <LapTypePickerGrid
            variant="compact"
            raceSeriesID={raceSeriesID}
            onSelectLapType={(lapType) => {
              // Closed before the lap is appended, so the picker doesn't stay open during the
              // write.
              setOpen(false);
              append(lapType);
            }}
          />
        </FloatingPopup>
      )}
    </span>
  );
}
