/*
 * Draws the edited laps as sortable cells, ten to a row with a line in the middle, or a hint when
 * there are none. The area as a whole is a drop target under GRID_ID, beside the cells themselves.
 * Laps and items run in parallel, so items[index] must be the identity of laps[index]. Changes
 * made in a cell go straight to setEditedLapSequence.
 */
import { useDroppable } from '@dnd-kit/core';
import { rectSortingStrategy, SortableContext } from '@dnd-kit/sortable';
import { Fragment } from 'react';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { lapsText } from '../lapsText.ts';
import { LapSequenceGridCell } from './LapSequenceGridCell.tsx';
import { shouldRenderLapSequenceDividerColumn } from './lap-sequence.ts';
import { GRID_ID } from './palette-drag.ts';
import type { LapSequenceEditorState } from './useLapSequenceEditorState.ts';

interface LapSequenceGridProps {
  state: Pick<LapSequenceEditorState, 'editedLapSequence' | 'items' | 'setEditedLapSequence'>;
}

/** The laps in rows of ten. */
export function LapSequenceGrid({
  state: { editedLapSequence: laps, items, setEditedLapSequence },
}: LapSequenceGridProps) {
  // The ref is set on the empty area as well as on the filled one, so a first lap can be dropped
  // too.
  const { setNodeRef } = useDroppable({ id: GRID_ID });
  const { lapTypeConfig } = useLapTypeConfig();
  // An empty config can't tell known from unknown, so it raises no warning. Laps without a type
  // don't count as unknown.
  const isUnknown = lapTypeConfig.size > 0 && laps.some(({ lapType }) => lapType && !lapTypeConfig.has(lapType));
  if (!laps.length)
    return (
      <div ref={setNodeRef} className="rounded-sm border border-dashed border-line p-6 text-center text-muted">
        No laps yet - click a lap type above to add, or drag one into this area
      </div>
    );
  // The template has eleven columns, five laps, the line and five laps, and the line fills a grid
  // cell of its own. At index 5 it takes column 6 and the lap goes to column 7; index 10 opens the
  // next row. Change the template and the divider rule together, or the laps shift.
  return (
    <div ref={setNodeRef} className="rounded-sm border border-line p-2">
      <div className="mb-2 flex flex-wrap items-center gap-2">
        <span>
          Lap sequence: <strong className="text-strong">{lapsText(laps.length)}</strong>
          <span className="text-muted"> - drag to reorder - right-click for options</span>
        </span>
        {isUnknown && (
          <WarningMessage
            condensed="px-2 py-0.5"
            classNames="mx-0"
            textSize="text-xs"
            text="Sequence has laps assigned that aren't defined in this race series lap type config"
          />
        )}
      </div>
      <SortableContext items={items} strategy={rectSortingStrategy}>
        <div className="grid grid-cols-[repeat(5,minmax(2em,3em))_1em_repeat(5,minmax(2em,3em))] gap-y-2 text-md">
          {laps.map((lap, index) => (
            <Fragment key={items[index]}>
              {shouldRenderLapSequenceDividerColumn(index) && <span className="mx-auto w-px bg-line" />}
              <LapSequenceGridCell lap={lap} index={index} onChange={setEditedLapSequence} />
            </Fragment>
          ))}
        </div>
      </SortableContext>
    </div>
  );
}
