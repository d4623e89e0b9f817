import { fetcher } from '../../api/fetcher.ts';
import { GetRunSheetsForSessionExportDocument } from '../../api/generated/operations/GetRunSheetsForSessionExport.ts';
import type { GetRunSheetsForSessionExportQuery } from '../../api/generated/types.ts';
import { ownLapTime } from '../../domain/driven-laps.ts';
import { notNullish } from '../../domain/guards.ts';
import { pathReader } from '../../domain/paths.ts';
import { WORKBOOK_TYPE } from '../../domain/workbook/fillPlaceholders.ts';
import type { CellValue, Sheet } from '../../domain/workbook/Sheet.ts';
import { Workbook } from '../../domain/workbook/Workbook.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import type { Selection } from '../../frame/SelectionContext.tsx';

type Answer = GetRunSheetsForSessionExportQuery;
export type ExportedRun = NonNullable<NonNullable<Answer['runSheetsMany']>[number]>;

/** The value at a path like "driver.name", "laps.0.tLapMax" or "laps[0].tLapMax", as a cell can hold it. */
export function cellAt(record: unknown, path: string): CellValue {
  const value = pathReader(path)(record);
  if (Array.isArray(value)) return value.filter((one) => typeof one !== 'object').join(', ');
  return typeof value === 'object' ? undefined : (value as CellValue);
}

/** One row for each lap, downwards from a cell: its place in the run, its time and its sectors. */
export function writeLapTimeRows({ laps }: Pick<ExportedRun, 'laps'>, sheet: Sheet, row: number, column: number) {
  laps?.forEach((lap, place) => {
    const time = ownLapTime({ ...lap, tLapMax: lap?.tLapMax || null });
    const values = [place + 1, time, ...(lap?.tSectorsTiming ?? [])];
    for (const [offset, value] of values.entries()) sheet.set(row + place, column + offset, value);
  });
}

/**
 * Adds a copy of the sheet "export" for each run, and fills its placeholders: `${driver.name}` with a value of the run
 * sheet, in SI units, and `${laptimes}` with its laps.
 */
export function fillTemplate(template: Uint8Array, runs: readonly ExportedRun[]): Uint8Array {
  const workbook = new Workbook(template);
  const source = workbook.sheets.find(({ name }) => name === 'export');
  if (!source || !runs.length) return template;
  const placeholders = source.texts().filter(({ text }) => text.includes('${'));
  for (const [place, run] of runs.entries()) {
    const sheet = workbook.copy(source, `Run ${place + 1}`);
    for (const { row, column, text } of placeholders) {
      const path = text.replace('${', '').replace('}', '');
      if (path !== 'laptimes') sheet.set(row, column, cellAt(run, path));
      else writeLapTimeRows(run, sheet, row, column);
    }
  }
  return workbook.toBytes();
}

/** Fills a workbook of the person's own with the runs of the selected contestant and session, and downloads it. */
export async function exportSessionToTemplate({ sessionID, contestantID }: Selection, template: Uint8Array) {
  const { runSheetsMany } = await fetcher(GetRunSheetsForSessionExportDocument, {
    sessionIDs: [sessionID],
    contestantIDs: [contestantID],
  })();
  if (!runSheetsMany) return;
  const runs = runSheetsMany.filter(notNullish).sort((a, b) => (a.NRunTiming ?? 0) - (b.NRunTiming ?? 0));
  downloadFile('export.xlsx', fillTemplate(template, runs) as BlobPart, WORKBOOK_TYPE);
}
