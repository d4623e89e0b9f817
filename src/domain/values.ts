import { spellingsOfUnit } from './display-units.ts';
import { assertUnreachable, notNullish } from './guards.ts';
import {
  convertStringToNumber,
  fixedText,
  parseNumericValue,
  plainText,
  roundDecimal,
  shiftDecimal,
  shortText,
  unconvertPercent,
} from './numbers.ts';
import { fromSI, toSI } from './si.ts';
import { isTypedTime, parseTime, timeString } from './time.ts';
import type { TypedUnit } from './units.ts';
import { convertLocalTimeToUtc, convertUtcToLocalTime } from './zones.ts';

export type InputType =
  'percent' | 'datetime-local' | 'time' | 'number' | 'select' | 'textarea' | 'text' | 'password' | 'checkbox';

export type ServerValue = number | string | boolean | null | undefined;

type DisplayOptions = {
  value: ServerValue;
  type?: InputType | null;
  typedUnit?: TypedUnit | null;
  limitDecimals?: number | null;
  /** only without a typed unit */
  fixedDecimals?: number | null;
  emptyValueSymbol?: string;
  groupThousands?: boolean;
  /** Tyre pressures in bar are typed without the point: 185 for 1.85. Other pressures must not ask for it. */
  tyrePressureShorthand?: boolean;
};

const ownText = (value: ServerValue) => (typeof value === 'number' ? plainText(value) : String(value));

const group = (text: string) => text.replace(/\d+/, (run) => run.replace(/\B(?=(?:\d{3})+$)/g, '\u00a0'));

/** A stored value (SI units, fractions, seconds, instants) as a person reads it. */
export function convertServerValueToDisplayString(options: DisplayOptions): string {
  const { value, type, typedUnit, limitDecimals, fixedDecimals, emptyValueSymbol = '', groupThousands } = options;
  if (value === null || value === undefined || value === '' || value === 'null' || value === 'NaN') {
    return emptyValueSymbol;
  }
  if (Number.isNaN(value)) return emptyValueSymbol;
  const number = parseNumericValue(value);
  const isDate = type === 'datetime-local' && !typedUnit;
  if (typeof value === 'string' && Number.isNaN(number) && !isDate) return value;
  if (typeof value === 'boolean' && !type) return String(value);

  const finish = (text: string) => (groupThousands ? group(text) : text);
  const write = (result: number, unlimited: (value: number) => string) =>
    finish(typeof limitDecimals === 'number' ? fixedText(result, limitDecimals) : unlimited(result));

  if (!typedUnit && typeof fixedDecimals === 'number' && Number.isFinite(number)) {
    return finish(fixedText(roundDecimal(number, fixedDecimals), fixedDecimals));
  }
  if (typedUnit) {
    if (Number.isNaN(number)) return ownText(value);
    switch (typedUnit.type) {
      case 'STRING':
      case 'BOOLEAN':
      case 'LOCATION':
      case 'ORIENTATION':
        return ownText(value);
      case 'NUMBER':
        return write(number, shortText);
      case 'PRESSURE': {
        const isShorthand =
          options.tyrePressureShorthand && typedUnit.unit === 'BAR' && isTyreShorthand(ownText(value));
        return write(fromSI('PRESSURE', isShorthand ? number / 100 : number, typedUnit.unit), (result) =>
          fixedText(result, 2),
        );
      }
      default:
        return write(fromSI(typedUnit.type, number, typedUnit.unit as never), shortText);
    }
  }
  switch (type) {
    case null:
    case undefined:
    case 'select':
    case 'textarea':
    case 'text':
    case 'password':
      return ownText(value);
    case 'percent':
      return Number.isNaN(number) ? '' : write(shiftDecimal(number, 2), plainText);
    case 'datetime-local':
      return typeof value === 'boolean' ? '' : convertUtcToLocalTime(value).replace(/:\d\d\.\d+$/, '');
    case 'time':
      return timeString(number);
    case 'number':
      return Number.isNaN(number) ? '' : write(number, plainText);
    case 'checkbox':
      return value === true ? '1' : '0';
    default:
      return assertUnreachable(type);
  }
}

/** From 100 bar on, a stored tyre pressure was typed without its point. */
const isTyreShorthand = (pascals: string) => pascals.length === 8 && !pascals.includes('.');

/** What a person may type into a field besides a bare number. */
export type TypingRules = {
  /** Its unit, where that is no `typedUnit`: "kg". */
  unit?: string;
  /** What it shows behind its value. */
  suffix?: string;
  /** Of a percentage that may fall below zero: a lap can also charge the battery. */
  isSigned?: boolean;
  /** Of a count, which the server takes no part of. */
  isWhole?: boolean;
};

type InputOptions = TypingRules & {
  input: string;
  type?: InputType | null;
  typedUnit?: TypedUnit | null;
  tyrePressureShorthand?: boolean;
};

const unitsOf = ({ suffix, type, typedUnit, unit }: InputOptions) => [
  ...(typedUnit ? spellingsOfUnit(typedUnit) : type === 'percent' ? ['%'] : []),
  // Behind a measure it may say more than its unit, as "mm IN" does, which nobody may type against the sign.
  ...[unit, typedUnit?.unit ? null : suffix].filter(notNullish),
];

/** What a person typed, as the server stores it; not-a-number or null for what can't be read. */
export function parseInputStringToServerValue(options: InputOptions): number | string | boolean | null {
  const { input, type, typedUnit, tyrePressureShorthand = false } = options;
  const readNumber = () => convertStringToNumber(input, unitsOf(options));
  if (typedUnit) {
    switch (typedUnit.type) {
      case 'STRING':
      case 'LOCATION':
      case 'ORIENTATION':
        return input;
      case 'BOOLEAN':
        return input !== '';
      case 'NUMBER':
        return readNumber();
      case 'PRESSURE': {
        const pressure = readNumber();
        const isShorthand = tyrePressureShorthand && typedUnit.unit === 'BAR' && /^\D*\d{3}\D*$/.test(input);
        return pressure === null ? null : toSI('PRESSURE', isShorthand ? pressure / 100 : pressure, typedUnit.unit);
      }
      default: {
        const number = readNumber();
        return number === null ? null : toSI(typedUnit.type, number, typedUnit.unit as never);
      }
    }
  }
  switch (type) {
    case null:
    case undefined:
      return input;
    case 'time':
      return isTypedTime(input) ? parseTime(input) : null;
    case 'percent': {
      const percentage = input === '' ? null : (readNumber() ?? Number.NaN);
      if (percentage && percentage < 0 && !options.isSigned) return Number.NaN;
      return unconvertPercent(percentage);
    }
    case 'number': {
      const number = readNumber();
      return options.isWhole && number !== null && !Number.isInteger(number) ? Number.NaN : number;
    }
    case 'select':
    case 'textarea':
    case 'text':
    case 'password':
      return input || null;
    case 'checkbox':
      return input === '1';
    case 'datetime-local':
      return convertLocalTimeToUtc(input) || null;
    default:
      return assertUnreachable(type);
  }
}
