import { returnReadableUnitString } from '../../domain/display-units.ts';
import { shortText } from '../../domain/numbers.ts';
import { temperatureFromSI } from '../../domain/si.ts';
import { usePressureSheet, useSettings } from './PressureSheet.tsx';

/** The reference temperatures as they stand in the tips, and any other temperature likewise: "20°C". */
export function useReferenceTexts() {
  const unit = usePressureSheet(({ temperatureUnit }) => temperatureUnit);
  const { TRimReference, TTrackReference } = useSettings();
  const textOf = (kelvin: number | null) =>
    kelvin ? `${shortText(temperatureFromSI(kelvin, unit))}${returnReadableUnitString(unit)}` : '';
  return { rim: textOf(TRimReference), track: textOf(TTrackReference), textOf };
}
