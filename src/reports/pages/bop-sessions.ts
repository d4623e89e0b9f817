/*
 * Prepares sessions for choosing and for use in order: a tree of series, seasons, events and
 * sessions, the ids that a stored choice stands for, and a list in which each session knows the
 * one before it. The tree and its path belong together, since the branch that holds the event is
 * moved to the front at each level and the path names that same branch.
 */
import { isEqual, maxBy } from 'es-toolkit';
import type { AllSessionsFromRaceSeriesQuery, BopReportSessionsQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { startOfSession } from '../../domain/session-times.ts';
import { sortBySessionStartTime } from '../../domain/sorting.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';
import type { SelectedSessions } from '../config/report-config.ts';
import { withFirst } from './kpi-run-tree.ts';
import type { ReportEvent } from './page-props.ts';

/** Those of all championships, and where the event is: from there one looks for others. */
export function bopSessionTree({ raceSeriesAll }: AllSessionsFromRaceSeriesQuery, eventID: string) {
  const all = present(raceSeriesAll?.items);
  const seasonsOf = ({ seasons }: (typeof all)[number]) => present(seasons);
  const isHere = (season: ReturnType<typeof seasonsOf>[number]) =>
    present(season.events).some(({ _id }) => _id === eventID);
  // If no season contains the event, series and season stay undefined and withFirst leaves their
  // lists in the given order.
  const series = all.find((one) => seasonsOf(one).some(isHere));
  const season = series && seasonsOf(series).find(isHere);
  const tree = withFirst(all, series?._id).map(
    (series): TreeViewItemData => ({
      value: series._id,
      label: series.name ?? '',
      children: withFirst(seasonsOf(series), season?._id).map(({ _id: value, name, events }) => ({
        value,
        label: name ?? '',
        children: withFirst(present(events), eventID).map(({ _id: value, name, sessions }) => ({
          value,
          label: name ?? '',
          children: present(sessions).map(({ _id: value, name, shortName }) => ({
            value,
            label: shortName || name || '',
          })),
        })),
      })),
    }),
  );
  // The flatMap drops missing ids: normally the path is series, season and event, but for an event
  // found nowhere it is the event's id alone.
  return { tree, path: [series?._id, season?._id, eventID].flatMap((id) => id ?? []) };
}

/**
 * Compared as sets, so order and repeats do not matter: ['b', 'a', 'a'] matches an event with
 * sessions 'a' and 'b'.
 */
export const isOfEvent = ({ sessions }: ReportEvent, ids: readonly string[]) =>
  isEqual(new Set(present(sessions).map(({ _id }) => _id)), new Set(ids));

export const chosenSessions = ({ sessions }: ReportEvent, chosen: SelectedSessions): string[] =>
  chosen.source === 'explicit' ? chosen.sessionIds : present(sessions).map(({ _id }) => _id);

/** By their start, each with the one before, whose limits it may begin with. */
export function sessionsInOrder({ sessions }: BopReportSessionsQuery) {
  const all = present(sessions?.items).sort(sortBySessionStartTime());
  return all.map((session) => {
    // Strictly earlier, so sessions that start together are not each other's predecessor: with
    // starts 10, 12 and 12, both later ones point to the session at 10. The first has no earlier
    // one, and its previousSessionId is undefined.
    const earlier = all.filter((other) => startOfSession(other) < startOfSession(session));
    return { ...session, previousSessionId: maxBy(earlier, startOfSession)?._id };
  });
}
