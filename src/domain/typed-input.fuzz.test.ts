/*
 * Feeds random input through the parsers and formatters of the domain. One test asks only for
 * results of the right kind, the other for a round trip in which a shown value reads back as the
 * same text.
 */
import { expect, test } from 'vitest';
import { hostile, tryCases } from '../../tools/random.ts';
import { convertStringToNumber, parseNumericValue } from './numbers.ts';
import { parseTime, timeString } from './time.ts';
import { type TypedUnit, unitsOfQuantity } from './units.ts';
import { convertServerValueToDisplayString, type InputType, parseInputStringToServerValue } from './values.ts';
import { convertLocalTimeToUtc, convertUtcToLocalTime } from './zones.ts';

const units = Object.entries(unitsOfQuantity).flatMap(([type, names]) =>
  Object.keys(names).map((unit) => ({ type, unit }) as TypedUnit),
);
const types: InputType[] = ['percent', 'datetime-local', 'time', 'number', 'select', 'textarea', 'text', 'checkbox'];
/**
 * Whole pieces such as "000" and "kg" let random joining form thousands groups and numbers with
 * units, which single characters would seldom do.
 */
const pieces = [...'0123456789', '000', ',', '.', ':', '-', '+', 'e', ' ', '\u00a0', 'kg', '%', 'T', 'Z', ...hostile];
const broken = /undefined|\[object|Infinity$/;

test('whatever is typed becomes a value or nothing, and shows as a text', () =>
  tryCases(5000, ({ text, pick, random }) => {
    const input = text(pieces, 12);
    for (const number of [convertStringToNumber(input), parseTime(input)])
      expect(number === null || typeof number === 'number', input).toBe(true);
    expect(parseNumericValue(input)).toBeTypeOf('number');
    for (const zone of [null, 'Europe/Paris', pick(hostile)]) {
      expect(convertLocalTimeToUtc(input, zone)).toBeTypeOf('string');
      expect(convertUtcToLocalTime(input, zone)).toBeTypeOf('string');
    }
    // The same choice goes to parsing and to showing, so a value is always shown as the kind it
    // was read as.
    const of = random() < 0.5 ? { typedUnit: pick(units) } : { type: pick(types) };
    const value = parseInputStringToServerValue({ input, ...of });
    const limitDecimals = pick([null, 0, 3, 12]);
    const shown = convertServerValueToDisplayString({ value, limitDecimals, groupThousands: random() < 0.5, ...of });
    expect(shown).toBeTypeOf('string');
    // Typed text may be shown as it is, so a hostile piece could bring a forbidden word itself. An
    // empty piece is skipped, since every text includes it.
    if (!hostile.some((one) => one && input.includes(one))) expect(shown).not.toMatch(broken);
  }));

/** Opening a field and leaving it must not change its value. */
test('a shown number reads back as the number that was shown', () =>
  tryCases(5000, ({ pick, random, below }) => {
    const typedUnit = pick(units);
    const value = (random() - 0.3) * 10 ** below(7);
    const shown = convertServerValueToDisplayString({ value, typedUnit });
    const again = parseInputStringToServerValue({ input: shown, typedUnit });
    // Texts are compared, not numbers, because showing may round the value.
    expect(convertServerValueToDisplayString({ value: again, typedUnit }), JSON.stringify(typedUnit)).toBe(shown);

    // Whole milliseconds below one hour, since from there on timeString drops the seconds.
    const seconds = below(3_600_000) / 1000;
    // 999 stands for a missing time and shows as nothing.
    if (seconds !== 999) expect(parseTime(timeString(seconds))).toBe(seconds);
  }));
