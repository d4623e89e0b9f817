/*
 * Fills example workbooks and compares them with unfilled ones part by part, once for a sheet that
 * is filled in place and once for one that is answered on another sheet. `changedParts` lists what
 * differs, so an unwanted change to another part fails a test as well.
 */
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { exampleWorkbook } from './exampleWorkbook.ts';
import { fillPlaceholders } from './fillPlaceholders.ts';

const read = (path: string) => (path === 'NRun' ? 7 : undefined);

/** Where a part says the same as before, it is the part itself. */
function changedParts(name: string) {
  const [before, after] = [exampleWorkbook(name), fillPlaceholders(exampleWorkbook(name), read)].map((bytes) =>
    unzipSync(bytes),
  );
  expect(Object.keys(after)).toEqual(expect.arrayContaining(Object.keys(before)));
  // `xmlText` adds an XML declaration where the serializer gives none, which by itself would count
  // as a change.
  const withoutHead = (part?: Uint8Array) => part && strFromU8(part).replace(/^<\?xml.*\?>\n?/, '');
  // A new part has no counterpart, so its text is compared with undefined and it is listed too.
  const changed = Object.keys(after).filter((part) => withoutHead(after[part]) !== withoutHead(before[part]));
  return { after, changed };
}

test("a template's placeholders are filled in place, and everything else in the workbook stays", () => {
  const { after, changed } = changedParts('template');
  // The workbook asks for its formulas to be worked out anew.
  expect(changed.sort()).toEqual(['xl/workbook.xml', 'xl/worksheets/sheet1.xml']);
  const sheet = strFromU8(after['xl/worksheets/sheet1.xml']);
  // B2 loses its type s, with which the 7 would be read as an index into the shared strings.
  expect(sheet).toContain('<c r="B2" s="5"><v>7</v></c><c r="C2"><f>template!B2+1</f>');
  // What names no value keeps its placeholder.
  expect(sheet).toContain('<c r="A5" t="s"><v>1</v></c>');
});

test('the sheet "export" stays as it is, and its answers get a sheet of their own', () => {
  const { after, changed } = changedParts('export');
  expect(changed.sort()).toEqual([
    '[Content_Types].xml',
    'xl/_rels/workbook.xml.rels',
    'xl/workbook.xml',
    'xl/worksheets/sheet2.xml',
  ]);
  expect(strFromU8(after['xl/worksheets/sheet2.xml'])).toContain('<c r="B2"><v>7</v></c>');
});
