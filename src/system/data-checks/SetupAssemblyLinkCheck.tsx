/*
 * Lists the setups whose assembly points back to a different setup, and offers to mend the link
 * from the assembly's side. The query result goes through `wrongOnes` before it reaches the table,
 * and the columns read the assembly through `assemblyOf`. The action column turns a row into
 * repairs, which `CheckTable` gets together with `repair` from `useRepairs`. After a repair the
 * query is read again, so a mended setup drops out of the list.
 */
import type { ColDef } from 'ag-grid-community';
import { fetcher } from '../../api/fetcher.ts';
import { useSetupAssemblyLinkingQuery } from '../../api/generated/operations/SetupAssemblyLinking.ts';
import { UpdateAssemblyDocument } from '../../api/generated/operations/UpdateAssembly.ts';
import type { SetupAssemblyLinkingQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { assemblyNameOfRun } from '../../domain/names.ts';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { useRepairs } from './useRepairs.tsx';

/**
 * An assembly without an `_id` counts as none, so its setup isn't listed.
 */
const assemblyOf = ({ chassisAssembly }: Setup) =>
  chassisAssembly && '_id' in chassisAssembly ? chassisAssembly : null;

/** Setups whose assembly was made for another one. */
const wrongOnes = ({ carSetups }: SetupAssemblyLinkingQuery) =>
  (carSetups?.items ?? []).filter(notNullish).filter((setup) => {
    // A setup without an assembly passes as right. An assembly with an empty `carSetupID` is
    // listed, since that differs from the setup's id.
    const assembly = assemblyOf(setup);
    return assembly && assembly.carSetupID !== setup._id;
  });
type Setup = NonNullable<NonNullable<NonNullable<SetupAssemblyLinkingQuery['carSetups']>['items']>[number]>;

const columns: ColDef<Setup>[] = [
  { headerName: 'Setup Title', field: 'title', flex: 1 },
  { headerName: 'Assembly', flex: 1, valueGetter: ({ data }) => data && assemblyOf(data)?.name },
  { headerName: 'Assembly Reference', flex: 1, valueGetter: ({ data }) => data && assemblyOf(data)?.reference },
  { headerName: 'Setup id', field: '_id', width: 210 },
  { headerName: 'Setup id in Assembly', width: 210, valueGetter: ({ data }) => data && assemblyOf(data)?.carSetupID },
  actionColumn(
    'Action',
    (setup: Setup) => {
      // The setup's own id is renamed to `carSetupID` because that is the field written to the
      // assembly: for setup s1 with assembly a1, "Fix" sends id a1 and record { carSetupID: s1 }.
      const { _id: carSetupID, chassisAssemblyID, title, runSheet } = setup;
      // `fetcher` only prepares the request here. It goes out when the repair calls `send`, so
      // building the buttons of a row writes nothing.
      const update = (record: object) => fetcher(UpdateAssemblyDocument, { id: chassisAssemblyID ?? '', record });
      // Without a run there is no name to derive, and "Auto Name" isn't offered.
      const reference = runSheet && assemblyNameOfRun(runSheet);
      return [
        { label: 'Fix', name: title ?? '', send: update({ carSetupID }) },
        ...(reference
          ? [{ label: 'Auto Name', toolTip: reference, name: title ?? '', send: update({ reference }) }]
          : []),
      ];
    },
    150,
  ),
];

export function SetupAssemblyLinkCheck() {
  const { data, isError } = useSetupAssemblyLinkingQuery(undefined, { select: wrongOnes });
  const { repair, report } = useRepairs();
  return (
    <>
      {report}
      <CheckTable
        rows={data}
        isError={isError}
        columns={columns}
        empty="Every setup has the assembly that was made for it"
        repair={repair}
      />
    </>
  );
}
