/*
 * Shows the switch for compound colours with its button, but nothing while loading or where the
 * colour settings are not available.
 */
import { ColourControl } from './ColourControl.tsx';
import { useTyreSheetContext } from './TyreSheetContext.tsx';

export function CompoundColourControl({ onOpenColors }: { onOpenColors: () => void }) {
  const { isLoading, colorSettingsAvailable } = useTyreSheetContext();
  if (isLoading || !colorSettingsAvailable) return null;
  return (
    <ColourControl text="Compound" label="Colour compounds" name="highlightTyreCompounds" onOpenColors={onOpenColors} />
  );
}
