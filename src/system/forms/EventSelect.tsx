import { useMemo } from 'react';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import { eventsToChoose } from '../../runs/setup-trees.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';

type EventSelectProps = {
  /** The id of the chosen event. */
  value: string | null | undefined;
  onChange: (eventID: string | null) => void;
  isReadOnly?: boolean;
  condensed?: boolean;
  /** name for assistive technology */
  label?: string;
};

const noEvents: TreeViewItemData[] = [];

/** One event out of all championships, shown with its series and season. */
export function EventSelect({ value, onChange, label = 'Event', ...look }: EventSelectProps) {
  const events = useGetRaceSeriesListWithSeasonsAndEventsQuery(undefined, { select: eventsToChoose });
  // Of an event in the tree its own name counts. A configuration may name one that is gone, or of another server.
  const unknown = events.data ? 'Unknown event' : '';
  const selection = useMemo(() => (value ? [{ value, label: unknown }] : []), [value, unknown]);
  return (
    <TreeView
      isSingle
      labelAsPath
      label={label}
      data={events.data ?? noEvents}
      value={selection}
      onChange={(chosen) => onChange(chosen.at(-1)?.value ?? null)}
      emptyMessage={dataStateText(events, 'No events yet')}
      {...look}
    />
  );
}
