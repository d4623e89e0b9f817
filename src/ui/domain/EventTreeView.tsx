/*
 * Loads the events and offers them as a tree, whose selection lives with the caller: it comes in
 * by `context` and each change goes back there. Until the tree can be drawn, a skeleton or a line
 * of text takes its place.
 */
import { dataStateText } from '../DataState.tsx';
import { TreeView } from '../form/TreeView.tsx';
import type { SelectedEntry } from '../form/treeViewSelection.ts';
import { TreeViewSkeleton } from './TreeViewSkeleton.tsx';
import { useFetchAndPrepareEventData } from './useFetchAndPrepareEventData.ts';

type EventSelection = {
  selectedEvents: readonly SelectedEntry[];
  setSelectedEvents: (events: SelectedEntry[]) => void;
};

/** Chooses events across all championships. */
export function EventTreeView({ context }: { context: EventSelection }) {
  const { data, error, isLoading } = useFetchAndPrepareEventData();
  if (isLoading) return <TreeViewSkeleton className="w-full" items={[]} />;
  // An error counts only when there are no events: those at hand are drawn even if `error` is set.
  if (!data?.length)
    return <p className="px-1 text-muted">{dataStateText({ data, isError: !!error }, 'No events yet')}</p>;
  return (
    <div className="w-full min-w-0">
      <TreeView
        data={data}
        value={context.selectedEvents}
        onChange={context.setSelectedEvents}
        // Many events would leave no room for what they are chosen for.
        overflowSelection
        testid="event"
        label="Events"
      />
    </div>
  );
}
