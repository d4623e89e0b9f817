import { pressureFromSI } from './si.ts';
import { isSameUnit, visibleText } from './unit-spelling.ts';

/** One kind of decimal mark, the point. */
function withPoint(digits: string): string {
  // 1,234.5 and 1.234,5 and 1,234,567: the marks between groups of three only help the eye.
  if (/^\d{1,3}(,\d{3})+\.\d*$/.test(digits) || /^\d{1,3}(,\d{3}){2,}$/.test(digits)) return digits.replaceAll(',', '');
  if (/^\d{1,3}(\.\d{3})+,\d*$/.test(digits) || /^\d{1,3}(\.\d{3}){2,}$/.test(digits))
    return digits.replaceAll('.', '').replace(',', '.');
  return digits.replaceAll(',', '.');
}

/**
 * A sign, one number and what stands behind it. Pasted numbers come with the longer minus of a printed table, and with
 * narrow blanks between their thousands; an ordinary blank stands between two numbers.
 */
const entry =
  /^\s*([-+\u2212]?)\s*(\d{1,3}(?:[\u00a0\u202f'\u2019]\d{3})+(?:[.,]\d*)?|[.,]*\d[\d.,]*)(\s*(?:[^\d\s].*)?)$/;

/**
 * What a person typed as a number: null for nothing and for words, not-a-number for a lone minus and for what holds more
 * than one number: "10-20" is none that anybody meant. Behind it may stand one of the given units and nothing else, since
 * nothing is converted: "15 F" are no 15 °C, and "39O" was meant as 390.
 */
export function convertStringToNumber(text: string | null | undefined, units: readonly string[] = []): number | null {
  if (!text || !/\d/.test(text)) return text && /^\s*[-\u2212]/.test(text) ? Number.NaN : null;
  const [, sign, digits, unit] = entry.exec(visibleText(text)) ?? [];
  if (!digits || (unit.trim() && !units.some((own) => isSameUnit(unit, own)))) return Number.NaN;
  const number = Number(withPoint(digits.replace(/[^\d.,]/g, '')));
  return sign && sign !== '+' ? -number : number;
}

const decimalNumber = /^\s*[-+]?(?:\d+(?:\.\d*)?|\.\d+)(?:e[-+]?\d+)?\s*$/i;

/** A number, or a text that as a whole is one; not-a-number otherwise. */
export function parseNumericValue(value: unknown): number {
  if (typeof value === 'number') return value;
  return typeof value === 'string' && decimalNumber.test(value) ? Number(value) : Number.NaN;
}

/** Moves the decimal point as the number is written: 0.07 becomes 7, which 0.07 * 100 doesn't. */
export function shiftDecimal(value: number, places: number): number {
  const [mantissa, exponent = '0'] = String(value).split('e');
  return Number.isFinite(value) ? Number(`${mantissa}e${Number(exponent) + places}`) : value;
}

export const convertPercent = (fraction: number | null | undefined) =>
  fraction === null || fraction === undefined ? null : shiftDecimal(fraction, 2);
export const unconvertPercent = (percentage: number | null | undefined) =>
  percentage === null || percentage === undefined ? null : percentage / 100;

/** The shortest decimal text that reads back to the same number, without an exponent. */
export function plainText(value: number): string {
  const text = String(value);
  const parts = /^(-?)(\d)(?:\.(\d+))?e([-+]\d+)$/.exec(text);
  if (!parts) return text;
  const [, sign, first, rest = '', power] = parts;
  const exponent = Number(power);
  const digits = first + rest;
  return exponent < 0 ? `${sign}0.${'0'.repeat(-exponent - 1)}${digits}` : sign + digits.padEnd(exponent + 1, '0');
}

/** Rounds the number as it is written: 1.005 to two decimals is 1.01, and halves go up. */
export function roundDecimal(value: number, places: number): number {
  // None is written with more.
  if (places > 100) return value;
  // Half a place would shift the number.
  const decimals = Math.trunc(places);
  const power = 10 ** decimals;
  const shifted = value * power;
  // Only near a half, and for very large numbers, does it matter that binary numbers aren't what is written.
  const isClear = Math.abs(shifted) < 1e9 && Math.abs(shifted - Math.floor(shifted) - 0.5) > 1e-6;
  if (isClear && decimals >= 0 && decimals <= 20) return Math.round(shifted) / power;
  return shiftDecimal(Math.round(shiftDecimal(value, decimals)), -decimals);
}

/** Exactly so many decimals up to 20, halves away from zero; nothing is ever "-0.00". */
export function fixedText(value: number, decimals: number): string {
  const text = value.toFixed(Math.min(Math.max(decimals, 0), 20));
  return text.startsWith('-') && Number(text) === 0 ? text.slice(1) : text;
}

/** At most six decimals, without trailing zeros. */
export const shortText = (value: number) =>
  Number.isFinite(value) ? plainText(Number(value.toFixed(6)) + 0) : `${value}`;

/** Pascals as psi with three decimals. */
export const convertPressureUnitToAccuratePSI = (pascals: number) => roundDecimal(pressureFromSI(pascals, 'PSI'), 3);
