import { returnUnitTypeForDisplayUnitEnum } from '../../../domain/display-units.ts';
import { buildFormulaFunction } from '../../../domain/formula/buildFormulaFunction.ts';
import { logger } from '../../../frame/base/log.ts';
import { FAILED } from '../../flex/parts/setup-calculation.ts';
import type { SheetCalculations } from '../../flex/SetupSheetCalculations.tsx';

/** The sheets of the car models show every calculation, with its unit. */
export const carSheetCalculations: SheetCalculations = {
  isListed: () => true,
  unitOf: ({ displayUnit }) => returnUnitTypeForDisplayUnitEnum(displayUnit ?? 'NONE'),
  calculate({ functionString }, setup) {
    if (!functionString) return FAILED;
    try {
      const result = buildFormulaFunction(functionString)(setup);
      return (typeof result === 'number' && !Number.isNaN(result)) || typeof result === 'string' ? result : FAILED;
    } catch (error) {
      logger.error('A calculation of the setup has failed', error);
      return FAILED;
    }
  },
};
