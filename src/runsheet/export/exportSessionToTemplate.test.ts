/*
 * Fills an example workbook with two runs, unzips the result and reads its XML to see what was
 * copied, filled in and left alone. The last two tests cover a template that lacks the sheet and
 * the paths that placeholders may hold.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { exampleWorkbook } from '../../domain/workbook/exampleWorkbook.ts';
import { cellAt, type ExportedRun, fillTemplate } from './exportSessionToTemplate.ts';

const lap = (tLapMax: number | null, tLapManual: number | null, ...tSectorsTiming: number[]) => ({
  tLapMax,
  tLapManual,
  tSectorsTiming,
});
/**
 * Lap 2 has a tLapMax of 0, which the export turns into null, so its manual time of 95.2 is the
 * one expected in B6. The second run has no laps at all.
 */
const runs = [
  { NRun: 1, laps: [lap(91.5, null, 30, 31), lap(0, 95.2)] },
  { NRun: 2, laps: [] },
] as unknown as ExportedRun[];

test("a person's workbook gets a sheet for each run and keeps what it has", () => {
  const before = unzipSync(exampleWorkbook('export'));
  const files = unzipSync(fillTemplate(exampleWorkbook('export'), runs));
  const read = (path: string) => new DOMParser().parseFromString(strFromU8(files[path]), 'application/xml');
  const cells = (path: string) =>
    Object.fromEntries(Array.from(read(path).querySelectorAll('c'), (cell) => [cell.getAttribute('r') ?? '', cell]));

  // The sheet of the first run. Its formula in C2 has to point to 'Run 1', or the copy would
  // calculate with the cells of another sheet.
  const first = cells('xl/worksheets/sheet2.xml');
  const texts = Object.entries(first).map(([name, cell]) => [name, cell.textContent]);
  expect(Object.fromEntries(texts)).toEqual({
    B2: '1',
    C2: "'Run 1'!B2+1",
    A5: '1',
    B5: '91.5',
    C5: '30',
    D5: '31',
    A6: '2',
    B6: '95.2',
  });
  expect([first.B2.getAttribute('s'), first.B6.getAttribute('s')]).toEqual(['5', '7']);
  // A run without laps keeps the placeholder.
  expect(cells('xl/worksheets/sheet3.xml').A5.textContent).toBe('1');
  // Type "s" marks an index into the workbook's shared strings, so the 1 in this cell stands for a
  // text and not for lap 1.
  expect(cells('xl/worksheets/sheet3.xml').A5.getAttribute('t')).toBe('s');

  const book = read('xl/workbook.xml');
  expect(Array.from(book.querySelectorAll('sheet'), (sheet) => sheet.getAttribute('name'))).toEqual([
    'export',
    'Run 1',
    'Run 2',
  ]);
  expect(Array.from(book.querySelectorAll('definedName'), ({ textContent }) => textContent)).toEqual([
    'export!$A$1:$F$9',
    "'Run 1'!$A$1:$F$9",
    "'Run 2'!$A$1:$F$9",
  ]);
  // The copied sheet has a drawing of its own that refers to the same picture, whose bytes must
  // stay unchanged.
  expect(strFromU8(files['xl/drawings/_rels/drawing2.xml.rels'])).toContain('/xl/media/logo.png');
  expect(files['xl/media/logo.png']).toEqual(before['xl/media/logo.png']);
});

test('without a sheet "export" the workbook stays as it is', () => {
  const workbook = exampleWorkbook('Export');
  // A copy, so that a change made in place to the input would show up in the comparison.
  const before = workbook.slice();
  expect(fillTemplate(workbook, runs)).toEqual(before);
});

// Lists are joined into one text, while an object cannot be put into a cell and gives undefined.
// The inherited constructor must not be reachable through a path either.
test.each([
  ['driver.name', 'Ann'],
  ['laps.1.tLapMax', 92],
  ['laps[1].tLapMax', 92],
  ['tyreFL.TTyreSurface', '350, 351'],
  ['Run ${NRun', undefined],
  ['driver', undefined],
  ['constructor.name', undefined],
])('the path %s gives %s', (path, expected) => {
  const record = { driver: { name: 'Ann' }, laps: [{}, { tLapMax: 92 }], tyreFL: { TTyreSurface: [350, 351] } };
  expect(cellAt(record, path)).toBe(expected);
});
