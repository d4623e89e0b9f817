/*
 * Puts the palette, the lap grid and the badge under the pointer into one drag context, all
 * working on the same editor state. That state either comes from the caller as editorState or is
 * created here from value and onChange; both ways end in the same view. The race series goes to
 * the provider, and the view, the grid and its cells then ask for the lap type config without
 * naming a series, so they have to stay below it.
 */
import { DndContext, DragOverlay } from '@dnd-kit/core';
import { snapCenterToCursor } from '@dnd-kit/modifiers';
import type { ReactNode } from 'react';
import { LapSequenceEditorProvider } from '../../runs/lap-types/LapSequenceEditorProvider.tsx';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import { useLapTypeConfig } from '../../runs/lap-types/useLapTypeConfig.ts';
import { Button } from '../../ui/Button.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { placeIn, sayMoves } from '../../ui/sayMoves.ts';
import { useDragCursor } from '../../ui/useDragCursor.ts';
import { useFocusInList } from '../../ui/useFocusInList.ts';
import { LapSequenceGrid } from './LapSequenceGrid.tsx';
import { LapTypePaletteItem } from './LapTypePaletteItem.tsx';
import type { EditorLap } from './lap-sequence.ts';
import { GRID_ID, isFromPalette } from './palette-drag.ts';
import { type LapSequenceEditorState, useLapSequenceEditorState } from './useLapSequenceEditorState.ts';

interface Common {
  /** Stand before the Clear button. */
  actions?: ReactNode;
  /** Takes the place of clearing at once. */
  onClear?: () => void;
  /** Whose lap types there are. */
  raceSeriesID?: string | null;
}

interface OwnState extends Common {
  /** What it begins with. Later changes of it are the owner's own. */
  value: readonly (EditorLap | null)[];
  onChange: (laps: EditorLap[]) => void;
}

/**
 * The two forms are told apart by whether the key editorState is there, not by its value: passing
 * editorState as undefined still picks the caller's form. Leave the key out to get an own state.
 */
type LapSequenceEditorFieldProps = OwnState | (Common & { editorState: LapSequenceEditorState });

/** Builds a lap sequence from a palette of lap types. */
export const LapSequenceEditorField = (props: LapSequenceEditorFieldProps) => (
  <LapSequenceEditorProvider raceSeriesID={props.raceSeriesID ?? null}>
    {'editorState' in props ? <LapSequenceEditorView {...props} /> : <WithOwnState {...props} />}
  </LapSequenceEditorProvider>
);

/**
 * A component of its own because hooks can't be called conditionally: a caller that brings its
 * state doesn't get a second one created beside it.
 */
function WithOwnState({ value, onChange, ...rest }: OwnState) {
  const editorState = useLapSequenceEditorState({ initialLapSequence: value, onEditedLapSequenceChange: onChange });
  return <LapSequenceEditorView {...rest} editorState={editorState} />;
}

function LapSequenceEditorView({
  editorState: state,
  actions,
  onClear,
}: Common & { editorState: LapSequenceEditorState }) {
  const { activeDrag, activeLap, activePaletteLapType, overIndex } = state;
  useDragCursor(!!activeDrag);
  // The selector passes over disabled buttons, such as Clear while the sequence is empty.
  const controls = useFocusInList<HTMLDivElement>('button:enabled');
  const { lapTypeConfig } = useLapTypeConfig();
  const isEmpty = !state.editedLapSequence.length;
  // A type from the palette comes first, then the lap being moved, which counts as OUT if it has
  // no type. When nothing is dragged this is empty, and the overlay draws no badge.
  const draggedType = activePaletteLapType ?? (activeLap && (activeLap.lapType ?? 'OUT'));
  // Texts for screen readers: the first function names what is dragged, the second where it is.
  // Positions count from 1, so the item at index 1 is "lap 2". GRID_ID stands for the whole area
  // and not for a lap, and is therefore read as the end.
  const announcements = sayMoves(
    (id) => (isFromPalette(id) ? 'the lap type' : `lap ${state.items.indexOf(id) + 1}`),
    (id) => (id === GRID_ID ? 'at the end' : placeIn(state.items)(id)),
  );
  // Palette items, grid and cells register with this context, so they must be rendered inside it.
  // For the overlay, a dropAnimation of null switches the animation off after a drag from the
  // palette, while undefined keeps the library's default.
  return (
    <DndContext
      sensors={state.sensors}
      collisionDetection={state.collisionDetection}
      accessibility={{ announcements }}
      onDragStart={state.handleDragStart}
      onDragOver={state.handleDragOver}
      onDragEnd={state.handleDragEnd}
      onDragCancel={state.handleDragCancel}
    >
      <div {...controls} className="flex flex-col gap-2" data-sorting={activeDrag ? true : undefined}>
        <div className="flex flex-wrap items-center gap-2">
          {actions}
          <Button
            condensed
            destructive
            icon={Trash2}
            disabled={isEmpty}
            toolTip={isEmpty ? 'Lap sequence is already empty' : 'Clear laps'}
            onClick={onClear ?? (() => state.setEditedLapSequence([]))}
          >
            Clear
          </Button>
        </div>
        <div className="rounded-sm border border-line p-2">
          <p className="mb-2">
            Add lap types:{' '}
            <span className="text-muted">
              click '+' to append | right-click '+' to append multiple | drag icon to insert at position
            </span>
          </p>
          <div className="flex flex-wrap gap-x-1 gap-y-2">
            {[...lapTypeConfig].map(([lapType, entry]) => (
              <LapTypePaletteItem key={lapType} lapType={lapType} entry={entry} onAppend={state.appendLaps} />
            ))}
          </div>
        </div>
        <LapSequenceGrid state={state} />
      </div>
      <DragOverlay modifiers={[snapCenterToCursor]} dropAnimation={state.lastDragFromPalette ? null : undefined}>
        {draggedType && <DraggedBadge number={overIndex + 1} lapType={draggedType} isRinged={!!activePaletteLapType} />}
      </DragOverlay>
    </DndContext>
  );
}

/**
 * The view passes overIndex + 1: index 2 shows 3, and -1 arrives as 0, which is drawn as a blank.
 * The line for the number keeps its height either way, so the icon doesn't jump.
 */
interface DraggedBadgeProps {
  /** The lap that it would become; 0 for none */
  number: number;
  lapType: NonNullable<EditorLap['lapType']>;
  raceSeriesID?: string | null;
  /**
   * Sets a new lap from the palette apart from one that is only being moved.
   */
  isRinged?: boolean;
}

/** What follows the pointer while a lap is dragged. */
export const DraggedBadge = ({ number, lapType, raceSeriesID, isRinged }: DraggedBadgeProps) => (
  <div className="flex w-fit flex-col items-center">
    <span className="h-4 text-2xs font-semibold text-strong">{number || ''}</span>
    <LapTypeIcon
      lapType={lapType}
      raceSeriesID={raceSeriesID}
      size="md"
      classNames={isRinged ? 'ring-2 ring-accent' : undefined}
    />
  </div>
);
