import type { CellFormats } from './CellFormats.ts';
import { elements } from './xml.ts';

export type CellValue = string | number | boolean | null | undefined;

const MAIN = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';

/** "AB12" is column 28 of row 12. Both count from 1. */
const columnOf = (cell: Element) =>
  [...(cell.getAttribute('r') ?? '').replace(/\d/g, '')].reduce(
    (sum, letter) => sum * 26 + letter.charCodeAt(0) - 64,
    0,
  );
const rowOf = (row: Element) => Number(row.getAttribute('r'));

function cellName(row: number, column: number): string {
  let letters = '';
  for (let rest = column; rest > 0; rest = Math.floor((rest - 1) / 26))
    letters = String.fromCharCode(65 + ((rest - 1) % 26)) + letters;
  return letters + row;
}

/** Files may leave out the names of rows and cells that follow one another. */
function nameAll(sheet: Document) {
  let number = 0;
  for (const row of elements(sheet, 'row')) {
    number = rowOf(row) || number + 1;
    row.setAttribute('r', String(number));
    let column = 0;
    for (const cell of elements(row, 'c')) {
      column = columnOf(cell) || column + 1;
      cell.setAttribute('r', cellName(number, column));
    }
  }
}

/** One sheet of a workbook. Rows and columns count from 1. */
export class Sheet {
  readonly name: string;
  readonly document: Document;
  /** The workbook's table of texts. */
  readonly #texts: readonly string[];
  readonly #formats: CellFormats;

  constructor(name: string, document: Document, texts: readonly string[], formats: CellFormats) {
    this.name = name;
    this.document = document;
    this.#texts = texts;
    this.#formats = formats;
    nameAll(document);
  }

  /** The cells with a text of their own, row by row. */
  texts(): { row: number; column: number; text: string }[] {
    return elements(this.document, 'c').flatMap((cell) => {
      const text = this.#textOf(cell);
      return text ? { row: Number(cell.getAttribute('r')?.replace(/\D/g, '')), column: columnOf(cell), text } : [];
    });
  }

  /**
   * What the cells say, row by row, and in each row by column from 0 on: also numbers, the results of formulas, and dates
   * as "2027-03-01T12:30:00", on nobody's clock. Rows without any value are left out.
   */
  rows(): string[][] {
    return elements(this.document, 'row')
      .map((row) => {
        const texts: string[] = [];
        for (const cell of elements(row, 'c')) texts[columnOf(cell) - 1] = this.#valueOf(cell);
        return Array.from(texts, (text) => text ?? '');
      })
      .filter((texts) => texts.some(Boolean));
  }

  #valueOf(cell: Element): string {
    const type = cell.getAttribute('t') ?? 'n';
    if (type === 'inlineStr') return textOf(cell);
    const value = elements(cell, 'v')[0]?.textContent ?? '';
    if (type === 's') return this.#texts[Number(value)] ?? '';
    if (type === 'str' || type === 'd') return value;
    if (type === 'b') return value === '1' ? 'TRUE' : 'FALSE';
    // An error is no value.
    if (type !== 'n' || value === '') return '';
    return this.#formats.isDate(Number(cell.getAttribute('s')))
      ? this.#formats.dateText(Number(value))
      : `${Number(value)}`;
  }

  #textOf(cell: Element): string | undefined {
    if (elements(cell, 'f').length) return undefined;
    if (cell.getAttribute('t') === 'inlineStr') return textOf(cell);
    return cell.getAttribute('t') === 's' ? this.#texts[Number(elements(cell, 'v')[0]?.textContent)] : undefined;
  }

  /** Writes a value, and leaves the cell's format as it is. */
  set(row: number, column: number, value: CellValue) {
    const [data] = elements(this.document, 'sheetData');
    const line = this.#place(data, 'row', rowOf, row, String(row));
    line.removeAttribute('spans');
    const cell = this.#place(line, 'c', columnOf, column, cellName(row, column));
    cell.replaceChildren();
    cell.removeAttribute('t');
    if (value === null || value === undefined || value === '') return;
    if (typeof value === 'string') {
      cell.setAttribute('t', 'inlineStr');
      const text = this.#make('t', value);
      text.setAttribute('xml:space', 'preserve');
      const frame = this.#make('is');
      frame.append(text);
      cell.append(frame);
    } else {
      if (typeof value === 'boolean') cell.setAttribute('t', 'b');
      cell.append(this.#make('v', String(Number(value))));
    }
  }

  #make(name: string, text = ''): Element {
    const element = this.document.createElementNS(MAIN, name);
    element.textContent = text;
    return element;
  }

  /** The row or cell at a place, which is put in if it isn't there: the file lists them in order. */
  #place(parent: Element, kind: string, placeOf: (one: Element) => number, place: number, name: string): Element {
    const next = Array.from(parent.children).find((one) => placeOf(one) >= place);
    if (next && placeOf(next) === place) return next;
    const made = this.#make(kind);
    made.setAttribute('r', name);
    parent.insertBefore(made, next ?? null);
    return made;
  }
}

/** Characters that the file's own format can't hold are written as "_x000D_", most often the ends of lines. */
const decoded = (text: string) =>
  text
    .replace(/_x([\dA-F]{4})_/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16)))
    .replaceAll('\r\n', '\n');

/** Of a text in several formats all pieces, without the reading aids of Asian scripts. */
export const textOf = (node: Element) =>
  decoded(
    elements(node, 't')
      .filter((text) => text.parentElement?.localName !== 'rPh')
      .map((text) => text.textContent)
      .join(''),
  );
