/*
 * Shows the header parts and the sheet of one car model once the context holds a setup, and
 * SetupState in place of them until then.
 */
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import { SetupState } from '../SetupState.tsx';
import { CarSheet } from './CarSheet.tsx';
import type { Car } from './car.ts';
import { CarSheetInformation, CarSheetTitleBar } from './header/CarSheetHeader.tsx';
import { SetupClaimNotice } from './header/SetupClaimNotice.tsx';
import { SheetUnlessReplaced } from './header/SheetUnlessReplaced.tsx';

/** The setup around it in the sheet of its car model. */
export function CarSetupSheet({ car }: { car: Car }) {
  // Selects a boolean, which stays the same while single values of the setup change.
  const isHere = useSetupContext(({ carSetup }) => !!carSetup);
  if (!isHere) return <SetupState />;
  return (
    <SheetUnlessReplaced>
      <CarSheetTitleBar />
      <SetupClaimNotice />
      <CarSheetInformation />
      <CarSheet car={car} />
    </SheetUnlessReplaced>
  );
}
