/*
 * Tests the filling of a workbook from a setup, first placeholder by placeholder and then with
 * whole files. The rows of the first table go through placeholderValue and setupValueAt, covering
 * scaling, missing values and the numbers that stand for a missing part. The second part zips a
 * minimal workbook in memory, fills it, unzips the result and compares the cell texts of each
 * sheet.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate';
import { expect, test } from 'vitest';
import { fillPlaceholders, placeholderValue } from '../../domain/workbook/fillPlaceholders.ts';
import { type ExportedSetup, setupValueAt } from './exportSetupToXlsxTemplate.ts';

/**
 * Each gap here serves a row below: Tape (8) has no measurement, Duct is built in at FRONT alone,
 * and Spring 220 is no custom specification, so none of its properties are found.
 */
const setup = {
  title: 'Quali',
  front: { spring: { kSpring: 220_000 }, hRide: null },
  info: {},
  chassisSpec: {
    customSpecs: [
      {
        _id: 'duct',
        name: 'Duct',
        adjustableProperties: [
          { name: 'Opening', index: 7 },
          { name: 'Tape', index: 8 },
        ],
      },
    ],
    springSpecs: [{ _id: 'spring', name: 'Spring 220' }],
  },
  chassisAssembly: {
    partInstances: [
      { specificationID: 'duct', readingLocation: 'FRONT', measurements: [{ idx: 7, value: 0.02 }] },
      { specificationID: 'spring', readingLocation: 'FRONT', measurements: [] },
    ],
  },
} as unknown as ExportedSetup;
const readSetup = (path: string) => setupValueAt(setup, path);

// What follows the semicolon is a factor, so 220000 with 0.001 gives 220 and 0.02 with 1000 gives
// 20. The factor may have a decimal comma, or stand in braces of its own. Text times a factor is
// NaN, while null or an object gives undefined.
test.each([
  ['front.spring.kSpring', 220_000],
  ['front.spring.kSpring;0.001', 220],
  ['front.spring.kSpring};{0.001', 220],
  ['front.spring.kSpring;0,5', 110_000],
  ['title;2', Number.NaN],
  ['front.hRide;1000', undefined],
  ['front.spring', undefined],
  ['partInstance.Duct.FRONT.Opening.value;1000', 20],
  ['partInstance.Duct.REAR.Opening.value', Number.NaN],
  ['partInstance.Nothing.FRONT.Opening.value', Number.NaN],
  ['partInstance.Spring 220.FRONT.Opening.value', Number.NEGATIVE_INFINITY],
  ['partInstance.Duct.FRONT.Tape.value', Number.POSITIVE_INFINITY],
])('%s', (text, expected) => {
  expect(placeholderValue(readSetup, `\${${text}}`)).toBe(expected);
  // With other text around it, the placeholder yields no value.
  expect(placeholderValue(readSetup, `Rate \${${text}}`)).toBeUndefined();
});

const main = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
/**
 * The ids r0, r1 and so on count from zero and must match the r:id that the workbook gives its
 * sheets.
 */
const relations = (type: string, targets: string[]) =>
  `<Relationships xmlns="x">${targets.map((target, id) => `<Relationship Id="r${id}" Type="${office}/${type}" Target="${target}"/>`).join('')}</Relationships>`;
/**
 * Inline strings keep the text in the cell itself, so the workbook needs no table of shared
 * strings.
 */
const cell = (name: string, text: string) => `<c r="${name}" s="5" t="inlineStr"><is><t>${text}</t></is></c>`;

const placeholders = ['front.spring.kSpring;0.001', 'title;2'].map((text) => `\${${text}}`);

/** Each sheet has a label in A1 and placeholders in B2 and C2. */
function workbook(...names: string[]) {
  const sheet = `<worksheet xmlns="${main}"><sheetData><row r="1">${cell('A1', 'Label')}</row><row r="2">${cell('B2', placeholders[0])}${cell('C2', placeholders[1])}</row></sheetData></worksheet>`;
  const files = {
    '[Content_Types].xml': '<Types xmlns="x"/>',
    '_rels/.rels': relations('officeDocument', ['xl/workbook.xml']),
    'xl/workbook.xml': `<workbook xmlns="${main}" xmlns:r="${office}"><sheets>${names.map((name, id) => `<sheet name="${name}" sheetId="${id + 1}" r:id="r${id}"/>`).join('')}</sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': relations(
      'worksheet',
      names.map((_, id) => `worksheets/sheet${id + 1}.xml`),
    ),
    ...Object.fromEntries(names.map((_, id) => [`xl/worksheets/sheet${id + 1}.xml`, sheet])),
  };
  return zipSync(Object.fromEntries(Object.entries(files).map(([path, text]) => [path, strToU8(text)])));
}

const filled = ['Label', '220', 'NaN'];
const unfilled = ['Label', ...placeholders];

// A lone "template" is filled in place. Next to an "export" both stay as they are, and a third
// sheet holds just the values, without the label. A "setup" is filled and leaves "export" alone,
// and a sheet of another name isn't touched.
test.each([
  [['template'], [filled]],
  [
    ['template', 'export'],
    [unfilled, unfilled, ['220', 'NaN']],
  ],
  [
    ['setup', 'export'],
    [filled, unfilled],
  ],
  [['Other'], [unfilled]],
])('of a workbook with the sheets %s the right one is filled', (names, expected) => {
  const files = unzipSync(fillPlaceholders(workbook(...names), readSetup));
  const read = (path: string) => new DOMParser().parseFromString(strFromU8(files[path]), 'application/xml');
  const sheets = Array.from(read('xl/workbook.xml').querySelectorAll('sheet'));
  // Sheets are read by their position in the workbook, so an added third one has to be stored as
  // sheet3.xml.
  const texts = sheets.map((_, id) =>
    Array.from(read(`xl/worksheets/sheet${id + 1}.xml`).querySelectorAll('c'), ({ textContent }) => textContent),
  );
  expect(texts).toEqual(expected);
});
