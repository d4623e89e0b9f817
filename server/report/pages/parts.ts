/*
 * Lists the parts that the report's cars have run in the event, with their distances and tracked
 * values. partsPage keeps of each part's runs those of the report's cars and condenses them into
 * one UsedPart, which the columns then read. A configured column is either a standard one or the
 * name of a tracking item. Distances and tracking items are fetched while the rows are built, but
 * trackedValue makes text of an item only when its cell is shown.
 */
import { groupBy } from 'es-toolkit';
import { trackedText } from '../../../src/domain/tracked-value.ts';
import { type StandardPartColumn, standardPartColumns } from '../../../src/reports/config/report-columns.ts';
import { countsAt } from '../../operations/driven-runs.ts';
import { partsInEvent } from '../../operations/parts.ts';
import { distanceAt, fields } from '../../operations/tracking.ts';
import type { Fields, Stored } from '../../store.ts';
import { pageNotes } from '../notes.ts';
import { kilometres, type Report } from '../report.ts';
import { type Column, table } from '../table.ts';

interface UsedPart {
  part: Stored;
  assemblies: readonly string[];
  /**
   * The sum of the runs by the report's cars alone. The start and end are asked for the part
   * itself, so their difference needn't equal this.
   */
  runDistance: number;
  /** What it had run before the event; nothing for one that isn't tracked by the runs. */
  start?: number;
  /** What it had run at the end of the event; nothing for one that isn't tracked by the runs. */
  end?: number;
  tracked: readonly Fields[];
}

/** Where an item stands. */
function trackedValue({ trackingItem, snapshot }: Fields, { store }: Report): string {
  // A ready-made text wins over the cumulative value, and that over the plain one. Without a
  // snapshot all three are undefined.
  const { cumulativeValue, value, valueString } = snapshot ?? {};
  const trackingSource = store.get('TrackingSource', trackingItem.trackingSourceID);
  return valueString ?? trackedText(cumulativeValue ?? value, { ...trackingItem, trackingSource });
}

/**
 * One millisecond earlier, so that a run counting at that very instant isn't included:
 * 10:00:00.000 becomes 09:59:59.999. What can't be parsed counts as the epoch.
 */
const justBefore = (instant: string) => new Date((Date.parse(instant) || 0) - 1).toISOString();

export function partsPage(report: Report) {
  const { context, event, cars, config, name } = report;
  // Whoever may see only some events sees all the same what a part has run.
  const { store } = context;
  const { excludedNoteIDs, groupPartsByChassisAssemblyName, noteTitle, tableColumns } = config.pageConfigs.parts;
  // Any column that isn't a standard one is taken for the name of a tracking item.
  const tracking = tableColumns.filter((column) => !standardPartColumns.some((known) => known === column));
  const trackingOf = (part: Stored) =>
    tracking.length
      ? (fields['Part.tracking'](part, { trackingItemNames: tracking, endDate: event.tEventEnd }, context) as Fields[])
      : [];
  const parts = partsInEvent(context, event._id).flatMap(({ part, runs }): UsedPart[] => {
    const own = runs.filter(({ contestantID }: Fields) => cars.some(({ _id }) => _id === contestantID));
    if (!own.length) return [];
    // The sort compares text, so the first is the earliest as long as all are ISO instants of one
    // form. There is at least one, since parts without own runs have already been left out.
    const dates = own.map(({ runID }: Fields) => countsAt(store, store.get('RunSheet', runID) as Stored)).sort();
    return [
      {
        part,
        assemblies: [...new Set<string>(own.map(({ assemblyName }: Fields) => assemblyName ?? ''))],
        runDistance: own.reduce((sum: number, { mileage }: Fields) => sum + mileage, 0),
        start: distanceAt(store, part, justBefore(dates[0])),
        end: distanceAt(store, part, event.tEventEnd),
        tracked: trackingOf(part),
      },
    ];
  });
  // The Record type makes the compiler ask for an entry here when a standard column is added.
  const show: Record<StandardPartColumn, Column<UsedPart>['show']> = {
    'Display name': ({ part }) => part.displayName,
    'Spec name': ({ part }) => name('AnySpecification', part.specificationID),
    Reference: ({ part }) => part.reference,
    'Part number': ({ part }) => part.partNumber,
    'Manufacturer part ID': ({ part }) => part.manufacturerPartID,
    'Manufacturer serial number': ({ part }) => part.manufacturerSerialNumber,
    'Start km': ({ start }) => kilometres(start),
    'End km': ({ end }) => kilometres(end),
    'Difference km': ({ runDistance }) => kilometres(runDistance),
  };
  const columns = tableColumns.map((column): Column<UsedPart> => {
    const standard = standardPartColumns.find((known) => known === column);
    if (standard) return { head: column, kind: column.endsWith('km') ? 'figure' : undefined, show: show[standard] };
    return {
      head: column,
      kind: 'figure',
      // Items are matched by name and the first match is shown; a part without such an item gets
      // an empty value.
      show: ({ tracked }) => {
        const item = tracked.find(({ trackingItem }) => trackingItem.name === column);
        return item && trackedValue(item, report);
      },
    };
  });
  // Numeric comparison puts "Gearbox 2" before "Gearbox 10". The groups below keep this order
  // within themselves.
  const sorted = parts.toSorted((a, b) =>
    `${name('AnySpecification', a.part.specificationID)} ${a.part.reference}`.localeCompare(
      `${name('AnySpecification', b.part.specificationID)} ${b.part.reference}`,
      undefined,
      { numeric: true },
    ),
  );
  // The heading joins all assemblies of a part, so one that ran in A and then in B stands in a
  // group "A, B" of its own, not in both.
  const groups = groupPartsByChassisAssemblyName
    ? Object.entries(groupBy(sorted, ({ assemblies }) => assemblies.join(', ')))
        .sort(([a], [b]) => a.localeCompare(b, undefined, { numeric: true }))
        .map(([heading, rows]) => ({ heading: heading || 'No name', rows }))
    : [{ rows: sorted }];
  return [table(columns, groups), pageNotes(report, 'pageParts', excludedNoteIDs, noteTitle ?? 'Notes')];
}
