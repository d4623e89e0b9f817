/*
 * Shows the switch for mileage colours once loading is done; where colour settings are not
 * available it stays usable, just without the button that opens them.
 */
import { ColourControl } from './ColourControl.tsx';
import { useTyreSheetContext } from './TyreSheetContext.tsx';

export function MileageColourControl({ onOpenColors }: { onOpenColors: () => void }) {
  const { isLoading, colorSettingsAvailable } = useTyreSheetContext();
  if (isLoading) return null;
  return (
    <ColourControl
      text="Mileage"
      label="Colour mileage"
      name="highlightTyreMileages"
      onOpenColors={colorSettingsAvailable ? onOpenColors : undefined}
    />
  );
}
