import { useGetSetupSheetStyleForSetupSheetPageQuery } from '../../api/generated/operations/GetSetupSheetStyleForSetupSheetPage.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { SetupContextProvider } from '../runtime/SetupContextProvider.tsx';
import { CarSheet } from '../sheets/CarSheet.tsx';
import { cars } from '../sheets/cars.ts';
import { UnknownCarModel } from './UnknownCarModel.tsx';

/** A setup in the sheet of its car model. */
export function CarModelSheet({ setupID }: { setupID?: string | null }) {
  const id = setupID ?? '';
  const { data, isError } = useGetSetupSheetStyleForSetupSheetPageQuery({ id }, { enabled: !!id });
  const setup = id ? data?.carSetup : null;
  if (!setup) return <DataState data={setup} isError={isError} loading="Fetching..." missing="Setup not found." />;
  const car = setup.setupSheetStyle && cars[setup.setupSheetStyle];
  if (car?.sheet)
    return (
      <SetupContextProvider key={id} setupID={id}>
        <CarSheet car={car} />
      </SetupContextProvider>
    );
  if (car) return <Empty text="This setup sheet is not built yet" hint={`Car model ${setup.setupSheetStyle}`} />;
  return <UnknownCarModel setupSheetStyle={setup.setupSheetStyle} />;
}
