import { returnUnitTypeForDisplayUnit } from '../../../domain/display-units.ts';
import { buildFormulaFunction, type FormulaFunction, NOT_BUILT } from '../../../domain/formula/buildFormulaFunction.ts';
import { convertSpecsToValues } from '../../../domain/measurements.ts';
import type { TypedUnit } from '../../../domain/units.ts';
import type { ServerValue } from '../../../domain/values.ts';
import { logger } from '../../../frame/base/log.ts';
import { partInstancesOf } from '../../runtime/part-instances.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';

const missing = /[A-Z][a-z ]+ not found, spec: \S+(?: location: \S+)?(?: measurement: \S+)?/;

/** The formula of a calculation with what is set on the parts in its place, or what is missing in words. */
export function buildSetupCalculation(
  functionString: string,
  setup: FlexSetup,
  isDebugged: boolean,
): FormulaFunction | string {
  const text = convertSpecsToValues(functionString, partInstancesOf(setup), setup.chassisSpec, isDebugged);
  return missing.exec(text)?.[0] ?? buildFormulaFunction(text);
}

interface Calculation {
  functionString?: string | null;
  debugMode?: boolean | null;
}

export const FAILED = 'Calculation Error';

/** A number without a unit is still rounded like one. */
export function unitOfResult(result: ServerValue, displayUnit: string | null | undefined): TypedUnit {
  const unit = returnUnitTypeForDisplayUnit(displayUnit);
  return unit.type === 'STRING' && typeof result === 'number' ? { type: 'NUMBER', unit: null } : unit;
}

/** The result of a calculation for a setup, or why there is none. */
export function calculateForSetup({ functionString, debugMode }: Calculation, setup: FlexSetup): ServerValue {
  if (!functionString) return FAILED;
  const built = buildSetupCalculation(functionString, setup, !!debugMode);
  if (typeof built === 'string') {
    return debugMode ? built : 'Something went wrong with this calculation. Switch on debug mode for details';
  }
  try {
    const result = built(setup) as ServerValue;
    return result === NOT_BUILT ? FAILED : result;
  } catch (error) {
    logger.error('A calculation of the setup has failed', error);
    return FAILED;
  }
}
