/*
 * Picks what is drawn for the setup in the surrounding context: SetupState as long as there is no
 * setup, then the table of its car model, or UnknownCarModel if there is no table for its style.
 */
import type { EnumCarSetupSetupSheetStyle } from '../../api/generated/enumerations/EnumCarSetupSetupSheetStyle.ts';
import { UnknownCarModel } from '../../setup/pages/UnknownCarModel.tsx';
import { useSetupContext } from '../../setup/runtime/SetupContextProvider.tsx';
import { SetupState } from '../../setup/SetupState.tsx';
import { CarSetupTable } from '../../setup/sheets/CarSetupTable.tsx';
import { cars } from '../../setup/sheets/cars.ts';

interface LegacySetupTableProps {
  setupSheetStyle?: EnumCarSetupSetupSheetStyle | null;
}

/** The setup around it in the table of its car model. */
export function LegacySetupTable({ setupSheetStyle }: LegacySetupTableProps) {
  const isHere = useSetupContext(({ carSetup }) => !!carSetup);
  if (!isHere) return <SetupState />;
  // A null or missing style leaves `car` falsy, and an entry of `cars` may have no table. Both
  // cases end at UnknownCarModel.
  const car = setupSheetStyle && cars[setupSheetStyle];
  return car?.table ? <CarSetupTable car={car} /> : <UnknownCarModel setupSheetStyle={setupSheetStyle} />;
}
