/*
 * Lets the user regroup one car's imported laps: select, drag and remove laps, and add, insert or
 * remove runs. The runs belong to the parent. Each edit is sent up as a function of the current
 * runs, and the result comes back as a new car, while the selection lives here and ends when
 * another car is connected. The drag logic comes from useLapDrag, whose state decides which column
 * is marked, which rows fade and what follows the pointer.
 */
import { closestCorners, DndContext, DragOverlay } from '@dnd-kit/core';
import { useCallback, useEffect, useRef, useState } from 'react';
import { Button } from '../../ui/Button.tsx';
import { Plus, Trash2, Undo2 } from '../../ui/icons.ts';
import { placeIn, sayMoves } from '../../ui/sayMoves.ts';
import { useDragCursor } from '../../ui/useDragCursor.ts';
import { useFocusInList } from '../../ui/useFocusInList.ts';
import { lapsText } from '../lapsText.ts';
import { DraggedLap } from './ImportedLapRow.tsx';
import { ImportedRunColumn } from './ImportedRunColumn.tsx';
import { type ImportedCar, type ImportedRun, importedLapId } from './imported-cars.ts';
import {
  addImportedRun,
  importedRunAt,
  insertImportedRunBefore,
  removeEmptyImportedRuns,
  removeImportedLaps,
  removeImportedRun,
} from './imported-runs.ts';
import { afterClick, noLaps } from './lap-selection.ts';
import { useLapDrag } from './useLapDrag.ts';

/**
 * Describes a change as a function from the runs to the new runs. Two edits in quick succession
 * can thus build on each other, where two finished lists would overwrite one another.
 */
type ChangeRuns = (change: (runs: readonly ImportedRun[]) => readonly ImportedRun[]) => void;

interface ImportedRunEditorProps {
  /** As it is edited */
  car?: ImportedCar;
  /** The same as the file has it */
  importedCar?: ImportedCar;
  /** Gets what becomes of the newest runs. */
  onChange: ChangeRuns;
}

/** Corrects how a timing file has split a car's laps into runs. */
export const ImportedRunEditor = ({ car, ...rest }: ImportedRunEditorProps) =>
  car ? (
    // Another car begins without a selection.
    <Editor key={car.startNumber} car={car} {...rest} />
  ) : (
    <p className="py-2 text-muted">Connect an imported car to edit its runs.</p>
  );

/**
 * Mounted anew for each start number, so a selection can't refer to laps of a different car. Reset
 * is disabled as long as car and importedCar are the same object, so an edit has to replace the
 * car and not alter it in place.
 */
function Editor({ car, importedCar, onChange }: ImportedRunEditorProps & { car: ImportedCar }) {
  const { startNumber, runs } = car;
  const [selection, setSelection] = useState(noLaps);
  const { drag, sensors, handlers } = useLapDrag({
    runs,
    selected: selection.ids,
    // Handed over because the drag hook doesn't own the selection but may have to end it.
    clearSelection: () => setSelection(noLaps),
    change: onChange,
  });
  useDragCursor(!!drag);
  const actions = useFocusInList<HTMLDivElement>('button:enabled');
  const columns = useFocusInList<HTMLDivElement>(':scope > *');

  // Lets the callbacks below keep their identity over all renders and still reach the current runs
  // and onChange. The page passes a new onChange function at each render. If the callbacks
  // depended on it directly, memoized columns and rows would be redrawn every time.
  const latest = useRef({ runs, onChange });
  // Has no dependency list on purpose, as it must run after every render. The ref is thus up to
  // date once a render is committed, in time for the next click or key.
  useEffect(() => {
    latest.current = { runs, onChange };
  });
  const change = useCallback<ChangeRuns>((next) => latest.current.onChange(next), []);
  // Ctrl and Cmd count alike as adding. The runs are needed for a Shift click, since a range
  // follows the order in which the laps stand now, also after laps have been moved.
  const click = useCallback(
    (id: string, { ctrlKey, metaKey, shiftKey }: { ctrlKey: boolean; metaKey: boolean; shiftKey: boolean }) =>
      setSelection((before) =>
        afterClick(before, id, { adds: ctrlKey || metaKey, isRange: shiftKey }, latest.current.runs),
      ),
    [],
  );
  // The id has to leave the selection together with the lap. Otherwise the number of selected
  // laps, and the text of a drag, would go on counting a lap that is gone.
  const removeLap = useCallback(
    (id: string) => {
      change((runs) => removeImportedLaps(runs, new Set([id])));
      setSelection(({ ids, anchor }) => ({ ids: new Set([...ids].filter((one) => one !== id)), anchor }));
    },
    [change],
  );
  const insertBefore = useCallback((index: number) => change((runs) => insertImportedRunBefore(runs, index)), [change]);
  const removeRun = useCallback((index: number) => change((runs) => removeImportedRun(runs, index)), [change]);

  // Counts runs without laps, for the button that removes them. With 12, 0 and 0 laps it says 2,
  // and with none empty the button isn't shown.
  const empty = runs.filter(({ laps }) => !laps.length).length;
  // Looks the lap up by its id in all runs, because it may stand in any of them. It is used for
  // the overlay only when a single lap is dragged, as a moved selection shows its number of laps
  // instead.
  const dragged = drag && runs.flatMap(({ laps }) => laps).find((lap) => importedLapId(lap) === drag.id);
  const isMovingSelected = !!drag?.isOfSelected;
  // Gives screen readers the words for a drag. A lap that belongs to a selection of several is
  // announced as that number of laps. Any other is named by its id, with the first hyphen read as
  // a space.
  const announcements = sayMoves(
    (id) => (selection.ids.size > 1 && selection.ids.has(id) ? lapsText(selection.ids.size) : id.replace('-', ' ')),
    (id) => {
      // The id can be that of a lap or of a column. For a lap the text names the run and the place
      // in it. For a column, as with an empty run, no lap matches and the text ends after the run
      // number.
      const run = runs[importedRunAt(runs, id)];
      const place = run?.laps.some((lap) => importedLapId(lap) === id) && placeIn(run.laps.map(importedLapId))(id);
      return `in run ${run?.NRun}${place ? `, ${place}` : ''}`;
    },
  );
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears a key that is pressed on one of its laps
    <div
      className="flex flex-col gap-2"
      onKeyDown={({ key }) => {
        // During a drag Escape cancels the drag, and the selection has to outlast that, so that
        // the same laps can be picked up again. Only without a drag does the key clear it.
        if (key === 'Escape' && !drag) setSelection(noLaps);
      }}
    >
      <div {...actions} className="flex flex-wrap items-center gap-2">
        <h3 className="mr-2 text-md font-semibold text-strong">Edit imported runs of car #{startNumber}</h3>
        <Button condensed icon={Plus} onClick={() => change(addImportedRun)}>
          Add run
        </Button>
        <Button
          condensed
          icon={Undo2}
          toolTip="Undo all changes to the runs and laps of this car since the import"
          disabled={!importedCar || importedCar === car}
          onClick={() => importedCar && change(() => importedCar.runs)}
        >
          Reset
        </Button>
        {selection.ids.size > 0 && (
          <span>
            {selection.ids.size} selected{' '}
            <button type="button" className="text-accent underline" onClick={() => setSelection(noLaps)}>
              Clear
            </button>
          </span>
        )}
        {empty > 0 && (
          <Button condensed icon={Trash2} onClick={() => change(removeEmptyImportedRuns)}>
            Remove empty runs ({empty})
          </Button>
        )}
      </div>
      <p className="text-xs text-muted">
        Click a lap to select it. Ctrl or Cmd + click adds a lap, Shift + click adds a range. Drag a selected lap to
        move all selected laps.
      </p>
      <DndContext sensors={sensors} collisionDetection={closestCorners} accessibility={{ announcements }} {...handlers}>
        <div
          {...columns}
          data-sorting={drag ? true : undefined}
          className="grid grid-cols-[repeat(auto-fill,minmax(324px,1fr))] items-start gap-2"
        >
          {runs.map((run, index) => (
            <ImportedRunColumn
              key={index}
              run={run}
              index={index}
              isOnly={runs.length === 1}
              isLanding={drag?.landing === index}
              selected={selection.ids}
              isMovingSelected={isMovingSelected}
              onClick={click}
              onRemove={removeLap}
              onInsertBefore={insertBefore}
              onRemoveRun={removeRun}
            />
          ))}
        </div>
        <DragOverlay dropAnimation={isMovingSelected ? null : undefined}>
          {isMovingSelected ? (
            <div className="w-fit rounded-sm border border-accent bg-raised px-2 py-1 font-semibold shadow-float">
              {lapsText(selection.ids.size)}
            </div>
          ) : (
            dragged && <DraggedLap lap={dragged} />
          )}
        </DragOverlay>
      </DndContext>
    </div>
  );
}
