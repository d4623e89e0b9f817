/*
 * Builds the tree of a whole championship, with cars and runs hung below each session. The run
 * sheets are grouped by session, runsBySession adds the lower levels, and withFirst moves the
 * report's own season and event to the front.
 */
import { groupBy } from 'es-toolkit';
import type { AllSessionsInASeriesQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import type { ReportRunSheet } from './page-props.ts';
import { runsBySession } from './report-run-tree.ts';

/** The one that the report is about comes first. */
export const withFirst = <Item extends { _id: string }>(items: readonly Item[], id: string | undefined): Item[] => [
  ...items.filter(({ _id }) => _id === id),
  ...items.filter(({ _id }) => _id !== id),
];

/**
 * Applied after the children were built and filtered, so emptiness climbs upwards: an event whose
 * sessions all fall away has no children left and falls away too, and then its season does if it
 * has no other event.
 */
const hasRuns = ({ children }: TreeViewItemData) => !!children?.length;

/** All runs of a championship by season, event, session and car. What has no runs has no place in it. */
export function kpiRunTree(
  { raceSeries }: AllSessionsInASeriesQuery,
  runSheets: readonly ReportRunSheet[],
  { seasonID, eventID }: { seasonID?: string; eventID: string },
): TreeViewItemData[] {
  // Grouped once, so that each session goes through its own sheets instead of all of them.
  const runs = groupBy(runSheets, ({ sessionID }) => sessionID ?? '');
  return withFirst(present(raceSeries?.seasons), seasonID)
    .map(({ _id: value, name, events }) => ({
      value,
      label: name ?? '',
      children: withFirst(present(events), eventID)
        .map(({ _id: value, name, sessions }) => ({
          value,
          label: name ?? '',
          children: present(sessions)
            .map(({ _id, shortName, name }) => ({
              value: _id,
              label: shortName || name || '',
              children: runsBySession(_id, runs[_id] ?? []),
            }))
            .filter(hasRuns),
        }))
        .filter(hasRuns),
    }))
    .filter(hasRuns);
}
