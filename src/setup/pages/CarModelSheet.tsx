import { useGetSetupSheetStyleForSetupSheetPageQuery } from '../../api/generated/operations/GetSetupSheetStyleForSetupSheetPage.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

/** Car models whose setups have a sheet of their own. */
const models: readonly (string | null)[] = [
  ...['AMGGT3C190', 'AMGGT3C190QDR', 'AMGGT4C190', 'F218_2020', 'F319', 'HALVERN_FES09', 'HALVERN_XE', 'KRFES07'],
  ...['TATUUS_T318', 'TATUUS_T421', 'VORTAN_ORECA_LMP2', 'ZELT318', 'ZELT421'],
];

/** A setup in the sheet of its car model. */
export function CarModelSheet({ setupID }: { setupID?: string | null }) {
  const id = setupID ?? '';
  const { data, isError } = useGetSetupSheetStyleForSetupSheetPageQuery({ id }, { enabled: !!id });
  const setup = id ? data?.carSetup : null;
  if (!setup) return <DataState data={setup} isError={isError} loading="Fetching..." missing="Setup not found." />;
  if (models.includes(setup.setupSheetStyle))
    return <Empty text="This setup sheet is not built yet" hint={`Car model ${setup.setupSheetStyle}`} />;
  return (
    <WarningMessage classNames="my-4">
      <p>
        Unable to retrieve the setup sheet for car type: <strong>{setup.setupSheetStyle ?? 'undefined'}</strong>
        <br />
        Either the car type does not exist or the user interface for the setup sheet is unavailable.
      </p>
    </WarningMessage>
  );
}
