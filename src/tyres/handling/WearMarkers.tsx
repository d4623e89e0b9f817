/*
 * Lays out one number field for each wear marker, with a choice of unit below. The fields write
 * straight into the form through its control, while the unit belongs to the caller.
 */
import type { Control } from 'react-hook-form';
import { UnitNumberField } from '../../ui/form/UnitNumberField.tsx';
import { wearMarkerNames } from '../wear-markers.ts';
import type { HandlingValues } from './handling-form.ts';
import { depthField, UnitSelect, type WearUnit, wearUnits } from './wear-units.tsx';

interface WearMarkersProps {
  control: Control<HandlingValues>;
  lengthUnit: WearUnit;
  setLengthUnit: (unit: WearUnit) => void;
  wearLR: boolean;
}

/** The five depths of a measurement. The form holds metres: another unit changes only what the fields show. */
export function WearMarkers({ control, lengthUnit, setLengthUnit, wearLR }: WearMarkersProps) {
  // Each field is bound to its index in the stored list before the order is turned, so a reversed
  // row changes where a depth is shown and not where it is stored.
  const fields = wearMarkerNames.map((marker, index) => (
    <UnitNumberField
      key={marker}
      control={control}
      name={`wearMeasurements.${index as 0}.value`}
      label={marker}
      textAlign="right"
      min={0}
      {...depthField(lengthUnit)}
    />
  ));
  return (
    <div className="flex flex-col gap-2">
      <div className="grid grid-cols-5 gap-1">{wearLR ? fields : fields.toReversed()}</div>
      <UnitSelect units={wearUnits} value={lengthUnit} onChange={setLengthUnit} />
    </div>
  );
}
