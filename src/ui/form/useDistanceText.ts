import { suffixForLength } from '../../domain/display-units.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { useMileageUnit } from './useMileageUnit.ts';

/** Writes a distance in metres as the signed-in person reads it: "62.4 km". */
export function useDistanceText(): (metres: number) => string {
  const unit = useMileageUnit() ?? 'KILOMETRES';
  return (value) =>
    `${convertServerValueToDisplayString({ value, typedUnit: { type: 'LENGTH', unit }, limitDecimals: 1 })} ${suffixForLength(unit)}`;
}
