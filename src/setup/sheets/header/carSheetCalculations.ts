/*
 * Tells the sheet which calculations to list and evaluates their formulas against a setup.
 */
import { buildFormulaFunction } from '../../../domain/formula/buildFormulaFunction.ts';
import { logger } from '../../../frame/base/log.ts';
import { FAILED } from '../../flex/parts/setup-calculation.ts';
import type { SheetCalculations } from '../../flex/SetupSheetCalculations.tsx';

export const carSheetCalculations: SheetCalculations = {
  // Others need a lap or a run, which no setup has.
  isListed: ({ type }) => !type || type === 'CAR_SETUP',
  failure: 'Something went wrong with this calculation.',
  // Every way to fail ends in FAILED, but only a thrown error is logged.
  calculate({ functionString }, setup) {
    if (!functionString) return FAILED;
    try {
      // Only strings and numbers other than NaN can be shown. An object, such as the whole front
      // axle, counts as a failure.
      const result = buildFormulaFunction(functionString)(setup);
      return (typeof result === 'number' && !Number.isNaN(result)) || typeof result === 'string' ? result : FAILED;
    } catch (error) {
      logger.error('A calculation of the setup has failed', error);
      return FAILED;
    }
  },
};
