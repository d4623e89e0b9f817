/*
 * Turns two query results into nested items for a tree picker: race series, seasons and events in
 * one, sessions, cars and runs in the other. Both builders drop null entries before they read
 * anything from a record. A series or season with nothing below it comes out disabled. In the run
 * tree a selectable leaf carries the ID of the setup, not that of the run, so two runs with the
 * same setup give two leaves with the same value.
 */
import { groupBy } from 'es-toolkit';
import type {
  GetRaceSeriesListWithSeasonsAndEventsQuery,
  GetRunSheetSetupListForCarSetupCreateModalQuery,
} from '../api/generated/types.ts';
import { notNullish } from '../domain/guards.ts';
import { leaf } from '../domain/option-trees.ts';
import { sortByEventStartTime, sortSeasonByEventStartTime } from '../domain/sorting.ts';
import type { TreeViewItemData } from '../ui/form/treeViewSelection.ts';

interface Named {
  _id: string;
  name: string | null;
}

/** Without anything below it, it is no event that could be chosen. */
const branch = (record: Named, children: TreeViewItemData[]): TreeViewItemData =>
  children.length ? { ...leaf(record), children } : { ...leaf(record), disabled: true };

/** All events under their race series and seasons, in the order in which they take place. */
export const eventsToChoose = ({ raceSeriesAll }: GetRaceSeriesListWithSeasonsAndEventsQuery): TreeViewItemData[] =>
  (raceSeriesAll?.items ?? []).filter(notNullish).map((series) => {
    // `filter` returns a new array, so the in-place `sort` leaves the order inside the query
    // result alone.
    const seasons = (series.seasons ?? []).filter(notNullish).sort(sortSeasonByEventStartTime);
    const eventsOf = ({ events }: (typeof seasons)[number]) =>
      (events ?? []).filter(notNullish).sort(sortByEventStartTime('asc')).map(leaf);
    return branch(
      series,
      seasons.map((season) => branch(season, eventsOf(season))),
    );
  });

type Runs = NonNullable<NonNullable<GetRunSheetSetupListForCarSetupCreateModalQuery['runSheets']>['items']>;

function setupOfRun({ _id, setupID, setup, NRunTiming, NRun }: NonNullable<Runs[number]>): TreeViewItemData {
  // NRunTiming 3 and NRun 12 give `Run 3 (12)`; a null leaves its place blank.
  const label = `Run ${NRunTiming ?? ''} (${NRun ?? ''})`;
  // Only a setup can be copied.
  if (!setupID) return { value: _id, label: `${label} - no setup assigned!`, disabled: true };
  // A run whose setup or chassis spec was not delivered counts as not decommissioned and stays
  // selectable.
  const isOver = !!setup?.chassisSpec?.decommissioned;
  return { value: setupID, label: isOver ? `${label} Spec Decommissioned` : label, disabled: isOver };
}

/** The setups of an event's runs, under their session and car. */
export function setupsOfRuns(
  { runSheets }: GetRunSheetSetupListForCarSetupCreateModalQuery,
  isWithSetupOnly: boolean,
): TreeViewItemData[] {
  // This comes before the grouping, so a session or car whose runs are all dropped doesn't appear
  // at all.
  const runs = (runSheets?.items ?? []).filter(notNullish).filter(({ setupID }) => setupID || !isWithSetupOnly);
  // Runs without a session share the key '' and form one group. A group exists only through a run
  // in it, so `ofSession[0]` is always there.
  const bySession = Object.values(groupBy(runs, ({ session }) => session?._id ?? ''));
  return bySession.map((ofSession) => {
    const { _id = '', name, shortName } = ofSession[0].session ?? {};
    // A car can take part in several sessions, hence the session ID in front of its own in the
    // value below.
    const byCar = Object.values(groupBy(ofSession, ({ contestant }) => contestant?._id ?? ''));
    return {
      value: _id,
      label: (shortName || name) ?? '',
      children: byCar.map((ofCar) => ({
        value: `${_id} - ${ofCar[0].contestant?._id}`,
        label: `#${ofCar[0].contestant?.startNumber ?? ''}`,
        children: ofCar.map(setupOfRun),
      })),
    };
  });
}
