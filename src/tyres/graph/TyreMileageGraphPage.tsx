/*
 * Shows the mileage graph for the event and contestant in the current selection. The query's
 * answer goes through mileageGraph into the plot, and its session ids go to useFollowedMileages
 * with the contestant.
 */
import { useMemo } from 'react';
import { useGetTyreMileageGraphQuery } from '../../api/generated/operations/GetTyreMileageGraph.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { LazyTracePlot } from '../../ui/domain/LazyTracePlot.tsx';
import { useFollowedMileages } from '../useFollowedMileages.ts';
import { mileageGraph } from './mileage-graph.ts';

/**
 * Stands in for the answer until there is one, so that mileageGraph can run on each render without
 * data.
 */
const nothing = { tyreMileageGraph: null, sessions: null };

/** How far each tyre set of the selected car has run, from run to run of the event. */
export function TyreMileageGraphPage() {
  const { eventID, contestantID } = useSelection().selection;
  const personID = getUserID();
  // All three ids are needed. If one is missing, the query stays disabled, its empty strings are
  // never sent, and the plot is drawn from nothing instead of a loading state.
  const isAsked = !!eventID && !!contestantID && !!personID;
  const { data, isError } = useGetTyreMileageGraphQuery(
    { eventID: eventID ?? '', contestantID: contestantID ?? '', personID: personID ?? '' },
    { enabled: isAsked },
  );
  useFollowedMileages(
    contestantID,
    data?.sessions?.items?.map((session) => session?._id),
  );
  const { plotData, config } = useMemo(
    () => mileageGraph(data ?? nothing, data?.person?.mileageUnit ?? 'KILOMETRES'),
    [data],
  );
  return (
    <div className="p-2">
      <h2 className="text-lg font-semibold text-strong">TyreMileageGraph</h2>
      <div className="h-[80vh]">
        {isAsked && !data ? (
          <DataState data={data} isError={isError} />
        ) : (
          <LazyTracePlot plotData={plotData} config={config} />
        )}
      </div>
    </div>
  );
}
