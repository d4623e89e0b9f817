/*
 * Offers the runs of a whole series as a tree and reports the chosen run sheet IDs. Two queries
 * follow each other: the first fetches the sessions of the selected series, the second the run
 * sheets of those sessions. Until the second has answered, the event's own run sheets from the
 * props fill the tree, so it is usable early and grows later. The choice itself is held by the
 * parent.
 */
import { useMemo } from 'react';
import { useAllSessionsInASeriesQuery } from '../../api/generated/operations/AllSessionsInASeries.ts';
import { useReportConfiguratorRunSheetsQuery } from '../../api/generated/operations/ReportConfiguratorRunSheets.ts';
import type { ReportConfiguratorRunSheetsQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { cn } from '../../ui/cn.ts';
import { TreeViewSkeleton } from '../../ui/domain/TreeViewSkeleton.tsx';
import { formFields } from '../../ui/fieldLook.tsx';
import { PlainBase } from '../../ui/form/PlainBase.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { kpiRunTree } from './kpi-run-tree.ts';
import type { ReportPageProps } from './page-props.ts';

interface KpiRunFilterProps extends Pick<ReportPageProps, 'event' | 'runSheets'> {
  /**
   * Null and undefined both mean that no run is chosen.
   */
  value: readonly string[] | null | undefined;
  onChange: (runSheetIDs: string[]) => void;
}

const runSheetsOf = ({ runSheets }: ReportConfiguratorRunSheetsQuery) => present(runSheets?.items);
/** Years of runs, which no storage needs to take. */
const unstored = { meta: { isNotStored: true }, gcTime: 5 * 60_000 };

/** Plots may compare this event with any other of its championship. */
export function KpiRunFilter({ event, runSheets, value, onChange }: KpiRunFilterProps) {
  // An empty string stands for no selected series and keeps the first query from running.
  const seriesID = useSelection().selection.raceSeriesID ?? '';
  const { data } = useAllSessionsInASeriesQuery({ seriesID }, { enabled: !!seriesID });
  // All sessions of all seasons in one flat list. It is empty until the first query has data,
  // which also holds back the second one.
  const sessionIDs = useMemo(
    () =>
      present(data?.raceSeries?.seasons)
        .flatMap(({ events }) => present(events))
        .flatMap(({ sessions }) => present(sessions).map(({ _id }) => _id)),
    [data],
  );
  // The limit is 2147483647, the largest signed 32-bit integer, so that the number of entries
  // practically never cuts the list.
  const { data: ofSeries = runSheets } = useReportConfiguratorRunSheetsQuery(
    { sessionIDs, maxEntries: 2 ** 31 - 1 },
    { enabled: sessionIDs.length > 0, select: runSheetsOf, ...unstored },
  );
  const seasonID = event.season?._id;
  // Built from the sessions as soon as they are there, and again when `ofSeries` changes from the
  // event's runs to those of the series.
  const tree = useMemo(
    () => data && kpiRunTree(data, ofSeries, { seasonID, eventID: event._id }),
    [data, ofSeries, seasonID, event._id],
  );
  const runs = useMemo(() => new Set(ofSeries.map(({ _id }) => _id)), [ofSeries]);
  const selection = useMemo(() => (value ?? []).map((id) => ({ label: '', value: id })), [value]);
  // The tree may also report seasons, events or sessions, which must not be stored as runs. An ID
  // that is already chosen passes even if its run is not loaded, so it is not lost by another
  // click: with `a` chosen and only `b` loaded, the entries `a`, `b` and a season give `a` and
  // `b`.
  const isRun = (id: string) => runs.has(id) || value?.includes(id);
  return (
    <PlainBase
      labelOnly
      controlId={null}
      label="Filter sessions (Empty = All)"
      className={cn(formFields, 'min-w-64 flex-1')}
    >
      {tree ? (
        <TreeView
          key={`${seasonID} ${event._id}`}
          condensed
          overflowSelection
          labelAsPath
          label="Filter sessions (Empty = All)"
          data={tree}
          initiallyOpenNodes={seasonID ? [seasonID, event._id] : [event._id]}
          value={selection}
          onChange={(entries) => onChange(entries.flatMap(({ value }) => (isRun(value) ? [value] : [])))}
          emptyMessage="No runs"
        />
      ) : (
        <TreeViewSkeleton items={[]} />
      )}
    </PlainBase>
  );
}
