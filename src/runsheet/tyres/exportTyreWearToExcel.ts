/*
 * Queries the wear of the run's tyres, joins it to the tyre of each corner and has the template's
 * placeholder paths resolved against these records before the result is downloaded.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetTyreWearForExcelExportDocument } from '../../api/generated/operations/GetTyreWearForExcelExport.ts';
import { corners } from '../../domain/corners.ts';
import { fillPlaceholders, WORKBOOK_TYPE } from '../../domain/workbook/fillPlaceholders.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { type RunTyres, resolveWearExportPath } from './tyre-corners.ts';
import { wearsByTyre } from './tyre-wear.ts';

/** Fills a workbook of the person's own with the run's tyres and all that was ever measured of them, and downloads it. */
export async function exportTyreWearToExcel(runSheet: RunTyres, template: Uint8Array) {
  // A corner without a tyre yields an empty array, which flatMap drops.
  const tyreIDs = corners.flatMap((corner) => runSheet[`tyre${corner}`]?.tyreID ?? []);
  const wears = wearsByTyre(await fetcher(GetTyreWearForExcelExportDocument, { tyreIDs })());
  const records = Object.fromEntries(
    corners.map((corner) => {
      const tyre = runSheet[`tyre${corner}`];
      // Each corner gets a record, even without a tyre: spreading null adds nothing.
      return [`tyre${corner}`, { ...tyre, wear: wears[tyre?.tyreID ?? ''] ?? [] }];
    }),
  );
  const filled = fillPlaceholders(template, (path) => resolveWearExportPath(path, records));
  // Getting the very same array back means that nothing was filled, so this compares by identity
  // and ends before the download.
  if (filled === template) return showErrorNotification('The workbook has no sheet "export" and no sheet "template"');
  downloadFile('export.xlsx', filled as BlobPart, WORKBOOK_TYPE);
}
