/*
 * Checks formulas from text to value through buildFormulaFunction. The tables separate three
 * outcomes: a value, an error thrown by the evaluation, and a formula that can't be built, which
 * gives a fixed text and one logged error. The last table holds formulas made to be costly and
 * limits the processor time they take. console.error is replaced before each test, so that calls
 * to it can be counted.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { buildFormulaFunction } from './buildFormulaFunction.ts';

const setup = { x: -2, y: null, text: '12.5 mm', flag: true, list: [3, 4], front: { pFL: 185000 }, run: () => 1 };
const run = (formula: string) => buildFormulaFunction(formula)(setup, { NRun: 7 }, { tLapMax: 83.5 }, { name: 'Sim' });

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

// Some rows by hand: 2 + 3 * 4 - 6 / 4 % 1 is 14 - (1.5 % 1) = 13.5, and rounding gives 3 * 10 +
// -2 = 28, as halves go up. In the row with two variables a, the inner one sets setup to 5 and the
// outer one stays 1, hence 6.
test.each<[string, unknown]>([
  ['return Math.Abs(setup.x)', 2],
  ['return Math.abs($setup.x);', 2],
  ['return Math.Round(2.5) * 10 + Math.Round(-2.5)', 28],
  ['return Math.Log(8, 2) == Math.log(8)', true],
  ['return Math.Max(1, setup.list[1], 2) + Math.Pow(2, 3)', 12],
  ['return Double.Parse(setup.text) + parseFloat(1.5)', 14],
  ['return Double.Parse("mm")', Number.NaN],
  ['return Double.IsNaN("a") || Double.IsNaN(Double.NaN)', true],
  ['return setup.y * 2', 0],
  ['return setup.z * 2', Number.NaN],
  ['return setup.z < 1 || setup.z >= 1', false],
  ['return setup.flag + 1', 2],
  ['return undefined', undefined],
  ['return "$a" + 1 + \'b\'', 'a1b'],
  ['return 2 + 3 * 4 - 6 / 4 % 1', 13.5],
  ['return 7 - 2 - 1 == 4 && !(1 > 2)', true],
  ['return -setup.x ? 1 : 2', 1],
  ['return runsheet.NRun + lap.tLapMax + simResult.name', '90.5Sim'],
  ['return setup.list.length + setup["list"][0]', 5],
  ['return 1/0 - .5e1', Number.POSITIVE_INFINITY],
  ['var a = 1\nlet b = a +\n 2\n a *= b; a -= 1\nreturn a', 2],
  ['let a = 1; if (a == 1) { let a = 5; setup = a } else return 0; return a + setup', 6],
  ['if (lap.tLapMax > 90) return "slow"\nelse if (lap.tLapMax > 80) return "ok"; return "fast"', 'ok'],
  ['// nothing\n/* return 1 * / */ 2 + 2', undefined],
  ['', undefined],
  // Nothing but a record's own values
  ['return setup.constructor', undefined],
  ['return setup["__proto__"]', undefined],
  ['return setup.run', undefined],
  ['return setup.text.length', undefined],
])('%s gives %s', (formula, value) => {
  expect(run(formula)).toEqual(value);
});

test('the inputs come back as they are and stay as they are', () => {
  // The function is left out because structuredClone throws on functions.
  const before = structuredClone({ ...setup, run: undefined });
  expect(run('return setup.front')).toBe(setup.front);
  // Assigning to an input changes the evaluation's own variable, not the record behind it.
  run('setup = 5; lap += 1; return setup');
  expect({ ...setup, run: undefined }).toEqual(before);
});

// These can be read, so building logs nothing; the error comes when the evaluation reaches the
// unknown name, the missing record or the call.
test.each([
  'return double.NaN',
  'return window',
  'return globalThis.fetch("/")',
  'return setup.run()',
  'return setup.constructor("return 1")()',
  'return setup.z.a',
  'return Math',
  'return parseFloat.constructor("return 1")()',
  'x = 5; return x',
])('%s is an error of the evaluation', (formula) => {
  const evaluate = buildFormulaFunction(formula);
  expect(() => evaluate(setup)).toThrow();
  expect(console.error).not.toHaveBeenCalled();
});

test.each([
  'return (1',
  'return 1 2',
  'double x = 1; return x',
  'setup.x = 5; return 1',
  'return 1.5f',
  'return a++',
  'while (true) {}',
  'return (() => 1)()',
  'return `a`',
  'return "a\n"',
  '/* return 1',
  'return new Date()',
])('%s cannot be built', (formula) => {
  expect(run(formula)).toBe('Error building function');
  expect(console.error).toHaveBeenCalledOnce();
});

/**
 * All but the last stay below the parser's limit of 50,000 characters, so that they meet the
 * limits behind it. The doubling text starts with 10 characters and is charged 20, 40, 80 and so
 * on; the 17th sum passes 2,000,000.
 */
const hostile: [string, string][] = [
  ['deep parentheses', `return ${'('.repeat(49_000)}1`],
  ['deep signs', `return ${'!'.repeat(49_000)}1`],
  ['a long sum', `return ${'1+'.repeat(24_000)}1`],
  ['a long path', `return setup${'.a'.repeat(24_000)}`],
  ['deep conditions', `${'if(1){'.repeat(8_000)}`],
  ['many else', `${'if(0)return 1;else '.repeat(2_500)}return 2`],
  ['many comments', `${'/**/'.repeat(12_000)}(`],
  ['open comments', '/*'.repeat(24_000)],
  ['open texts', `return ${'"\''.repeat(24_000)}`],
  ['a long number', `return ${'1'.repeat(49_000)}a`],
  ['a doubling text', `let a = "aaaaaaaaaa"; ${'a = a + a;'.repeat(4_900)} return a`],
  ['a text compared often', `let a = "${'a'.repeat(20_000)}"; ${'a + a == a;'.repeat(2_500)}`],
  ['a text read often', `let a = "${' '.repeat(20_000)}"; ${'parseFloat(a);'.repeat(2_000)}`],
  ['a huge formula', 'a'.repeat(50_000_000)],
];

test.each(hostile)('%s ends soon', (_, formula) => {
  // Time of this process, whatever else the machine is busy with. The best of three, and far from the real limit of
  // 50 ms, since its other threads count too.
  const times = [1, 2, 3].map(() => {
    const start = process.cpuUsage();
    try {
      expect(run(formula)).toBe('Error building function');
    } catch (error) {
      // An error of the formula's own, not a stack that ran full
      expect((error as Error).name).toBe('FormulaError');
    }
    const { user, system } = process.cpuUsage(start);
    // cpuUsage counts microseconds; the limit below is in milliseconds.
    return (user + system) / 1000;
  });
  expect(Math.min(...times)).toBeLessThan(500);
});
