/*
 * Looks up which sheet a setup is made for and renders it with the matching car, or says that the
 * model is unknown.
 */
import { useGetSetupSheetStyleForSetupSheetPageQuery } from '../../api/generated/operations/GetSetupSheetStyleForSetupSheetPage.ts';
import { DataState } from '../../ui/DataState.tsx';
import { SetupContextProvider } from '../runtime/SetupContextProvider.tsx';
import { CarSetupSheet } from '../sheets/CarSetupSheet.tsx';
import { cars } from '../sheets/cars.ts';
import { UnknownCarModel } from './UnknownCarModel.tsx';

/** A setup in the sheet of its car model. */
export function CarModelSheet({ setupID }: { setupID?: string | null }) {
  const id = setupID ?? '';
  const { data, isError } = useGetSetupSheetStyleForSetupSheetPageQuery({ id }, { enabled: !!id });
  // Without an id the query never runs and its data would stay undefined, as if still loading;
  // null stands for a setup that isn't there.
  const setup = id ? data?.carSetup : null;
  if (!setup) return <DataState data={setup} isError={isError} loading="Fetching..." missing="Setup not found." />;
  // Stays falsy both for a setup without a style and for a style that `cars` doesn't list.
  const car = setup.setupSheetStyle && cars[setup.setupSheetStyle];
  if (car)
    return (
      <SetupContextProvider key={id} setupID={id}>
        <CarSetupSheet car={car} />
      </SetupContextProvider>
    );
  return <UnknownCarModel setupSheetStyle={setup.setupSheetStyle} />;
}
