/*
 * Lets the user choose sessions from a tree of all race series and translates between the tree's
 * entries and the stored choice. Inward, `chosenSessions` turns the stored choice into IDs;
 * outward, the entries are reduced to session IDs and stored either as a reference to the event's
 * own sessions or as an explicit list.
 */
import { useMemo } from 'react';
import { useAllSessionsFromRaceSeriesQuery } from '../../api/generated/operations/AllSessionsFromRaceSeries.ts';
import { present } from '../../domain/guards.ts';
import { TreeViewSkeleton } from '../../ui/domain/TreeViewSkeleton.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { leavesOf } from '../../ui/form/treeSelection.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import type { SelectedSessions } from '../config/report-config.ts';
import { bopSessionTree, chosenSessions, isOfEvent } from './bop-sessions.ts';
import type { ReportEvent } from './page-props.ts';

interface BopSessionSelectProps {
  event: ReportEvent;
  value: SelectedSessions;
  onChange: (sessions: SelectedSessions) => void;
}

export function BopSessionSelect({ event, value, onChange }: BopSessionSelectProps) {
  const { data } = useAllSessionsFromRaceSeriesQuery();
  // Holds the tree and the path of nodes to open at first; undefined until the query has data,
  // which shows the skeleton.
  const found = useMemo(() => data && bopSessionTree(data, event._id), [data, event._id]);
  const selection = useMemo(() => {
    const names = new Map(present(event.sessions).map(({ _id, name }) => [_id, name]));
    // Names are known only for sessions of this event, so one from elsewhere is labelled with its
    // ID.
    return chosenSessions(event, value).map((id) => ({ value: id, label: names.get(id) ?? id }));
  }, [event, value]);
  if (!found) return <TreeViewSkeleton items={[]} />;
  // Only leaves count as sessions. The handler below uses this set to drop entries for the
  // branches above them.
  const sessions = new Set(found.tree.flatMap((item) => leavesOf<TreeViewItemData>(item).map(({ value }) => value)));
  return (
    <TreeView
      key={event._id}
      label="Sessions of the balance of performance"
      data={found.tree}
      initiallyOpenNodes={found.path}
      overflowSelection
      labelAsPath
      value={selection}
      onChange={(entries) => {
        const sessionIds = entries.flatMap(({ value }) => (sessions.has(value) ? [value] : []));
        // A choice that `isOfEvent` accepts is stored without IDs, so it is resolved from the
        // event again each time it is read.
        onChange(isOfEvent(event, sessionIds) ? { source: 'current-event' } : { source: 'explicit', sessionIds });
      }}
    />
  );
}
