import { useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { CalendarCheck, CalendarPlus } from '../../ui/icons.ts';
import type { useEventContestantTyres } from '../creation/useEventContestantTyres.ts';
import type { TyreGridRow } from '../grid/tyre-grid-row.ts';

/** What the pool adds to a row. */
export interface PoolFields {
  assignedEventIDs: readonly string[];
  /** m, by the id of each session and event */
  runs: Readonly<Record<string, number>>;
}

export type PoolRow = TyreGridRow & PoolFields;

interface EventAssignmentToggleProps {
  data?: PoolRow;
  eventID: string;
  context: ReturnType<typeof useEventContestantTyres>;
}

/** Puts a tyre or a set on an event, and takes it off. */
export function EventAssignmentToggle({ data: row, eventID, context }: EventAssignmentToggleProps) {
  const [isBusy, setBusy] = useState(false);
  if (!row) return null;
  const isAssigned = row.assignedEventIDs.includes(eventID);

  async function change() {
    if (isBusy) return;
    setBusy(true);
    const ids = row?.isTyreSet ? { tyreSetIDs: [row._id] } : { tyreIDs: [row?._id ?? ''] };
    await (isAssigned ? context.unassignFromEvent : context.assignToEvent)({ eventID, ...ids });
    setBusy(false);
  }
  return (
    <IconButton
      icon={isAssigned ? CalendarCheck : CalendarPlus}
      label={isAssigned ? 'Remove from event' : 'Add to event'}
      aria-pressed={isAssigned}
      addsOne
      // Not `disabled`, which would take the focus from whoever goes on by key.
      aria-disabled={isBusy || undefined}
      className={cn(
        'align-middle',
        isAssigned ? 'text-success' : 'text-muted hover:text-success',
        isBusy && 'cursor-wait opacity-50',
      )}
      onClick={change}
    />
  );
}
