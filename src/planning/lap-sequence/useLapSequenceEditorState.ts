/*
 * Holds the edited laps beside the saved ones and turns the drag events of dnd-kit into changes of
 * them. Every change passes through one setter, which keeps a ref in step with the state and tells
 * the caller. A drag starts by storing what is dragged, the hover moves a ghost for palette items
 * only, and the end or a cancel clears the drag and settles the list. Collision detection runs in
 * between and decides which lap counts as hovered.
 */
import {
  type CollisionDetection,
  closestCenter,
  type DragEndEvent,
  type DragOverEvent,
  type DragStartEvent,
  KeyboardSensor,
  PointerSensor,
  pointerWithin,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import { sortableKeyboardCoordinates } from '@dnd-kit/sortable';
import { isEqual } from 'es-toolkit';
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { notNullish } from '../../domain/guards.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { keysOfButton } from '../../ui/SortableList.tsx';
import { type EditorLap, getLapIdentity, newLap } from './lap-sequence.ts';
import { dropLapType, GRID_ID, hoverWithLapType, isFromPalette, moveLap, withoutGhost } from './palette-drag.ts';

type Laps = readonly EditorLap[];
type GivenLaps = readonly (EditorLap | null)[] | null | undefined;

export const MOST_LAPS_AT_ONCE = 100;

interface Drag {
  id: string;
  fromPalette: boolean;
  lapType?: EnumLapType;
}

interface LapSequenceOptions {
  initialLapSequence: GivenLaps;
  onEditedLapSequenceChange?: (laps: EditorLap[]) => void;
}

/**
 * Gives a new array even for a list without gaps, and an empty one for null.
 */
const presentLaps = (laps: GivenLaps): EditorLap[] => (laps ?? []).filter(notNullish);
/** What counts as a change. */
const contentOf = (laps: Laps) => withoutGhost(laps).map(({ _id, lapType }) => [_id ?? null, lapType ?? null]);

/** A lap sequence that is being edited: its laps, whether they differ from what is saved, and the drags that move them. */
export function useLapSequenceEditorState({ initialLapSequence, onEditedLapSequenceChange }: LapSequenceOptions) {
  const [editedLapSequence, setLaps] = useState<Laps>(() => presentLaps(initialLapSequence));
  const [saved, setSaved] = useState<Laps>(editedLapSequence);
  const [activeDrag, setActiveDrag] = useState<Drag>();
  const [overId, setOverId] = useState<string>();
  const [lastDragFromPalette, setLastDragFromPalette] = useState(false);
  // A ref, because collision detection needs it at once and must not cause a redraw.
  const lastHoveredLap = useRef<string>(undefined);
  /** Also between two changes before the next drawing. */
  const latest = useRef(editedLapSequence);
  // Lets the setter below keep one identity and still call the newest callback.
  const notify = useRef(onEditedLapSequenceChange);
  useLayoutEffect(() => {
    notify.current = onEditedLapSequenceChange;
  });

  // An updater gets the laps of the ref, so two calls in one event build on each other. The same
  // array back means no change, and then neither state nor caller hears of it.
  const setEditedLapSequence = useCallback((next: Laps | ((laps: Laps) => Laps)) => {
    const laps = typeof next === 'function' ? next(latest.current) : next;
    if (laps === latest.current) return;
    latest.current = laps;
    setLaps(laps);
    notify.current?.(presentLaps(laps));
  }, []);

  const endDrag = useCallback(() => {
    lastHoveredLap.current = undefined;
    setActiveDrag(undefined);
    setOverId(undefined);
  }, []);

  const appendLaps = useCallback(
    (lapType: EnumLapType, count: number) => {
      // Both bounds are allowed: 1 and 100 pass, 0 and 101 only show the error.
      if (count < 1 || count > MOST_LAPS_AT_ONCE)
        return void showErrorNotification(`Invalid count. Must be between 1 and ${MOST_LAPS_AT_ONCE}.`);
      // Numbers go on from the present length: two laps added to four become 5 and 6.
      setEditedLapSequence((laps) => [
        ...laps,
        ...Array.from({ length: count }, (_, index) => newLap(lapType, laps.length + index + 1)),
      ]);
    },
    [setEditedLapSequence],
  );

  // Edited and saved laps get the same array, so the editor is not dirty afterwards.
  const resetEditorState = useCallback(
    (laps: GivenLaps) => {
      endDrag();
      const present = presentLaps(laps);
      setEditedLapSequence(present);
      setSaved(present);
    },
    [endDrag, setEditedLapSequence],
  );

  const collisionDetection = useCallback<CollisionDetection>((detection) => {
    const { active, droppableContainers } = detection;
    const hovered = pointerWithin(detection);
    // A keyboard drag has no pointer, so nothing is ever within it; the closest centre then finds
    // the target.
    if (!isFromPalette(String(active.id))) return hovered.length ? hovered : closestCenter(detection);
    // The area lies around the laps, so it would otherwise compete with the lap under the pointer.
    const laps = hovered.filter(({ id }) => id !== GRID_ID);
    if (laps.length) {
      lastHoveredLap.current = String(laps[0].id);
      return laps;
    }
    // Between two laps the last place is kept.
    if (!hovered.length) lastHoveredLap.current = undefined;
    // In a gap only the area is hovered, and without this the ghost would jump to the end. Outside
    // the area the ref was just cleared, so nothing is found.
    const last = droppableContainers.find(({ id }) => id === lastHoveredLap.current);
    return last ? [{ id: last.id }] : hovered;
  }, []);

  // A press that moves less than 6 pixels starts no drag and can still be a click.
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 6 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates, keyboardCodes: keysOfButton }),
  );

  function handleDragStart({ active }: DragStartEvent) {
    const id = String(active.id);
    const fromPalette = isFromPalette(id);
    lastHoveredLap.current = undefined;
    setActiveDrag({ id, fromPalette, lapType: active.data.current?.lapType });
    setLastDragFromPalette(fromPalette);
    // A lap begins over itself, a palette item over nothing yet.
    setOverId(fromPalette ? undefined : id);
  }

  function handleDragOver({ over }: DragOverEvent) {
    const id = over ? String(over.id) : undefined;
    setOverId(id);
    // Existing laps are not reordered while hovering; their move is made at the drop.
    if (activeDrag?.fromPalette) setEditedLapSequence((laps) => hoverWithLapType(laps, activeDrag.lapType, id));
  }

  function handleDragEnd({ over }: DragEndEvent) {
    // Clearing first is fine, as this closure still holds the drag from its own render.
    endDrag();
    if (!activeDrag) return;
    const { id, fromPalette, lapType } = activeDrag;
    const target = over ? String(over.id) : undefined;
    setEditedLapSequence((laps) => (fromPalette ? dropLapType(laps, lapType, target) : moveLap(laps, id, target)));
  }

  // Only a ghost has to go, since a dragged lap has not left its place.
  function handleDragCancel() {
    endDrag();
    setEditedLapSequence(withoutGhost);
  }

  const items = useMemo(() => editedLapSequence.map(getLapIdentity), [editedLapSequence]);
  // Only ids, lap types and their order count; a ghost or another lap number makes nothing dirty.
  const isDirty = useMemo(() => !isEqual(contentOf(editedLapSequence), contentOf(saved)), [editedLapSequence, saved]);
  return {
    activeDrag,
    activeLap: editedLapSequence.find((lap) => getLapIdentity(lap) === activeDrag?.id),
    activePaletteLapType: activeDrag?.fromPalette ? activeDrag.lapType : undefined,
    appendLaps,
    collisionDetection,
    editedLapSequence,
    handleDragCancel,
    handleDragEnd,
    handleDragOver,
    handleDragStart,
    isDirty,
    items,
    lastDragFromPalette,
    // Reads the ref, so a change that is not drawn yet is saved too.
    markEditedLapSequenceAsSaved: () => setSaved(withoutGhost(latest.current)),
    overIndex: overId === GRID_ID ? items.length - 1 : items.indexOf(overId ?? ''),
    resetEditorState,
    sensors,
    setEditedLapSequence,
  };
}

export type LapSequenceEditorState = ReturnType<typeof useLapSequenceEditorState>;
