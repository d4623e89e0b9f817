import type { EnumCarSetupSetupSheetStyle } from '../../api/generated/enumerations/EnumCarSetupSetupSheetStyle.ts';
import { UnknownCarModel } from '../../setup/pages/UnknownCarModel.tsx';
import { useSetupContext } from '../../setup/runtime/SetupContextProvider.tsx';
import { CarSetupTable } from '../../setup/sheets/CarSetupTable.tsx';
import { cars } from '../../setup/sheets/cars.ts';
import { DataState } from '../../ui/DataState.tsx';

interface LegacySetupTableProps {
  setupSheetStyle?: EnumCarSetupSetupSheetStyle | null;
}

/** The setup around it in the table of its car model. */
export function LegacySetupTable({ setupSheetStyle }: LegacySetupTableProps) {
  const isHere = useSetupContext(({ carSetup }) => !!carSetup);
  const isMissing = useSetupContext(({ carSetup }) => carSetup === null);
  const isError = useSetupContext(({ error }) => !!error);
  if (!isHere) {
    const data = isMissing ? null : undefined;
    return <DataState data={data} isError={isError} loading="Fetching..." missing="Setup not found." />;
  }
  const car = setupSheetStyle && cars[setupSheetStyle];
  return car?.table ? <CarSetupTable car={car} /> : <UnknownCarModel setupSheetStyle={setupSheetStyle} />;
}
