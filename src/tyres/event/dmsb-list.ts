import { uniqBy } from 'es-toolkit';
import { type Corner, corners } from '../../domain/corners.ts';
import { formulaText } from '../../domain/formula-text.ts';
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

/** Set by set, each corner by corner, and then the loose tyres. One that several sets have stands in each of them. */
export function tyresBySet<TyreSet extends ReportedSet>(
  sets: readonly TyreSet[],
  tyres: readonly ReportedTyre[],
  looseTyres: readonly ReportedTyre[],
): { tyre: ReportedTyre; set?: TyreSet }[] {
  const listed = new Map(tyres.map((tyre) => [tyre._id, tyre]));
  const tyresOf = (set: TyreSet) =>
    uniqBy(
      corners.flatMap((corner) => set[`tyre${corner}`] ?? []),
      ({ _id }) => _id,
    );
  const inSets = sets
    .toSorted(sortByName)
    .flatMap((set) => tyresOf(set).map((tyre) => ({ tyre: listed.get(tyre._id) ?? tyre, set })));
  return [...inSets, ...looseTyres.map((tyre) => ({ tyre }))];
}

/** The same for the authority, to which each is reported once. */
export const dmsbTyreOrder = (...lists: Parameters<typeof tyresBySet>): ReportedTyre[] =>
  uniqBy(
    tyresBySet(...lists).map(({ tyre }) => tyre),
    ({ _id }) => _id,
  );

export const dmsbRows = (tyres: readonly ReportedTyre[], startNumber: Text): string[][] => [
  ['StartNumber', 'Name', 'Type', 'Barcode', 'TPMSBarcode'],
  ...tyres.map(({ name, type, barcodeRegulation, barcodeTPMS }) =>
    [startNumber, name, type, barcodeRegulation, barcodeTPMS].map((value) => value ?? ''),
  ),
];

export const dmsbFileName = (eventName: Text, startNumber: Text) =>
  `DMSB_Export_${eventName || 'event'}_Car${startNumber ?? ''}.csv`;

export function downloadDmsbCsv(rows: readonly (readonly string[])[], fileName: string) {
  const quoted = (value: string) => `"${formulaText.test(value) ? "'" : ''}${value.replaceAll('"', '""')}"`;
  const text = rows.map((row) => row.map(quoted).join(',')).join('\n');
  // The mark at the start tells spreadsheets how umlauts are written.
  downloadFile(fileName, `\u{feff}${text}`, 'text/csv;charset=utf-8;');
}
