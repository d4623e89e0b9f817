import { uniqBy } from 'es-toolkit';
import { type Corner, corners } from '../../domain/corners.ts';
import { sortByName } from '../../domain/sorting.ts';
import { downloadFile } from '../../frame/base/downloadFile.ts';

type Text = string | null | undefined;

/** What the authority asks of a tyre. */
interface ReportedTyre {
  _id: string;
  name?: Text;
  type?: Text;
  barcodeRegulation?: Text;
  barcodeTPMS?: Text;
}

type ReportedSet = { name?: Text } & { [C in Corner as `tyre${C}`]?: ReportedTyre | null };

/** Set by set, each corner by corner, and then the loose tyres. One that several sets have stands in the first. */
export function dmsbTyreOrder(
  sets: readonly ReportedSet[],
  tyres: readonly ReportedTyre[],
  looseTyres: readonly ReportedTyre[],
): ReportedTyre[] {
  const listed = new Map(tyres.map((tyre) => [tyre._id, tyre]));
  const inSets = sets.toSorted(sortByName).flatMap((set) => corners.flatMap((corner) => set[`tyre${corner}`] ?? []));
  return [...uniqBy(inSets, ({ _id }) => _id).map((tyre) => listed.get(tyre._id) ?? tyre), ...looseTyres];
}

export const dmsbRows = (tyres: readonly ReportedTyre[], startNumber: Text): string[][] => [
  ['StartNumber', 'Name', 'Type', 'Barcode', 'TPMSBarcode'],
  ...tyres.map(({ name, type, barcodeRegulation, barcodeTPMS }) =>
    [startNumber, name, type, barcodeRegulation, barcodeTPMS].map((value) => value ?? ''),
  ),
];

export const dmsbFileName = (eventName: Text, startNumber: Text) =>
  `DMSB_Export_${eventName || 'event'}_Car${startNumber ?? ''}.csv`;

export function downloadDmsbCsv(rows: readonly (readonly string[])[], fileName: string) {
  const quoted = (value: string) => `"${value.replaceAll('"', '""')}"`;
  const text = rows.map((row) => row.map(quoted).join(',')).join('\n');
  // The mark at the start tells spreadsheets how umlauts are written.
  downloadFile(fileName, `\u{feff}${text}`, 'text/csv;charset=utf-8;');
}
