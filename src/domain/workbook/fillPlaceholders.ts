import type { CellValue } from './Sheet.ts';
import { Workbook } from './Workbook.ts';

export const WORKBOOK_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Gives the value at a path, as it is stored. */
type ReadPath = (path: string) => unknown;

/** What a placeholder stands for: "${front.spring.kSpring;0.001}" is the value at the path times the factor. */
export function placeholderValue(read: ReadPath, placeholder: string): CellValue {
  const [first, second] = placeholder.split(';');
  const value = read(first.replace('${', '').replace('}', ''));
  if (value === null || value === undefined || typeof value === 'object') return undefined;
  if (second === undefined) return value as CellValue;
  // People write "0,5" as well.
  const factor = Number.parseFloat(second.replace('{', '').replace(',', '.'));
  return typeof value === 'string' ? Number.NaN : Number(value) * factor;
}

/** A workbook has no numbers for them. */
const asCell = (value: CellValue) => (typeof value === 'number' && !Number.isFinite(value) ? String(value) : value);

/**
 * Fills a person's workbook with values. The placeholders of its sheet "export" are answered on the sheet "Setup", which
 * is made if the workbook has none; those of a sheet "template" on itself. Without either it stays as it is.
 */
export function fillPlaceholders(template: Uint8Array, read: ReadPath): Uint8Array {
  const workbook = new Workbook(template);
  const find = (name: string) => workbook.sheets.find((sheet) => sheet.name === name);
  const source = find('export') ?? find('template');
  if (!source) return template;
  // Names of sheets differ in more than capitals.
  const own = workbook.sheets.find(({ name }) => name.toLowerCase() === 'setup');
  const target = source.name === 'export' ? (own ?? workbook.add('Setup')) : source;
  for (const { row, column, text } of source.texts()) {
    const value = text.includes('${') ? placeholderValue(read, text) : undefined;
    if (value !== undefined) target.set(row, column, asCell(value));
  }
  return workbook.toBytes();
}
