/*
 * Builds a small xlsx package in memory: paths are mapped to texts, which are encoded and zipped
 * into the bytes of a workbook. The parts find one another through relationship files, whose ids
 * `relations` generates and the XML quotes by hand.
 */
import { strToU8, zipSync } from 'fflate';

const main = 'xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main"';
const r = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
/**
 * Ids count from the place in the list, so the order of entries matters: the worksheet comes first
 * and is r0, which the workbook's sheet element names, and the shared strings become r1.
 */
const relations = (entries: [string, string][]) =>
  `<Relationships xmlns="http://schemas.openxmlformats.org/package/2006/relationships">${entries
    .map(([type, target], place) => `<Relationship Id="r${place}" Type="${r}/${type}" Target="${target}"/>`)
    .join('')}</Relationships>`;

/** For tests: a workbook of one sheet. It has a bold placeholder in B2 whose text is written in two formats, a formula, a picture and a print area. */
export const exampleWorkbook = (name: string) => {
  // `name` goes unescaped into the XML and unquoted into the formula and the print area, so it has
  // to be a plain word. Cells of type s hold an index: B2 points to shared string 0, A5 to 1.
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
