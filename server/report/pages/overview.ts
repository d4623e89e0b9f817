/*
 * Builds a report page out of the debrief notes of the event and its sessions, the page's own
 * notes and, if the config wants it, a table of mean consumption by car and lap type. overviewPage
 * puts them in that order, with false or undefined for a debrief or table that has nothing to
 * show. consumption goes from runs to laps to groups by type, and averages a group only when its
 * cell is shown.
 */
import { groupBy } from 'es-toolkit';
import { lapsDriven } from '../../operations/stored-laps.ts';
import type { Fields, Stored } from '../../store.ts';
import { html } from '../markup.ts';
import { noteContent, noteRow, pageNotes } from '../notes.ts';
import type { Report } from '../report.ts';
import { block, type Column, table } from '../table.ts';

/**
 * An empty list would give NaN. The groups passed in have at least one lap each, as groupBy makes
 * none without.
 */
const mean = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;

/** What the laps of each type have taken, car by car. */
function consumption({ store, cars, runs, event }: Report) {
  const series = store.get('RaceSeries', store.get('Season', event.seasonID)?.raceSeriesID);
  const byCar = groupBy(runs, ({ contestantID }) => contestantID ?? '');
  const lapsOf = ({ _id }: Stored) => (byCar[_id] ?? []).flatMap((run) => lapsDriven(store, run));
  // Only null and undefined fall through to the next field, so a measured 0 counts as a value and
  // lowers the mean.
  const used = (lap: Fields): number | undefined =>
    lap.mFuelConsumptionThisLap ?? lap.fuelConsumptionThisLap ?? lap.rSOCConsumptionThisLap;
  const rows = cars.map((car) => {
    const laps = lapsOf(car).filter((lap) => used(lap) != null);
    return { car, byType: groupBy(laps, ({ lapType }) => lapType ?? '') };
  });
  // A single lap with a charge consumption other than 0 switches the whole table to percent.
  const isElectric = rows.some(({ byType }) =>
    Object.values(byType)
      .flat()
      .some((lap) => lap.rSOCConsumptionThisLap),
  );
  const types = [...new Set(rows.flatMap(({ byType }) => Object.keys(byType)))].filter(Boolean);
  const order: string[] = series?.lapTypeOrder ?? [];
  // A type that the series doesn't list has index -1 and so stands before the listed ones.
  types.sort((a, b) => order.indexOf(a) - order.indexOf(b));
  // 0.034 of a battery becomes "3.4", and 2.346 kg becomes "2.35".
  const amount = (value: number) => (isElectric ? (100 * value).toFixed(1) : value.toFixed(2));
  const columns: Column<(typeof rows)[number]>[] = [
    { head: 'Car', show: ({ car }) => `#${car.startNumber}` },
    ...types.map((type) => ({
      head: series?.lapTypeConfig?.[type]?.name ?? type,
      kind: 'figure' as const,
      show: ({ byType }: (typeof rows)[number]) =>
        byType[type] && amount(mean(byType[type].map((lap) => used(lap) ?? 0))),
    })),
  ];
  if (!types.length) return undefined;
  return block(
    html`Consumption <small>${isElectric ? '% of the battery' : 'kg'} per lap, by lap type</small>`,
    table(columns, [{ rows: rows.filter(({ byType }) => Object.keys(byType).length) }], 'compact'),
  );
}

export function overviewPage(report: Report) {
  const { event, sessions, config } = report;
  const { excludedNoteIDs, noteTitle, showFuelConsumption } = config.pageConfigs.overview;
  const debriefs = [{ ...event, name: 'Event' }, ...sessions].flatMap(({ name, debriefNotes, debriefNotesMode }) => {
    const content = noteContent(report, debriefNotes, debriefNotesMode);
    return content ? [noteRow(name, content)] : [];
  });
  return [
    debriefs.length > 0 && html`<div class="notes"><h3 class="over">Debrief</h3>${debriefs}</div>`,
    pageNotes(report, 'pageOverview', excludedNoteIDs, noteTitle ?? 'Notes'),
    showFuelConsumption && consumption(report),
  ];
}
