import type { EnumDisplayUnit } from '../api/generated/enumerations/EnumDisplayUnit.ts';
import {
  returnDefaultDecimalsForDisplayUnitEnum,
  returnUnitTypeForDisplayUnitEnum,
  suffixForTypedUnit,
} from './display-units.ts';
import { isRunDistance } from './distance-item.ts';
import { convertServerValueToDisplayString } from './values.ts';

interface Shown {
  name?: string | null;
  displayUnit?: EnumDisplayUnit | null;
  NDecimals?: number | null;
}

/** What is tracked over the life of a part, or a source by itself. */
export interface Tracked extends Shown {
  trackingSource?: Shown | null;
}

/** What is tracked by a source is shown as that one says: it has no unit of its own then. */
export function trackedFormat({ trackingSource, ...item }: Tracked) {
  const named = trackingSource?.displayUnit || item.displayUnit || 'NONE';
  // A mileage stays one when nobody has chosen how to show it.
  const displayUnit = named === 'NONE' && isRunDistance({ ...item, trackingSource }) ? 'KILOMETRES' : named;
  return {
    displayUnit,
    typedUnit: returnUnitTypeForDisplayUnitEnum(displayUnit),
    decimals:
      trackingSource?.NDecimals ?? item.NDecimals ?? (returnDefaultDecimalsForDisplayUnitEnum(displayUnit) || 2),
  };
}

/** "33.0" */
export function trackedNumber(value: number | null | undefined, item: Tracked, groupThousands = false): string {
  const { typedUnit, decimals } = trackedFormat(item);
  return convertServerValueToDisplayString({ value, typedUnit, limitDecimals: decimals, groupThousands });
}

/** "33.0 km" */
export function trackedText(value: number | null | undefined, item: Tracked): string {
  const text = trackedNumber(value, item);
  return text && `${text} ${suffixForTypedUnit(trackedFormat(item).typedUnit)}`.trimEnd();
}
