/*
 * Builds the bytes of a small xlsx file in memory. Each part is written as XML text, encoded as
 * UTF-8 and zipped under its path, and the relationships link the workbook to its sheet, styles
 * and shared strings by their ids.
 */
import { strToU8, zipSync } from 'fflate';

/** For tests: a workbook of rows, whose cells are texts or, from "<c" on, XML. */
export function issueWorkbook(rows: Partial<Record<string, string>>[], sheet = 'Global Issues List') {
  const main = 'xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main"';
  const r = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
  const relation = (id: string, type: string, target: string) =>
    `<Relationship Id="${id}" Type="${r}/${type}" Target="${target}"/>`;
  // XML only gets its address added: '<c s="3">' in column A of row 4 becomes '<c r="A4" s="3">'.
  // Texts are put in as they are, so a caller has to escape `&` itself.
  const cell = (name: string, value: string) =>
    value.startsWith('<')
      ? value.replace('<c', `<c r="${name}"`)
      : `<c r="${name}" t="inlineStr"><is><t>${value}</t></is></c>`;
  const data = rows.map((cells, index) => {
    // The first entry lands in row 2, and the sheet has no row 1.
    const number = index + 2;
    return `<row r="${number}">${Object.entries(cells)
      .map(([column, value]) => cell(`${column}${number}`, value ?? ''))
      .join('')}</row>`;
  });
  // A cell's `s` counts the `xf` entries from 0: 1 is the built-in date and time format 22, and 3
  // is the format that writes "days" after a number. The one shared string consists of two runs,
  // which together read "Oil leak".
  const files = {
    '_rels/.rels': `<Relationships>${relation('a', 'officeDocument', 'xl/workbook.xml')}</Relationships>`,
    'xl/workbook.xml': `<workbook ${main} xmlns:r="${r}"><sheets><sheet name="${sheet}" sheetId="1" r:id="b"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': `<Relationships>${relation('b', 'worksheet', 'worksheets/sheet1.xml')}${relation('c', 'styles', 'styles.xml')}${relation('d', 'sharedStrings', 'sharedStrings.xml')}</Relationships>`,
    'xl/styles.xml': `<styleSheet ${main}><numFmts><numFmt numFmtId="170" formatCode="dd&quot;.&quot;mm yyyy"/><numFmt numFmtId="171" formatCode="0.0&quot; days&quot;"/></numFmts><cellXfs><xf numFmtId="0"/><xf numFmtId="22"/><xf numFmtId="170"/><xf numFmtId="171"/></cellXfs></styleSheet>`,
    'xl/sharedStrings.xml': `<sst ${main}><si><r><t>Oil </t></r><r><rPr><b/></rPr><t>leak</t></r></si></sst>`,
    'xl/worksheets/sheet1.xml': `<worksheet ${main}><sheetData>${data.join('')}</sheetData></worksheet>`,
  };
  return zipSync(Object.fromEntries(Object.entries(files).map(([path, text]) => [path, strToU8(text)])));
}
