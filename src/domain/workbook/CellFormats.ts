import { elements } from './xml.ts';

/** The date and time formats that every program knows by their number. */
const isKnownDate = (id: number) =>
  (id >= 14 && id <= 22) || (id >= 27 && id <= 36) || (id >= 45 && id <= 47) || (id >= 50 && id <= 58);

/** Without what a format writes as it stands, and its colours. */
const isDateCode = (code: string) =>
  /[ymdhs]/i.test(code.replace(/"[^"]*"|\\.|_.|\*.|\[(?!h+\]|m+\]|s+\])[^\]]*\]/gi, ''));

const DAY = 24 * 3_600_000;

/** Tells the dates of a workbook from its other numbers: they differ only in how they are shown. */
export class CellFormats {
  readonly #dateStyles: ReadonlySet<number>;
  /** 1 January 1970 as the workbook counts days. */
  readonly #epoch: number;

  constructor(book: Document, styles?: Document) {
    const isFrom1904 = elements(book, 'workbookPr').some((one) =>
      /^(1|true)$/.test(one.getAttribute('date1904') ?? ''),
    );
    this.#epoch = isFrom1904 ? 24_107 : 25_569;
    const codes = new Map(
      (styles ? elements(styles, 'numFmt') : []).map((one) => [
        Number(one.getAttribute('numFmtId')),
        one.getAttribute('formatCode') ?? '',
      ]),
    );
    const cells = styles && elements(styles, 'cellXfs')[0];
    const isDate = (format: Element) => {
      const id = Number(format.getAttribute('numFmtId'));
      const code = codes.get(id);
      return code === undefined ? isKnownDate(id) : isDateCode(code);
    };
    this.#dateStyles = new Set(
      (cells ? elements(cells, 'xf') : []).flatMap((one, style) => (isDate(one) ? style : [])),
    );
  }

  isDate(style: number): boolean {
    return this.#dateStyles.has(style);
  }

  /** "2027-03-01T12:30:00", to the second. */
  dateText(days: number): string {
    const date = new Date(Math.round(((days - this.#epoch) * DAY) / 1000) * 1000);
    return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(0, 19);
  }
}
