/*
 * Holds the functions and constants a formula may name, each under its full written path. The
 * parser looks them up while reading and calls a function with the frame and its evaluated
 * arguments. Arguments are converted through that frame, so long texts count towards the limit of
 * the evaluation.
 */
import { type Frame, toNumber, toText } from './values.ts';

type Call = (frame: Frame, values: unknown[]) => unknown;

const numeric =
  (calculate: (...numbers: number[]) => number): Call =>
  (frame, values) =>
    calculate(...values.map((value) => toNumber(frame, value)));

/**
 * Reads the number a text begins with: "12.5 mm" gives 12.5, "mm" gives NaN.
 */
const parse: Call = (frame, [value]) => Number.parseFloat(toText(frame, value));
/**
 * Doesn't convert, so a text such as "a" is not NaN.
 */
const isNotANumber: Call = (_, [value]) => Number.isNaN(value);

const functions: Record<string, Call> = {
  parseFloat: parse,
  'Double.Parse': parse,
  'Double.IsNaN': isNotANumber,
  'Number.isNaN': isNotANumber,
};

const mathematics = {
  Abs: Math.abs,
  Cbrt: Math.cbrt,
  Sqrt: Math.sqrt,
  Exp: Math.exp,
  Pow: Math.pow,
  Sign: Math.sign,
  Acos: Math.acos,
  Acosh: Math.acosh,
  Asin: Math.asin,
  Asinh: Math.asinh,
  Atan: Math.atan,
  Atanh: Math.atanh,
  Cos: Math.cos,
  Cosh: Math.cosh,
  Sin: Math.sin,
  Sinh: Math.sinh,
  Tan: Math.tan,
  Tanh: Math.tanh,
  Atan2: Math.atan2,
  Floor: Math.floor,
  Round: Math.round,
  Max: Math.max,
  Min: Math.min,
  Log: Math.log,
  Log10: Math.log10,
  Log2: Math.log2,
};
// Registers two spellings of each: Atan2 becomes Math.Atan2 and Math.atan2.
for (const [name, calculate] of Object.entries(mathematics)) {
  functions[`Math.${name}`] = functions[`Math.${name.toLowerCase()}`] = numeric(calculate);
}
// Here the two spellings differ in more than their case, so the loop above can't make them.
functions['Math.Ceiling'] = functions['Math.ceil'] = numeric(Math.ceil);
functions['Math.Truncate'] = functions['Math.trunc'] = numeric(Math.trunc);

const constants: Record<string, number> = {
  'Math.PI': Math.PI,
  'Math.E': Math.E,
  'Double.Epsilon': Number.EPSILON,
  'Number.EPSILON': Number.EPSILON,
  'Double.NaN': Number.NaN,
  'Number.NaN': Number.NaN,
  'Double.NegativeInfinity': Number.NEGATIVE_INFINITY,
  'Number.NEGATIVE_INFINITY': Number.NEGATIVE_INFINITY,
  'Double.PositiveInfinity': Number.POSITIVE_INFINITY,
  'Number.POSITIVE_INFINITY': Number.POSITIVE_INFINITY,
};

/** Stored formulas write Math.Abs and Double.Parse; newer ones may write Math.abs and parseFloat. */
export const functionNamed = (name: string) => (Object.hasOwn(functions, name) ? functions[name] : undefined);
/**
 * Undefined means there is no such constant; NaN is a valid answer.
 */
export const constantNamed = (name: string) => (Object.hasOwn(constants, name) ? constants[name] : undefined);
