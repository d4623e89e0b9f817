/*
 * Works out a parameter with the formula that the chassis specification holds for it as text, and
 * gives the rounded result or a sentence saying that it failed.
 */
import { buildFormulaFunction } from '../../../domain/formula/buildFormulaFunction.ts';
import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import type { Cell } from '../car.ts';

/**
 * Keyed by the text of the formula, so setups and parameters with the same formula share one
 * function, and a changed text gets a new one.
 */
const built = new Map<string, ReturnType<typeof buildFormulaFunction>>();

function formulaOf(text: string) {
  const known = built.get(text) ?? buildFormulaFunction(text);
  built.set(text, known);
  return known;
}

/** The result of a calculation that the setup's chassis specification has for this parameter. */
export function calculated(setup: CarSetup | null | undefined, parameter: string, decimals: number): string {
  const calculation = setup?.chassisSpec?.calculations?.find((one) => one?.parameter === parameter);
  const failure = `Something went wrong when calculating ${calculation?.name ?? parameter}.`;
  if (!calculation?.functionString) return failure;
  try {
    const result = formulaOf(calculation.functionString)(setup);
    const number = typeof result === 'string' ? Number.parseFloat(result) : Number(result);
    return number.toFixed(decimals);
  } catch {
    return failure;
  }
}

/**
 * While there is no setup, the cell passes that on instead of showing the failure text.
 */
export const chassisCalculation = (parameter: string, decimals: number): Cell => ({
  text: (setup) => setup && calculated(setup, parameter, decimals),
});
