import type { ColDef } from 'ag-grid-community';
import { sum } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { GetRunSheetInfosBySessionIDsDocument } from '../../api/generated/operations/GetRunSheetInfosBySessionIDs.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { getTyreSetMileage } from '../../domain/run-plan.ts';
import { lengthFromSI } from '../../domain/si.ts';
import { buildTyreRunMileages } from './buildTyreRunMileages.ts';
import { downloadTable } from './downloadTable.ts';
import { reportCellText } from './reportCellText.ts';

export interface ReportSession {
  _id: string;
  shortName?: string | null;
}

export interface ReportRow<Row> {
  data: Row;
  /** Whose mileage it shows: that of the tyre that has run furthest. */
  tyreIDs: readonly string[];
}

interface ReportColumn<Row> {
  label: string;
  column: ColDef<Row>;
}

interface MileageReport<Row> {
  columns: readonly ReportColumn<Row>[];
  rows: readonly ReportRow<Row>[];
  sessions: readonly ReportSession[];
  caption: string;
  unit: EnumLengthUnit;
  fileName: string;
}

/** The rows of the tyre grid as it shows them, and how far each has run at the event and in each of its sessions. */
export async function writeMileageReport<Row>({
  columns,
  rows,
  sessions,
  caption,
  unit,
  fileName,
}: MileageReport<Row>) {
  const ids = sessions.map(({ _id }) => _id);
  // One read of all runs: a request for each tyre would be 800 of them.
  const { runSheets } = await fetcher(GetRunSheetInfosBySessionIDsDocument, { ids })();
  const { tyrePerSession } = buildTyreRunMileages(runSheets?.items ?? []);
  const suffix = suffixForLength(unit);
  const shown = (metres: number) => lengthFromSI(metres, unit).toFixed(0);

  await downloadTable({
    title: `Tyre mileage report for ${caption} [${suffix}]`,
    head: [
      ...columns.map(({ label }) => label),
      `Event [${suffix}]`,
      ...sessions.map(({ shortName }) => shortName ?? ''),
    ],
    body: rows.map(({ data, tyreIDs }) => {
      const ofTyres = tyreIDs.map(tyrePerSession);
      return [
        ...columns.map(({ column }) => reportCellText(column, data)),
        shown(getTyreSetMileage(ofTyres.map((mileages) => sum([...mileages.values()])))),
        ...ids.map((id) => shown(getTyreSetMileage(ofTyres.map((mileages) => mileages.get(id))))),
      ];
    }),
    fileName,
    orientation: 'landscape',
    fontSize: 7,
    names: columns.findIndex(({ column }) => column.colId === 'name'),
  });
}
