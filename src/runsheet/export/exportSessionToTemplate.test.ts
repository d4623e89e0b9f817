import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { cellAt, type ExportedRun, fillTemplate } from './exportSessionToTemplate.ts';

const main = 'xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main"';
const r = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
const relations = (entries: [string, string][]) =>
  `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${entries
    .map(([type, target], place) => `<Relationship Id="r${place}" Type="${r}/${type}" Target="${target}"/>`)
    .join('')}</Relationships>`;

/** Has a bold placeholder in B2 whose text is written in two formats, a formula, a picture and a print area. */
const template = (name: string) => {
  const files = {
    '[Content_Types].xml':
      '<Types xmlns="x"><Override PartName="/xl/worksheets/sheet1.xml" ContentType="sheet"/></Types>',
    '_rels/.rels': relations([['officeDocument', 'xl/workbook.xml']]),
    'xl/workbook.xml': `<workbook ${main} xmlns:r="${r}"><sheets><sheet name="${name}" sheetId="4" r:id="r0"/></sheets><definedNames><definedName name="_xlnm.Print_Area" localSheetId="0">${name}!$A$1:$F$9</definedName></definedNames></workbook>`,
    'xl/_rels/workbook.xml.rels': relations([
      ['worksheet', 'worksheets/sheet1.xml'],
      ['sharedStrings', 'sharedStrings.xml'],
    ]),
    'xl/sharedStrings.xml': `<sst ${main}><si><r><t>$</t></r><r><t>{NRun}</t></r></si><si><t>\${laptimes}</t></si></sst>`,
    'xl/worksheets/sheet1.xml': `<worksheet ${main} xmlns:r="${r}"><sheetData><row r="2"><c r="B2" s="5" t="s"><v>0</v></c><c r="C2"><f>${name}!B2+1</f><v>9</v></c></row><row r="5"><c r="A5" t="s"><v>1</v></c></row><row r="6"><c r="B6" s="7"/></row></sheetData><drawing r:id="r0"/></worksheet>`,
    'xl/worksheets/_rels/sheet1.xml.rels': relations([['drawing', '../drawings/drawing1.xml']]),
    'xl/drawings/drawing1.xml': '<wsDr/>',
    'xl/drawings/_rels/drawing1.xml.rels': relations([['image', '../media/logo.png']]),
    'xl/media/logo.png': '\u0089PNG',
  };
  return zipSync(Object.fromEntries(Object.entries(files).map(([path, text]) => [path, strToU8(text)])));
};

const lap = (tLapMax: number | null, tLapManual: number | null, ...tSectorsTiming: number[]) => ({
  tLapMax,
  tLapManual,
  tSectorsTiming,
});
const runs = [
  { NRun: 1, laps: [lap(91.5, null, 30, 31), lap(0, 95.2)] },
  { NRun: 2, laps: [] },
] as unknown as ExportedRun[];

test("a person's workbook gets a sheet for each run and keeps what it has", () => {
  const before = unzipSync(template('export'));
  const files = unzipSync(fillTemplate(template('export'), runs));
  const read = (path: string) => new DOMParser().parseFromString(strFromU8(files[path]), 'application/xml');
  const cells = (path: string) =>
    Object.fromEntries(Array.from(read(path).querySelectorAll('c'), (cell) => [cell.getAttribute('r') ?? '', cell]));

  const first = cells('xl/worksheets/sheet2.xml');
  const texts = Object.entries(first).map(([name, cell]) => [name, cell.textContent]);
  expect(Object.fromEntries(texts)).toEqual({
    B2: '1',
    C2: "'Run 1'!B2+1",
    ...{ A5: '1', B5: '91.5', C5: '30', D5: '31' },
    ...{ A6: '2', B6: '95.2' },
  });
  expect([first.B2.getAttribute('s'), first.B6.getAttribute('s')]).toEqual(['5', '7']);
  // A run without laps keeps the placeholder.
  expect(cells('xl/worksheets/sheet3.xml').A5.textContent).toBe('1');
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
  expect(strFromU8(files['xl/drawings/_rels/drawing2.xml.rels'])).toContain('/xl/media/logo.png');
  expect(files['xl/media/logo.png']).toEqual(before['xl/media/logo.png']);
});

test('without a sheet "export" the workbook stays as it is', () => {
  const workbook = template('Export');
  const before = workbook.slice();
  expect(fillTemplate(workbook, runs)).toEqual(before);
});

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
