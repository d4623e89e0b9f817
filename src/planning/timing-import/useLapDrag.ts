import {
  type DragEndEvent,
  type DragOverEvent,
  type DragStartEvent,
  KeyboardSensor,
  PointerSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable';
import { useRef, useState } from 'react';
import { keysOfButton } from '../../ui/SortableList.tsx';
import type { ImportedRun } from './imported-cars.ts';
import { importedRunAt, moveImportedLap, moveSelectedImportedLaps } from './imported-runs.ts';

type Runs = readonly ImportedRun[];

interface Drag {
  id: string;
  /** All selected laps move together. */
  isOfSelected: boolean;
  /** Index of the run where it would land */
  landing: number;
}

interface LapDragOptions {
  runs: Runs;
  selected: ReadonlySet<string>;
  clearSelection: () => void;
  change: (change: (runs: Runs) => Runs) => void;
}

/** Moves laps between runs: one lap goes along with the pointer, several wait until they are dropped. */
export function useLapDrag({ runs, selected, clearSelection, change }: LapDragOptions) {
  const [drag, setDrag] = useState<Drag>();
  /** Where the pointer was when a lap last changed its run. */
  const movedAt = useRef('');
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates, keyboardCodes: keysOfButton }),
  );

  function onDragStart({ active }: DragStartEvent) {
    const id = String(active.id);
    const isOfSelected = selected.size > 1 && selected.has(id);
    if (!isOfSelected) clearSelection();
    movedAt.current = '';
    setDrag({ id, isOfSelected, landing: importedRunAt(runs, id) });
  }

  function onDragOver({ over, delta }: DragOverEvent) {
    if (!drag || !over) return;
    const target = String(over.id);
    const landing = importedRunAt(runs, target);
    if (landing < 0) return;
    if (landing !== drag.landing) setDrag({ ...drag, landing });
    const place = `${delta.x} ${delta.y}`;
    // The columns grow and shrink, so that the next run may come to lie under a pointer that rests.
    if (drag.isOfSelected || landing === importedRunAt(runs, drag.id) || place === movedAt.current) return;
    movedAt.current = place;
    change((runs) => moveImportedLap(runs, drag.id, target));
  }

  function onDragEnd({ over }: DragEndEvent) {
    setDrag(undefined);
    if (!drag || !over || over.id === drag.id) return;
    const target = String(over.id);
    change((runs) =>
      drag.isOfSelected
        ? moveSelectedImportedLaps(runs, selected, drag.id, target)
        : moveImportedLap(runs, drag.id, target),
    );
  }

  return { drag, sensors, handlers: { onDragStart, onDragOver, onDragEnd, onDragCancel: () => setDrag(undefined) } };
}
