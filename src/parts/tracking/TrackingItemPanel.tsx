/*
 * Draws one tracking item of a part: its name and current value in a header, with buttons to reset
 * it, add a record or open its history. The current value comes from the snapshot and the table
 * from the history, both handed down by the parent. Both dialogs open with the same row of part ID
 * and item.
 */
import { useState } from 'react';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { Plus, Undo2 } from '../../ui/icons.ts';
import { useToolTip } from '../../ui/useToolTip.tsx';
import { ButtonDisclose } from '../frame/ButtonDisclose.tsx';
import { AddTrackingRecordDialog, type TrackedItem } from './AddTrackingRecordDialog.tsx';
import { ArrayValues } from './ArrayValues.tsx';
import { ResetTrackingRecordDialog } from './ResetTrackingRecordDialog.tsx';
import { TrackingRecordTable } from './TrackingRecordTable.tsx';
import { currentValueText, type TrackingItem, type TrackingRecord } from './tracking-texts.ts';

interface TrackingItemPanelProps extends TrackedItem {
  item: TrackingItem;
  /**
   * Null where the item has no current record; the value text is then worked out without one.
   */
  snapshot: TrackingRecord | null;
  /**
   * When empty, the button that opens the table is left out.
   */
  history: TrackingRecord[];
}

/** One thing that a part is tracked by: what it stands at, and the records behind that. */
export function TrackingItemPanel({ partID, item, snapshot, history }: TrackingItemPanelProps) {
  // Kept by each panel for itself, so opening one item's records leaves the others as they are.
  const [open, setOpen] = useState(false);
  // The hook gives the function that opens the dialog and the element to render; without that
  // element in the section below, a click would show nothing.
  const [onAdd, dialogs] = useRowDialog<TrackedItem>(AddTrackingRecordDialog);
  const [onReset, resetDialog] = useRowDialog<TrackedItem>(ResetTrackingRecordDialog);
  // Only an inactive item has something to explain. It is also dimmed and takes no new record,
  // while its history can still be opened.
  const tip = useToolTip({ content: item.active ? undefined : 'This tracking item is not active' });
  return (
    <section className={cn('border-t border-line-soft py-1', !item.active && 'opacity-60')}>
      <header className="flex flex-wrap items-center gap-2" {...tip.anchor}>
        <h3 className="font-medium text-strong">{item.name}</h3>
        {item.isArray ? (
          <ArrayValues item={item} record={snapshot} />
        ) : (
          <span className="tabular-nums">{currentValueText(item, snapshot)}</span>
        )}
        {item.resettable && (
          <IconButton icon={Undo2} label="Click to reset tracking record" onClick={() => onReset({ partID, item })} />
        )}
        <span className="ml-auto flex items-center gap-2">
          {history.length > 0 && (
            <ButtonDisclose open={open} setOpen={setOpen} sectionTitle={`${history.length} records`} />
          )}
          <Button condensed icon={Plus} disabled={!item.active} onClick={() => onAdd({ partID, item })}>
            New Record
          </Button>
        </span>
      </header>
      {open && <TrackingRecordTable partID={partID} item={item} history={history} />}
      {tip.toolTip}
      {dialogs}
      {resetDialog}
    </section>
  );
}
