/*
 * Gathers what is needed to write a value in a display unit: the type of the unit, its readable
 * text and the number of decimals.
 */
import type { EnumDisplayUnit } from '../../api/generated/enumerations/EnumDisplayUnit.ts';
import {
  returnDefaultDecimalsForDisplayUnitEnum,
  returnReadableUnitString,
  returnUnitTypeForDisplayUnitEnum,
} from '../../domain/display-units.ts';

interface DisplayInfo {
  displayUnit: EnumDisplayUnit;
  /**
   * Zero counts as a choice; null or undefined takes the unit's default.
   */
  decimals?: number | null;
}

/** How a value of a tracking source is written. */
export const getUnitDisplayInfo = ({ displayUnit, decimals }: DisplayInfo) => ({
  typedUnit: returnUnitTypeForDisplayUnitEnum(displayUnit),
  decimals: decimals ?? returnDefaultDecimalsForDisplayUnitEnum(displayUnit),
  unitString: returnReadableUnitString(displayUnit),
});
