import { suffixForTypedUnit } from './display-units.ts';
import { parseNumericValue, plainText } from './numbers.ts';
import { timeString, timeStringFromSeconds } from './time.ts';
import type { TypedUnit } from './units.ts';
import {
  convertServerValueToDisplayString,
  type InputType,
  parseInputStringToServerValue,
  type ServerValue,
  type TypingRules,
} from './values.ts';
import { convertLocalTimeToUtc, convertUtcToLocalTime, laptopZone } from './zones.ts';

/** How a field writes and reads its value. */
export interface FieldKind extends TypingRules {
  type?: InputType;
  /** Quantity and unit that the value is shown and typed in; it is stored in SI. Seconds may be typed as "1:23.456". */
  typedUnit?: TypedUnit | null;
  /** always this many */
  limitDecimals?: number | null;
  /** at most this many, without zeros at the end; 0 for a time in whole seconds */
  maxDecimals?: number | null;
  fixedDecimals?: number | null;
  /** at least this many, and all that were typed: 2.25 stays 2.25, and 2 is 2.0 */
  leastDecimals?: number | null;
  /** In bar, three digits without a point are hundredths. For tyres only. */
  tyrePressureShorthand?: boolean;
  /** Whose clock a date and time is read on; without it this machine's. */
  timeZone?: string | null;
  /** Of a number, as it is stored. */
  min?: number | string;
  max?: number | string;
}

/** From an hour on with its seconds: in a table "02:00" are two hours, but whoever types it means two minutes. */
function timeText(value: ServerValue): string {
  const seconds = Math.round(parseNumericValue(value) * 1000) / 1000;
  return Math.abs(seconds) >= 3600 ? timeStringFromSeconds(seconds, !Number.isInteger(seconds)) : timeString(seconds);
}

/** Of waits and lengths, which nobody types to the thousandth. */
function wholeTimeText(value: ServerValue): string {
  const seconds = Math.round(parseNumericValue(value));
  return seconds && Math.abs(seconds) < 3600 ? timeString(seconds, false, true) : timeStringFromSeconds(seconds);
}

/** What has more was calculated, or typed in another unit. */
const TYPED_DECIMALS = 4;

/** Nobody wants to read the traces of a calculation, but everybody what was typed. */
function withTypedDecimals(value: ServerValue, kind: FieldKind, least: number): string {
  const written = (limitDecimals: number) => convertServerValueToDisplayString({ ...kind, value, limitDecimals });
  const [, decimals = ''] = written(TYPED_DECIMALS + 2)
    .replace(/0+$/, '')
    .split('.');
  if (decimals.length <= TYPED_DECIMALS) return written(Math.max(least, decimals.length));
  // In metres a ride height begins with zeros, which don't count.
  const [, small] = /^-?0\.(0*\d{1,4}?)0*$/.exec(written(10)) ?? [];
  if (small) return written(Math.max(least, small.length));
  // 1.2 mm are no 0.0 in.
  const isSeen = (text: string) => /[1-9]/.test(text);
  return [least, TYPED_DECIMALS, TYPED_DECIMALS + 2].map(written).find(isSeen) ?? written(least);
}

/** The text of a stored value in a field: it reads back as the value that it shows. */
export function fieldText(value: ServerValue, { type = 'text', timeZone, maxDecimals, ...kind }: FieldKind): string {
  const { typedUnit } = kind;
  if (value === null || value === undefined || value === '') return '';
  if (!typedUnit && type === 'time') return maxDecimals === 0 ? wholeTimeText(value) : timeText(value);
  if (!typedUnit && type === 'datetime-local') {
    return typeof value === 'boolean' ? '' : convertUtcToLocalTime(value, timeZone).replace(/:\d\d\.\d+$/, '');
  }
  if (typeof kind.leastDecimals === 'number' && type !== 'select')
    return withTypedDecimals(value, { ...kind, type }, kind.leastDecimals);
  const text = convertServerValueToDisplayString({
    ...kind,
    value,
    type,
    limitDecimals: kind.limitDecimals ?? maxDecimals,
  });
  if (!text || !Number.isFinite(Number(text))) return text;
  if (typeof maxDecimals === 'number') return plainText(Number(text));
  // Options are written with their few decimals; a stored value carries the traces of its conversion.
  return type === 'select' && typedUnit ? String(Number(Number(text).toFixed(4))) : text;
}

/**
 * What a person typed, as it is stored: null for nothing, not-a-number for what can't be read. A time that comes twice, when
 * clocks go back, is the one nearer to what `stood` there.
 */
export function typedValue(input: string, { type = 'text', timeZone, ...kind }: FieldKind, stood?: ServerValue) {
  if (!kind.typedUnit && type === 'datetime-local') {
    // A year that is still being typed is one of the first centuries.
    if (input === '') return null;
    const near = typeof stood === 'boolean' ? null : stood;
    return (/^[1-9]\d{3}-/.test(input) && convertLocalTimeToUtc(input, timeZone, near)) || Number.NaN;
  }
  const isClock = kind.typedUnit?.unit === 'SECONDS' && input.includes(':');
  const value = parseInputStringToServerValue(isClock ? { input, type: 'time' } : { ...kind, input, type });
  // Letters in place of a number are no wish to empty the value.
  return value === null && input.trim() ? Number.NaN : value;
}

/** Says beside the field why its text isn't taken. */
export function refusalOf({ type, typedUnit, isWhole }: FieldKind): string {
  if (isWhole) return 'Not a whole number';
  if (type === 'time' && !typedUnit) return 'Not a time';
  return type === 'datetime-local' && !typedUnit ? 'Not a date' : 'Not a number';
}

/** The same for a number that can be read, but is too small or too large. */
export function outOfRange(value: ServerValue, { min, max, ...kind }: FieldKind): string | undefined {
  if (typeof value !== 'number') return undefined;
  const shown = (limit: number | string = '') => (kind.typedUnit ? fieldText(Number(limit), kind) : limit);
  if (value < Number(min ?? value)) return `Less than ${shown(min)}`;
  return value > Number(max ?? value) ? `More than ${shown(max)}` : undefined;
}

/** How a field writes its value, as plain data that outlives the field. */
export interface WrittenKind extends FieldKind {
  /** Of a select, by the text of the value: how the options read that differ from it. */
  options?: Readonly<Record<string, string>>;
}

/** A value with its unit, as its person reads it; the empty text for nothing, and for an id that no option has. */
export function writtenText(value: ServerValue, { options, ...kind }: WrittenKind): string {
  const text = fieldText(value, kind);
  if (kind.type === 'checkbox') return text === '1' ? 'yes' : 'no';
  if (options?.[text]) return options[text];
  if (!text || isRecordID(text)) return '';
  return `${kind.type === 'datetime-local' ? text.replace('T', ' ') : text} ${fieldSuffix(kind)}`.trim();
}

/** Nobody reads an id. */
export const isRecordID = (text: string) => /^[\da-f]{24}$/.test(text);

/** "Europe/Berlin" is Berlin time to everybody who reads a clock. */
const placeOf = (zone: string) => zone.slice(zone.lastIndexOf('/') + 1).replaceAll('_', ' ');

/** Stands after the value: its unit, or whose clock it is read on. */
export const fieldSuffix = ({ type, typedUnit, timeZone }: FieldKind): string =>
  type === 'datetime-local' && !typedUnit ? placeOf(timeZone || laptopZone()) : suffixForTypedUnit(typedUnit);
