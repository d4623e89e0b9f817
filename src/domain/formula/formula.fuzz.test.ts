/*
 * Tries random formulas on buildFormulaFunction in two ways. The first test strings words together
 * without grammar and checks how each attempt ends: with a value that isn't a function, or with a
 * FormulaError. The second builds expressions that are valid by construction, also runs them
 * natively, and expects equal results.
 */
import { expect, test, vi } from 'vitest';
import { type Chance, hostile, tryCases } from '../../../tools/random.ts';
import { buildFormulaFunction } from './buildFormulaFunction.ts';

const lap = { tLapMax: 83.5, NLapRun: 7, none: null, text: '12', list: [1, 2] };

const words =
  'return if else var let a b = += == != < >= && || ! + - * / % ? : ( ) { } [ ] . , ; 1 2.5 .5e3 "x" true null lap runsheet Math.Abs Math.Max Double.Parse constructor __proto__ // /* */ \n'
    .split(' ')
    .map((word) => `${word} `);

test('any words make a formula that ends, or an error of its own', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await tryCases(5000, ({ text, random }) => {
    const formula = text(random() < 0.9 ? words : [...words, ...hostile], 40);
    // Stands outside the try, so a formula that can't be read must still give a function; an error
    // thrown here fails the test.
    const calculate = buildFormulaFunction(formula);
    try {
      const result = calculate({}, { NRun: 1 }, lap);
      expect(typeof result, formula).not.toBe('function');
    } catch (error) {
      expect((error as Error).name, formula).toBe('FormulaError');
    }
  });
  vi.restoreAllMocks();
});

/**
 * The depth falls by one per level, and 0 gives a plain value, which ends the recursion.
 */
function expression({ pick, random }: Chance, depth: number): string {
  const inner = () => expression({ pick, random } as Chance, depth - 1);
  if (!depth) return pick(['1', '2.5', '0', '.5', 'true', 'null', '"3"', 'lap.tLapMax', 'lap.NLapRun', 'lap.none']);
  // The choices are functions, so just the picked one recurses. A minus before a minus gets a
  // space, since "--" would be read as one sign.
  return pick([
    () => `(${inner()})`,
    () => `-${inner()}`.replace('--', '- -'),
    () => `!${inner()}`,
    () => `(${inner()} ? ${inner()} : ${inner()})`,
    () => `Math.max(${inner()}, ${inner()})`,
    () => `${inner()} ${pick(['+', '-', '*', '/', '%', '<', '>=', '===', '!==', '&&', '||'])} ${inner()}`,
  ])();
}

test('what is calculated is what the language of the formulas says', () =>
  tryCases(3000, (chance) => {
    const formula = `return ${expression(chance, 3)}`;
    const wanted = new Function('lap', formula)(lap);
    expect(buildFormulaFunction(formula)(null, null, lap), formula).toEqual(wanted);
  }));
