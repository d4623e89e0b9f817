/*
 * Offers one lap type in three ways: its icon can be dragged, a click on plus appends one lap, and
 * a right-click opens a field for a number of laps. The drag is only registered here, and the drag
 * context around it handles the drop. Appending goes through onAppend, with a count that is
 * checked first.
 */
import { useDraggable } from '@dnd-kit/core';
import { type KeyboardEvent, useState } from 'react';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { LapTypeIcon } from '../../runs/lap-types/LapTypeIcon.tsx';
import type { LapTypeEntry } from '../../runs/lap-types/lap-type-config.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { Plus } from '../../ui/icons.ts';
import { paletteId } from './palette-drag.ts';
import { MOST_LAPS_AT_ONCE } from './useLapSequenceEditorState.ts';

interface LapTypePaletteItemProps {
  lapType: EnumLapType;
  entry: LapTypeEntry;
  onAppend: (lapType: EnumLapType, count: number) => void;
}

/** "150" becomes 100 and "2.5" becomes 2; what doesn't begin with a number stays as it is typed. */
const cappedCount = (text: string) => {
  // Only the upper end is capped. "0" and "-3" pass through and are left to isValid, and an empty
  // text stays empty, so the field can be cleared while typing.
  const count = Number.parseInt(text, 10);
  return Number.isNaN(count) ? text : String(Math.min(count, MOST_LAPS_AT_ONCE));
};

/** A lap type that is dragged into the sequence, or put at its end. */
export function LapTypePaletteItem({ lapType, entry, onAppend }: LapTypePaletteItemProps) {
  // The ID is built by paletteId so that the editor can tell it from that of a lap. Ref and
  // listeners sit on the icon alone, so pressing plus starts no drag.
  const { setNodeRef, listeners, isDragging } = useDraggable({ id: paletteId(lapType), data: { lapType } });
  const [isCounting, setCounting] = useState(false);
  // Kept as text, because a number couldn't hold the empty field. It starts at 2, as a plain click
  // already adds one.
  const [count, setCount] = useState('2');
  // The pattern turns away "", "-3" and "2.5" before Number reads them; the range then turns away
  // "0".
  const isValid = /^\d+$/.test(count) && Number(count) >= 1 && Number(count) <= MOST_LAPS_AT_ONCE;

  function submit() {
    // Enter gets here even while the Add button is disabled.
    if (!isValid) return;
    onAppend(lapType, Number(count));
    setCounting(false);
    // Only a submit resets the count. After Escape or a loss of focus the typed number is still
    // there when the field is opened again.
    setCount('2');
  }

  function onKeyDown(event: KeyboardEvent) {
    // Other keys go on to the input untouched.
    if (event.key !== 'Enter' && event.key !== 'Escape') return;
    // Neither the form around it nor the dialog is meant.
    event.preventDefault();
    event.stopPropagation();
    if (event.key === 'Enter') submit();
    else setCounting(false);
  }

  return (
    <div className="relative flex min-w-16 flex-col items-center gap-0.5">
      <div className="flex items-center gap-0.5">
        <span
          ref={setNodeRef}
          {...listeners}
          title="Drag to insert at position"
          className={cn('inline-flex cursor-grab touch-none', isDragging && 'opacity-40')}
        >
          <LapTypeIcon lapType={lapType} lapConfig={entry} showToolTip size="md" />
        </span>
        <IconButton
          small
          icon={Plus}
          label={`Append ${lapType} at end (right-click for multiple)`}
          // Three quick clicks are three laps.
          addsOne={false}
          onClick={() => onAppend(lapType, 1)}
          onContextMenu={(event) => {
            // Stops the browser's context menu from covering the field.
            event.preventDefault();
            setCounting(true);
          }}
        />
      </div>
      <span className="max-w-full truncate text-2xs text-muted">{entry.name || lapType}</span>
      {isCounting && (
        // biome-ignore lint/a11y/noStaticElementInteractions: hears the focus leave the field inside
        <div
          className="absolute top-full left-0 z-10 flex w-32 items-center gap-1 rounded-sm border border-line bg-raised p-1 shadow-float"
          onBlur={({ currentTarget, relatedTarget }) => {
            // React's blur events bubble, so this also hears focus moving between the field and
            // the Add button, which must not close it. If focus goes nowhere, relatedTarget is
            // null, contains gives false and the field closes.
            if (!currentTarget.contains(relatedTarget)) setCounting(false);
          }}
        >
          <PlainInput
            type="number"
            min={1}
            step={1}
            size="sm"
            spacing="tight"
            aria-label={`Number of ${lapType} laps`}
            autoFocus
            selectOnFocus
            value={count}
            onChange={(text) => setCount(cappedCount(text))}
            onKeyDown={onKeyDown}
          />
          <Button condensed disabled={!isValid} onPointerDown={(event) => event.preventDefault()} onClick={submit}>
            Add
          </Button>
        </div>
      )}
    </div>
  );
}
