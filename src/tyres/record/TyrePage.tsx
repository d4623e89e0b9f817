/*
 * Loads the tyre named in the route and shows its edit form, with its history beside it where
 * Postgres is available. The form is mounted only once the tyre, its status and the mileage unit
 * are there, because they go into its starting values and inputs. Saving joins the form's values
 * and the status into one record, sends it, and then has the tyre queries refreshed.
 */
import { useMemo } from 'react';
import { useParams } from 'react-router';
import { fetcher } from '../../api/fetcher.ts';
import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { useGetTyreInfoQuery } from '../../api/generated/operations/GetTyreInfo.ts';
import { UpdateTyreDocument } from '../../api/generated/operations/UpdateTyre.ts';
import type { GetTyreInfoQuery, UpdateTyreMutationVariables } from '../../api/generated/types.ts';
import { inSteps } from '../../api/useWrite.ts';
import { RecordState } from '../../records/RecordState.tsx';
import { useOpenRecord } from '../../records/useOpenRecord.ts';
import { useRecordForm } from '../../records/useRecordForm.ts';
import { FullPageFormRHC } from '../../ui/form/FullPageFormRHC.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { tyreFormValuesToRecord, tyreToSetEditValues } from '../fields/tyre-form-values.ts';
import { tyreStatusRecord, useTyreStatuses } from '../fields/tyre-status.ts';
import { TyreHistory } from '../handling/TyreHistory.tsx';
import { TyreWearButton } from '../handling/TyreWearButton.tsx';
import { usePostgresAvailable } from '../handling/usePostgresAvailable.ts';
import { invalidateTyreQueries } from '../invalidateTyreQueries.ts';
import { readTyreValues } from './readTyreValues.ts';
import { TyreFormFields } from './TyreFormFields.tsx';

/** One tyre: its record, its wear, and what was done to it. */
export function TyrePage() {
  const { id = '' } = useParams();
  // Without an id in the route the query stays switched off.
  const { data, isError } = useGetTyreInfoQuery({ id }, { enabled: !!id });
  const tyre = useOpenRecord(id, data?.tyre);
  const status = useStatusOf(id);
  const mileageUnit = useMileageUnit();
  const { postgresAvailable } = usePostgresAvailable();
  if (!tyre) return <RecordState data={tyre} isError={isError} missing="Tyre not found." />;
  // The status is part of the form's starting values, so the form waits until the lookup has
  // ended.
  if (status.isLoading || !mileageUnit) return <RecordState data={undefined} isError={false} />;
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] items-start gap-6 xl:grid-cols-2">
      <TyreForm key={id} tyre={tyre} status={status} mileageUnit={mileageUnit} />
      {postgresAvailable && <TyreHistory tyreID={id} />}
    </div>
  );
}

/**
 * The memo keeps the list of one id identical between renders for the same tyre. After an error
 * the statuses are withheld, which takes away the choice of a status but leaves the rest of the
 * form usable.
 */
function useStatusOf(tyreID: string) {
  const { statuses, statusByTyre, isError, isLoading } = useTyreStatuses(useMemo(() => [tyreID], [tyreID]));
  return { statuses: isError ? undefined : statuses, statusID: statusByTyre.get(tyreID)?._id, isLoading };
}

interface TyreFormProps {
  tyre: NonNullable<GetTyreInfoQuery['tyre']>;
  status: ReturnType<typeof useStatusOf>;
  mileageUnit: EnumLengthUnit;
}

const updateTyre = inSteps(async (variables: UpdateTyreMutationVariables) => {
  // `fetcher` returns a function that sends the request, hence the second call. If it rejects, the
  // line below isn't reached and nothing is refreshed.
  await fetcher(UpdateTyreDocument, variables)();
  // Started but not awaited, so the save counts as done without waiting for the queries to load
  // again.
  void invalidateTyreQueries();
});

/**
 * Mounted with the tyre's id as its key: going to another tyre creates a new form, and entries for
 * the previous one aren't carried over.
 */
function TyreForm({ tyre, status: { statuses, statusID }, mileageUnit }: TyreFormProps) {
  // Serves both as the form's starting values and as the base that `readTyreValues` gets. The memo
  // gives a new object only when the tyre or its status changes.
  const loaded = useMemo(() => tyreToSetEditValues(tyre, statusID), [tyre, statusID]);
  const { form, page } = useRecordForm({
    values: loaded,
    read: (changes) => readTyreValues(tyre._id, loaded, changes),
    useMutation: updateTyre,
    // The status is spread last, so its keys win over equal ones from the other values. It is
    // passed on even when it is null, unlike on the page that creates a tyre.
    toRecord: (values) => ({ ...tyreFormValuesToRecord(values), ...tyreStatusRecord(values.status) }),
    variables: (record) => ({ id: tyre._id, record }),
    done: ({ name }) => `Tyre "${name}" updated`,
    failed: `Could not update tyre "${tyre.name ?? ''}"`,
    log: `Updating tyre "${tyre.name ?? ''}" failed`,
  });
  return (
    <FullPageFormRHC title="Edit Tyre" className="max-w-none" {...page}>
      <TyreFormFields control={form.control} statuses={statuses} mileageUnit={mileageUnit} />
      <TyreWearButton tyreID={tyre._id} />
    </FullPageFormRHC>
  );
}
