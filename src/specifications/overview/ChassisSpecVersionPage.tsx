/*
 * Loads one chassis specification with its iterations and lists them, unreleased ones first. The
 * boxes in the cells reach the release dialogs through the grid's context, while editing and
 * deleting come in through the row actions. Each dialog is opened by a function from its hook and
 * rendered at the end of the page. After the only version has been deleted, the page leads back to
 * the overview.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { Navigate, useNavigate, useParams } from 'react-router';
import { useGetChassisSpecForChassisSpecVersionPageQuery } from '../../api/generated/operations/GetChassisSpecForChassisSpecVersionPage.ts';
import { useRemoveSpecificationMutation } from '../../api/generated/operations/RemoveSpecification.ts';
import type {
  ChassisSpecIterationVars,
  GetChassisSpecForChassisSpecVersionPageQuery,
} from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { versionText } from '../../domain/version-text.ts';
import { chassisSpecsPaths, specificationsPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { RecordState } from '../../records/RecordState.tsx';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialog, useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { ArrowLeft } from '../../ui/icons.ts';
import { useIsOnWhiteList } from '../version/useIsOnWhiteList.ts';
import { dateColumn } from './date-column.ts';
import { EnforceLatestVersionModal } from './EnforceLatestVersionModal.tsx';
import { IdenticalSpecModal } from './IdenticalSpecModal.tsx';
import { ReleaseModal } from './ReleaseModal.tsx';
import { DecommissionBox, ReleaseBox, SimulationBox, type VersionActions } from './version-boxes.tsx';

type Row = ChassisSpecIterationVars;

/**
 * The `_id` check narrows the answer to a specification that can be shown. Otherwise the result is
 * null, which the page tells apart from undefined, when nothing has been loaded yet.
 */
const specIn = ({ specification }: GetChassisSpecForChassisSpecVersionPageQuery) =>
  specification && '_id' in specification ? specification : null;

/**
 * False counts as 0 and true as 1, so an unreleased version against a released one gives -1 and
 * goes first. Between equals the later date leads, compared as text: '2024-05-01' comes before
 * '2023-11-30', and a missing date comes last.
 */
const newestFirst = (a: Row, b: Row) =>
  Number(a.released) - Number(b.released) || (b.releaseDate ?? '').localeCompare(a.releaseDate ?? '');

const columns: ColDef<Row>[] = [
  { field: 'name', headerName: 'Name', flex: 2 },
  { field: 'version', headerName: 'Version', flex: 1, valueFormatter: ({ data }) => versionText(data) },
  dateColumn<Row>({ field: 'releaseDate', headerName: 'Release Date', width: 150 }, 'UNRELEASED'),
  { field: 'released', headerName: 'Released', width: 90, sortable: false, cellRenderer: ReleaseBox },
  dateColumn<Row>({ field: 'updatedAt', headerName: 'Last Update', width: 150 }),
  { field: 'decommissioned', headerName: 'Decommissioned', width: 130, sortable: false, cellRenderer: DecommissionBox },
  {
    field: 'simulationAvailable',
    headerName: 'Available For Simulation',
    width: 170,
    sortable: false,
    cellRenderer: SimulationBox,
  },
];

/**
 * The refresh includes this page's own query, which is how the page learns that its record is
 * gone.
 */
const DeleteConfirmation = deleteConfirmation<Row>({
  title: 'Delete Chassis Specification Confirmation',
  button: 'Delete Specification',
  warning:
    "Please note this action is irreversible. Don't do it if you have already released versions of this chassis specification!",
  useMutation: useRemoveSpecificationMutation,
  failed: 'Unable to delete chassis specification',
  refresh: ['GetAllChassisSpecs', 'GetChassisSpecForChassisSpecVersionPage'],
});

/**
 * Outside the component, so that the hook gets the same object on every render.
 */
const deletion = { DeleteConfirmation };

/** All versions of one car's description, and the way from one to the next. */
export function ChassisSpecVersionPage() {
  const { id = '' } = useParams();
  const navigate = useNavigate();
  const { data, isError } = useGetChassisSpecForChassisSpecVersionPageQuery({ id }, { select: specIn });
  // The hook gives a predicate, which is called here even while `data` is still undefined.
  const isAllowed = useIsOnWhiteList()(data);
  // `filter` makes a new array, so `sort`, which works in place, does not reorder the cached
  // answer.
  const rows = useMemo(() => data?.iterations?.filter(notNullish).sort(newestFirst), [data]);
  const [askRelease, releaseDialog] = useRowDialog(ReleaseModal);
  const [refuseRelease, identicalDialog] = useRowDialog(IdenticalSpecModal);
  const [enforce, enforcementDialog] = useRowDialog(EnforceLatestVersionModal);
  const { onDelete: askDelete, dialogs: deleteDialog } = useRowDialogs(deletion);

  const context = useMemo(
    (): VersionActions => ({
      // The box that calls this says whether the version is identical, and that picks the dialog:
      // the notice for an identical one, or else the question about the release.
      release: (version, isIdentical) => (isIdentical ? refuseRelease : askRelease)?.(version),
    }),
    [askRelease, refuseRelease],
  );
  // Set when the deletion is asked for, not when it is done. Cancelling does no harm, because the
  // way out also needs `data` to be null.
  const [isToGo, setToGo] = useState(false);
  const isLone = rows?.length === 1;
  // Only a version that is the sole one and unreleased can be deleted; for the others
  // `onDeleteClick` is undefined.
  const actions = useMemo(
    () => (row: Row) => ({
      onEditClick: () => void navigate(chassisSpecsPaths.getIdPath({ id: row._id })),
      onDeleteClick:
        isLone && !row.released
          ? () => {
              setToGo(true);
              askDelete?.(row);
            }
          : undefined,
    }),
    [navigate, askDelete, isLone],
  );

  // Has to stand before the next check, which would report a specification just deleted as not
  // found. The strict comparison keeps undefined, the state before any answer, from leading away.
  if (data === null && isToGo) return <Navigate to={specificationsPaths.getIndexPath()} replace />;
  // `data && null` leaves undefined as it is and turns a record that may not be opened into null,
  // so both refusals arrive as missing and differ only in their text.
  if (!data || !isAllowed)
    return (
      <RecordState
        data={data && null}
        isError={isError}
        missing={data ? 'This specification is not among those that you may open.' : 'Specification not found.'}
      />
    );
  // The newest version is the one that no other follows, so it is found by its empty
  // `nextIterationID` and not by its place in the sorted rows. A specification without a root id
  // counts as its own root.
  return (
    <RecordPage title={`Chassis Spec: ${data.name ?? ''} Version History`}>
      <RecordTable<Row>
        rows={{ data: rows, isLoading: false, error: undefined }}
        columns={columns}
        context={context}
        actions={actions}
        iconCount={2}
        buttonGroupElement={
          <>
            <Button icon={ArrowLeft} onClick={() => void navigate(specificationsPaths.getIndexPath())}>
              Go Back
            </Button>
            <Button
              onClick={() =>
                enforce({
                  rootSpecificationID: data.rootSpecificationID ?? data._id,
                  newestID: rows?.find(({ nextIterationID }) => !nextIterationID)?._id ?? data._id,
                })
              }
            >
              Enforce Latest Version
            </Button>
          </>
        }
      />
      {releaseDialog}
      {identicalDialog}
      {enforcementDialog}
      {deleteDialog}
    </RecordPage>
  );
}
