/*
 * Shows the part instance named in the route: its specification as a table of facts, the tracking
 * records of its super parent, and a button to the part it holds. The instance is loaded first,
 * and its parentID and superParentID then enable two further queries. The page is drawn as soon as
 * the instance is there, without waiting for those two.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo } from 'react';
import { useNavigate, useParams } from 'react-router';
import { useGetPartInstanceByIdQuery } from '../../api/generated/operations/GetPartInstanceById.ts';
import { useGetPartInstanceParentByIdForPartInstancePageQuery } from '../../api/generated/operations/GetPartInstanceParentByIdForPartInstancePage.ts';
import { useGetTrackingSourceRecordsOnSuperParentForPartInstancePageQuery } from '../../api/generated/operations/GetTrackingSourceRecordsOnSuperParentForPartInstancePage.ts';
import type { GetTrackingSourceRecordsOnSuperParentForPartInstancePageQuery } from '../../api/generated/types.ts';
import { aliasValues, inForce } from '../../domain/alias-values.ts';
import { present } from '../../domain/guards.ts';
import { trackedText } from '../../domain/tracked-value.ts';
import { partsPaths } from '../../frame/base/paths.ts';
import { BackButton } from '../../ui/BackButton.tsx';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { Table } from '../../ui/grid/Table.tsx';

/**
 * One row of the tracking table: the name of a source and the text of the value in force for it.
 * The column fields below must match these keys.
 */
interface TrackedValue {
  trackingItem?: string | null;
  value: string;
}

const columns: ColDef<TrackedValue>[] = [
  { field: 'trackingItem', resizable: true, cellStyle: { fontSize: 10 } },
  { field: 'value', resizable: true, cellStyle: { fontSize: 10 } },
];

/** What its car has run: of each source, what counts. */
const trackedValues = ({ assembly }: GetTrackingSourceRecordsOnSuperParentForPartInstancePageQuery) =>
  present(assembly && 'trackingSourceRecords' in assembly ? assembly.trackingSourceRecords : []).map(
    ({ trackingSource, sources }): TrackedValue => ({
      trackingItem: trackingSource?.name,
      value: trackedText(inForce(aliasValues(trackingSource, sources))?.value, trackingSource ?? {}),
    }),
  );

/**
 * One shared empty array, so that the grid gets the same rowData on each render until the answer
 * comes, not a new array every time.
 */
const none: TrackedValue[] = [];

/** One place of a car, with the part that is there. */
export function PartInstancePage() {
  const { id = '' } = useParams();
  const navigate = useNavigate();
  const { data, isError } = useGetPartInstanceByIdQuery({ id });
  // The empty object lets the hooks below run before the instance has loaded. They can't move
  // behind the early return, since React needs the same hooks in the same order on each render.
  const { parentID, superParentID, partID, parent, specification } = data?.partInstance ?? {};
  // The empty id only satisfies the type, as the query is disabled without a parentID. The notice
  // at the foot of the page asks for an assembly of exactly null: while this query is loading or
  // disabled the value is undefined, and nothing is claimed about the parent.
  const parentRecord = useGetPartInstanceParentByIdForPartInstancePageQuery(
    { id: parentID ?? '' },
    { enabled: !!parentID },
  );
  const tracked = useGetTrackingSourceRecordsOnSuperParentForPartInstancePageQuery(
    { assemblyID: superParentID ?? '' },
    { enabled: !!superParentID, select: trackedValues },
  );
  const rows = useMemo(() => {
    // A specification counts only if it carries a __typename. Without one the labels still stand,
    // with no values beside them, and Decommissioned reads "No".
    const custom = specification && '__typename' in specification ? specification : undefined;
    const facts: [string, string | null | undefined][] = [
      ['Spec name', custom?.name],
      ['Type', custom?.__typename],
      ['Description', custom?.description],
      ['Readings required', custom?.readingsRequired],
      ['Parent assembly', parent && 'name' in parent ? parent.name : undefined],
      ['Decommissioned', custom?.decommissioned ? 'Yes' : 'No'],
    ];
    // Each fact becomes a row of two cells: ['Type', x] gives [{ value: 'Type' }, { value: x }].
    return facts.map(([label, value]) => [{ value: label }, { value }]);
  }, [specification, parent]);

  // The value is undefined as long as no answer has come, and null when the answer holds no
  // instance. It is passed on as it is, so that the two remain distinct.
  if (!data?.partInstance)
    return <DataState data={data?.partInstance} isError={isError} missing="Part instance not found." />;
  return (
    <div className="flex flex-col gap-4">
      <header className="flex items-center gap-2">
        <BackButton />
        <h1 className="min-w-0 flex-1 truncate text-xl font-semibold text-strong">Part Instance {id}</h1>
        <Button disabled={!partID} onClick={() => navigate(partsPaths.getIdPath({ id: partID ?? '' }))}>
          Go to part
        </Button>
      </header>
      <div className="w-1/2">
        <GridStyledTable tableTitle="Specification" rowItems={rows} />
      </div>
      <div className="h-100">
        <Table<TrackedValue>
          tableTitle="Tracking records"
          preventResize
          hideMenuButton
          rowHeight={24}
          columnDefs={columns}
          rowData={tracked.data ?? none}
          overlayNoRowsTemplate="Nothing tracked yet"
        />
      </div>
      {parentRecord.data?.assembly === null && (
        <h2 className="text-md font-semibold text-strong">
          Part does not have a parent assembly. Part should be deleted
        </h2>
      )}
    </div>
  );
}
