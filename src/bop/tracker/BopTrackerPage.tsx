/*
 * Lays out the tracker page with a loading mark and a tree for choosing sessions. The provider
 * wraps the whole frame, so the tree and whatever the frame renders share one selection.
 */
import { useIsFetching } from '@tanstack/react-query';
import { useMemo } from 'react';
import { AnalysisFrame } from '../../analysis/AnalysisFrame.tsx';
import { LoadingState } from '../../analysis/LoadingState.tsx';
import { useGetRaceSeriesListWithSeasonsEventsAndSessionsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsEventsAndSessions.ts';
import { TreeViewSkeleton } from '../../ui/domain/TreeViewSkeleton.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { BopTrackerContextProvider, useBopTrackerContext } from './BopTrackerContext.tsx';
import { bopSessionTree } from './session-tree.ts';

/** What the championship allows the cars, compared from session to session */
export const BopTrackerPage = () => (
  <BopTrackerContextProvider>
    <AnalysisFrame title="BoP Tracker" intendedFor="BOP">
      <BopTrackerLoadingMark />
      <div className="flex min-w-60 flex-1 items-center gap-2">
        <span aria-hidden className="text-muted">
          Sessions
        </span>
        <BopSessionTreeSelect />
      </div>
    </AnalysisFrame>
  </BopTrackerContextProvider>
);

/**
 * React Query matches this key as a prefix, so requests count whatever follows the name in their
 * key.
 */
const BopTrackerLoadingMark = () => (
  <LoadingState isLoading={useIsFetching({ queryKey: ['GetBopForTrackerTable'] }) > 0} />
);

function BopSessionTreeSelect() {
  const { data, isLoading } = useGetRaceSeriesListWithSeasonsEventsAndSessionsQuery();
  const { selectedSessions, setSelectedSessions } = useBopTrackerContext();
  // No series list in the answer leaves the tree falsy, while an empty list gives []. The first
  // leads to the warning below, the second to nothing at all.
  const tree = useMemo(() => data?.raceSeriesAll && bopSessionTree(data), [data]);
  // Has to come before the warning, because the tree is missing while loading, too.
  if (isLoading) return <TreeViewSkeleton className="w-full" items={[]} />;
  if (!tree) return <WarningMessage condensed text="Something wrong happened with fetching Eventdata" />;
  if (!tree.length) return null;
  return (
    <div className="w-full min-w-0">
      <TreeView
        data={tree}
        value={selectedSessions}
        onChange={setSelectedSessions}
        overflowSelection
        testid="bop-sessions"
        label="Sessions"
      />
    </div>
  );
}
