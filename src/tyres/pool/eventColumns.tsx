/*
 * Builds one group of grid columns for each event of the calendar: a toggle for the assignment,
 * the mileage of each session and the event's total. The values come from the `assignedEventIDs`
 * and `runs` that the pool page adds to its rows. A group starts open and then shows the total;
 * closing it shows the sessions in its place. The toggle stays in both states.
 */
import type { ColDef, ColGroupDef } from 'ag-grid-community';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { CalendarPlus } from '../../ui/icons.ts';
import { formatMileageNumberInTable, getMileageCellStyle, mileageFilterValueGetter } from '../fields/tyre-mileage.ts';
import type { TyreGridRow } from '../grid/tyre-grid-row.ts';
import { EventAssignmentToggle, type PoolRow } from './EventAssignmentToggle.tsx';
import type { CalendarEvent } from './tyre-pool.ts';

const explanation = 'Click the calendar in this column to add the tyre to the event or remove it';

/**
 * Takes the place of the header's text, as the column is only 44 px wide; the label keeps its name
 * for screen readers.
 */
const CalendarHeader = () => (
  <span title={explanation}>
    <CalendarPlus size={14} aria-label="In Event" />
  </span>
);

/** How far each row has run in a session or at an event. */
const mileageColumn = (id: string, headerName: string, unit: EnumLengthUnit): ColDef<TyreGridRow> => {
  // A row without an entry for this id has not run there and counts as 0. The grid may also ask
  // without a row, which gives 0 as well.
  const read = (row?: TyreGridRow) => (row as PoolRow | undefined)?.runs[id] ?? 0;
  return {
    colId: id,
    headerName: `${headerName} [${suffixForLength(unit)}]`,
    // The value stays in metres, so sorting doesn't depend on the unit, which goes to the
    // formatter and the filter. Both this and the filter use the same `read`, so they can't
    // disagree about a missing entry.
    valueGetter: ({ data }) => read(data),
    valueFormatter: formatMileageNumberInTable(unit),
    type: 'figures',
    filterValueGetter: mileageFilterValueGetter(unit, read),
  };
};

/** For each event whether the row is to be there, and its mileage: the total at first, or that of each session. */
export const eventColumns = (events: readonly CalendarEvent[], unit: EnumLengthUnit): ColGroupDef<TyreGridRow>[] =>
  events.map(({ _id, name, sessions }) => ({
    groupId: `event ${_id}`,
    headerName: name,
    openByDefault: true,
    children: [
      {
        colId: `${_id} assigned`,
        headerName: 'In Event',
        headerComponent: CalendarHeader,
        // Lets the grid notice that an assignment has changed; the toggle itself reads the row.
        // The suffix in this column's id keeps it apart from the total, whose id is the event's
        // own.
        valueGetter: ({ data }) => !!(data as PoolRow | undefined)?.assignedEventIDs.includes(_id),
        cellRenderer: EventAssignmentToggle,
        cellRendererParams: { eventID: _id },
        width: 44,
        minWidth: 44,
        resizable: false,
        suppressAutoSize: true,
        sortable: false,
      },
      ...sessions.map((session) => ({
        ...mileageColumn(session._id, session.shortName, unit),
        cellStyle: getMileageCellStyle,
        columnGroupShow: 'closed' as const,
      })),
      {
        ...mileageColumn(_id, 'Event', unit),
        headerTooltip: 'The mileage at this event, without the initial mileage. A set shows its highest tyre.',
        columnGroupShow: 'open' as const,
      },
    ],
  }));
