/*
 * Holds the dialogs with which the list page adds and removes a configuration. Each sends its
 * mutation through useWrite, has the list refreshed and closes itself once the write has resolved,
 * so a rejected write leaves it open.
 */
import { useAddCarDataServiceConfigMutation } from '../../../api/generated/operations/AddCarDataServiceConfig.ts';
import { useRemoveCarDataServiceConfigMutation } from '../../../api/generated/operations/RemoveCarDataServiceConfig.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { useAllRaceSeriesQuery } from '../../../championship/race-series/useAllRaceSeriesQuery.ts';
import type { RowDialogProps } from '../../../records/dialogs.ts';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { SkeletonLoader } from '../../../ui/LoadingIndicator.tsx';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import { ModalForm } from '../../../ui/stateful-form/ModalForm.tsx';
import { showCarDataConfigs } from './car-data-queries.ts';

export function AddCarDataServiceConfigModal({ open, setOpen }: RowDialogProps) {
  const { data: raceSeries, isLoading } = useAllRaceSeriesQuery();
  const add = useWrite({
    useMutation: useAddCarDataServiceConfigMutation,
    failed: 'Unable to create the car data service config',
    refresh: showCarDataConfigs,
  });
  // The form waits for the race series because its initial values preselect the first one.
  // Rendered sooner, it would start with an empty choice. The return stands below the hooks, which
  // React needs in the same order on each render.
  if (isLoading) return <SkeletonLoader />;
  return (
    <ModalForm
      title="Add Car Data Service Config"
      open={open}
      setOpen={setOpen}
      initialValues={{ name: '', raceSeriesID: raceSeries[0]?._id ?? '' }}
      onSubmit={async (record) => {
        // The form's values are the record as they stand, so the names of the fields must match
        // those of the mutation's input.
        await add({ record });
        setOpen(false);
      }}
    >
      <InputFormField name="name" label="Name" required />
      <InputFormField name="raceSeriesID" label="Race Series" as="select" required>
        {raceSeries.map(({ _id, name }) => (
          <option key={_id} value={_id}>
            {name}
          </option>
        ))}
      </InputFormField>
    </ModalForm>
  );
}

/**
 * As much of a row as the removal needs, so the dialog doesn't depend on the query of the list.
 */
interface Named {
  _id: string;
  name: string | null;
}

export function RemoveCarDataServiceConfigModal({ open, setOpen, row: { _id: id, name } }: RowDialogProps<Named>) {
  const remove = useWrite({
    useMutation: useRemoveCarDataServiceConfigMutation,
    done: `Car Data Service config: ${name} removed`,
    failed: 'Unable to remove the car data service config',
    refresh: showCarDataConfigs,
  });
  // Hands the promise back to ModalConfirm, closing included, instead of leaving it to run
  // unobserved.
  return (
    <ModalConfirm
      title="Remove Car Data Service config"
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Delete"
      onConfirm={() => remove({ id }).then(() => setOpen(false))}
    >
      Are you sure you want to remove the car data service config: {name}?
    </ModalConfirm>
  );
}
