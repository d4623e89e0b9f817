import { readFormula } from './parser.ts';

const inputs = ['setup', 'runsheet', 'lap', 'simResult'] as const;

/** The result of a formula that can't be read. */
export const NOT_BUILT = 'Error building function';

export type FormulaFunction = (setup?: unknown, runsheet?: unknown, lap?: unknown, simResult?: unknown) => unknown;

/**
 * A stored formula as a function. No text of it ever runs as code: it can read its four inputs and calculate, and it
 * always ends. The function throws when an evaluation fails.
 */
export function buildFormulaFunction(formula: string | null | undefined): FormulaFunction {
  try {
    const evaluate = readFormula(formula ?? '', inputs);
    return (setup, runsheet, lap, simResult) => evaluate([setup, runsheet, lap, simResult]);
  } catch (error) {
    console.error('This formula cannot be read:', error, formula?.slice(0, 10_000));
    return () => NOT_BUILT;
  }
}
