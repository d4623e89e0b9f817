import { DataState } from '../../ui/DataState.tsx';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import { CarSheet } from './CarSheet.tsx';
import type { Car } from './car.ts';
import { CarSheetInformation, CarSheetTitleBar } from './header/CarSheetHeader.tsx';
import { SetupClaimNotice } from './header/SetupClaimNotice.tsx';
import { SheetUnlessReplaced } from './header/SheetUnlessReplaced.tsx';

/** The setup around it in the sheet of its car model. */
export function CarSetupSheet({ car }: { car: Car }) {
  const isHere = useSetupContext(({ carSetup }) => !!carSetup);
  const isMissing = useSetupContext(({ carSetup }) => carSetup === null);
  const isError = useSetupContext(({ error }) => !!error);
  if (!isHere) {
    const data = isMissing ? null : undefined;
    return <DataState data={data} isError={isError} loading="Fetching..." missing="Setup not found." />;
  }
  return (
    <SheetUnlessReplaced>
      <CarSheetTitleBar />
      <SetupClaimNotice />
      <CarSheetInformation />
      <CarSheet car={car} />
    </SheetUnlessReplaced>
  );
}
