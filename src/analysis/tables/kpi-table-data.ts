import type { CellClassParams, ColDef, ColGroupDef, ValueFormatterParams, ValueGetterParams } from 'ag-grid-community';
import { shownLaps } from '../../domain/lap-values.ts';
import { fixedText } from '../../domain/numbers.ts';
import { carNames, sessionNames } from '../../domain/session-names.ts';
import type { LoadedRunSheet } from '../data/overview-data.ts';
import { kpiTableCellStyle, kpiTableCellValue } from './kpi-table-cell.ts';
import { type KpiTableField, numberOf } from './kpi-table-config.ts';

/** What all runs did in one lap, by run sheet id */
export type KpiTableRow = { lap: string; laps: Readonly<Record<string, unknown>> };

export const inOrder = (runs: Readonly<Record<string, LoadedRunSheet>>) =>
  Object.values(runs).sort((a, b) => (a.NRunConsecutive ?? 0) - (b.NRunConsecutive ?? 0));

/** A row for each lap position. Those in which nothing has changed stay the same objects, which the grid leaves alone. */
export function rowsOf(runs: readonly LoadedRunSheet[], before: readonly KpiTableRow[] = []): KpiTableRow[] {
  const shown = runs.map(({ runSheet }) => [runSheet._id, shownLaps(runSheet.laps)] as const);
  const length = Math.max(0, ...shown.map(([, laps]) => laps.length));
  return Array.from({ length }, (_, at) => {
    const laps = Object.fromEntries(shown.map(([id, laps]) => [id, laps[at]]));
    const last = before[at]?.laps;
    const ids = Object.keys(laps);
    const isSame = last && ids.length === Object.keys(last).length && ids.every((id) => last[id] === laps[id]);
    return isSame ? before[at] : { lap: `${at + 1}`, laps };
  });
}

const lapColumn: ColDef<KpiTableRow> = {
  field: 'lap',
  headerName: 'Lap',
  pinned: 'left',
  lockPinned: true,
  width: 56,
  type: 'figures',
  filter: false,
};

/** px, so that the head can be read beside its icons; measuring thousands of columns takes too long. */
const widthFor = (head: string) => Math.min(Math.max(88, 52 + 6 * head.length), 200);

function columnOf(runSheetID: string, field: KpiTableField, minWidth: number): ColDef<KpiTableRow, number | ''> {
  const places = numberOf(field.decimals) ?? 2;
  const headerName = field.label || field.channel;
  return {
    colId: `${runSheetID}-${field.channel.replaceAll('.', '-')}`,
    headerName,
    headerTooltip: field.channel,
    type: 'figures',
    width: Math.max(minWidth, widthFor(headerName)),
    equals: Object.is,
    valueGetter: ({ data }: ValueGetterParams<KpiTableRow>) => kpiTableCellValue(data?.laps[runSheetID], field),
    valueFormatter: ({ value }: ValueFormatterParams<KpiTableRow, number | ''>) =>
      typeof value === 'number' ? fixedText(value, places) : '',
    cellStyle: ({ value }: CellClassParams<KpiTableRow, number | ''>) =>
      // The grid keeps colours that the next value doesn't name.
      kpiTableCellStyle({ channel: field, value: value ?? '' }) ?? { backgroundColor: '', color: '' },
  };
}

/** What the columns tell of each run: it stays while laps come in. */
export function headsOf(runs: readonly LoadedRunSheet[]) {
  const cars = carNames(runs.map(({ runSheet }) => runSheet));
  const sessions = sessionNames(runs.map(({ runSheet }) => runSheet.session));
  return runs.map(({ runSheet: { _id, contestantID, NRunTiming, session } }) => ({
    id: _id,
    title: `Chassis ${cars.get(contestantID ?? '')} - ${sessions.get(session?._id ?? '') ?? ''} - Run ${NRunTiming ?? ''}`,
  }));
}

export const columnsOf = (
  heads: ReturnType<typeof headsOf>,
  fields: readonly KpiTableField[] = [],
): (ColDef | ColGroupDef)[] => [
  lapColumn,
  ...(fields.length > 0 ? heads : []).map(
    ({ id, title }): ColGroupDef<KpiTableRow> => ({
      groupId: id,
      headerName: title,
      // Few columns must still have room for the run above them.
      children: fields.map((field) => columnOf(id, field, Math.max(150, 32 + 6 * title.length) / fields.length)),
    }),
  ),
];
