/*
 * Fetches the chassis specifications, reduces them to the newest versions, keeps those that the
 * white list lets through and shows them in a table. A name links to the history of its versions,
 * and the button leads to the page for a new specification.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import { useGetAllChassisSpecsQuery } from '../../api/generated/operations/GetAllChassisSpecs.ts';
import { versionText } from '../../domain/version-text.ts';
import { chassisSpecsPaths, specificationsPaths } from '../../frame/base/paths.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PageHeading } from '../../records/PageHeading.tsx';
import { linkColumn } from '../../records/RecordTable.tsx';
import { Table } from '../../ui/grid/Table.tsx';
import { Plus } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { useIsOnWhiteList } from '../version/useIsOnWhiteList.ts';
import { dateColumn } from './date-column.ts';
import { newestVersions } from './newest-versions.ts';

type Row = ReturnType<typeof newestVersions>[number];

/**
 * Defined outside the component, so that the grid gets the same array on every render.
 */
const columns: ColDef<Row>[] = [
  linkColumn<Row>(({ _id }) => specificationsPaths.getIdPath({ id: _id }), { field: 'name', flex: 1, minWidth: 120 }),
  { field: 'version', width: 130, valueFormatter: ({ data }) => versionText(data) },
  dateColumn<Row>({ field: 'latestRelease', headerName: '(Latest) Release Date', width: 160 }, 'NO RELEASE YET'),
  dateColumn<Row>({ field: 'updatedAt', headerName: 'Last Update', width: 140 }),
];

/** All cars that are described, each by its newest version. */
export function ChassisSpecOverviewPage() {
  const navigate = useNavigate();
  // `select` leaves the cached answer as it is and changes only what this component sees.
  const { data, isError, isPending } = useGetAllChassisSpecsQuery(undefined, { select: newestVersions });
  const isAllowed = useIsOnWhiteList();
  // Stays undefined until there is data, so that loading is not taken for an empty list.
  const rows = useMemo(() => data?.filter(isAllowed), [data, isAllowed]);
  // The warning replaces the table only if there is nothing to show. When a later fetch fails, the
  // rows from before remain.
  return (
    <RecordPage title="Chassis Spec Overview">
      {isError && !data ? (
        <>
          <PageHeading />
          <WarningMessage text="Unable to connect to the database." />
        </>
      ) : (
        <Table<Row>
          element={<PageHeading />}
          preventResize
          getRowId={({ data }) => data._id}
          columnDefs={columns}
          rowData={rows}
          loading={isPending}
          overlayNoRowsTemplate="No specifications yet"
          addButton={{
            text: 'Add new Specification',
            icon: Plus,
            // 'create' takes the place of an id in the path; the import button is disabled under
            // that same id.
            onClick: () => void navigate(chassisSpecsPaths.getIdPath({ id: 'create' })),
          }}
        />
      )}
    </RecordPage>
  );
}
