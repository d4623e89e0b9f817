/*
 * Shows chassis assemblies beside the car setup and run sheet they lead to, with buttons for what
 * can be mended. The query result passes through itemsOf into the table, and the columns work out
 * cells and actions from the row alone, by way of runOf, isRight and leftOverSetup. An action only
 * carries a prepared request; it is sent when the table hands it to repair from useRepairs, which
 * also supplies the report shown above the table.
 */
import type { ColDef } from 'ag-grid-community';
import { sortBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { useGetInconsitentChassisAssembliesForDataCheckPageQuery } from '../../api/generated/operations/GetInconsitentChassisAssembliesForDataCheckPage.ts';
import { RemoveAssemblyDocument } from '../../api/generated/operations/RemoveAssembly.ts';
import { RemoveCarSetupDocument } from '../../api/generated/operations/RemoveCarSetup.ts';
import { UpdateAssemblyDocument } from '../../api/generated/operations/UpdateAssembly.ts';
import type {
  ChassisAssemblyForDataCheckPageVars,
  GetInconsitentChassisAssembliesForDataCheckPageQuery,
} from '../../api/generated/types.ts';
import { returnRunNameFromRunSheet } from '../../domain/names.ts';
import { isRight, leftOverSetup, runOf } from './assembly-links.ts';
import { actionColumn, CheckTable } from './CheckTable.tsx';
import { useRepairs } from './useRepairs.tsx';

type Assembly = ChassisAssemblyForDataCheckPageVars;

/** Those with something to mend first. */
const itemsOf = ({ assemblies }: GetInconsitentChassisAssembliesForDataCheckPageQuery) =>
  sortBy(
    (assemblies?.items ?? []).filter((assembly): assembly is Assembly => !!assembly && '_id' in assembly),
    [(assembly) => !runOf(assembly) || isRight(assembly)],
  );

/**
 * Gives '' for an assembly without a run, which the Fix Name column takes as having nothing to
 * offer.
 */
const runName = (assembly: Assembly) => {
  const run = runOf(assembly);
  return run ? returnRunNameFromRunSheet(run) : '';
};

/**
 * Stands outside the component so that the grid gets the same columns at each drawing, as
 * CheckTable asks.
 */
const columns: ColDef<Assembly>[] = [
  { headerName: 'ID', field: '_id', width: 210 },
  { headerName: 'Reference', field: 'reference', minWidth: 120, flex: 1 },
  { headerName: 'NameFromRunsheet', minWidth: 200, flex: 2, valueGetter: ({ data }) => data && runName(data) },
  actionColumn(
    'Fix Name',
    (assembly: Assembly) => {
      const reference = runName(assembly);
      // This only prepares the request: fetcher returns a function, which runs when the button is
      // clicked. Drawing a cell therefore writes nothing, even if the reference is '' and the next
      // line drops the request.
      const rename = fetcher(UpdateAssemblyDocument, { id: assembly._id, record: { reference } });
      // The tooltip shows the new reference, while name is the present one. The button appears
      // whenever the run yields a name, also where the reference already matches it.
      return reference ? [{ label: 'Fix', toolTip: reference, name: assembly.reference ?? '', send: rename }] : [];
    },
    80,
  ),
  { headerName: 'CarSetupID (in asy)', field: 'carSetupID', width: 210 },
  { headerName: 'RunSheetID (in car setup)', width: 210, valueGetter: ({ data }) => data?.carSetup?.runSheetID },
  { headerName: 'AsyID (in run sheet)', width: 210, valueGetter: () => "Don't need this fix anymore" },
  actionColumn(
    'Remove',
    ({ _id: id, reference }: Assembly) => [
      {
        label: 'Remove Assembly',
        deletes: true,
        name: reference ?? id,
        send: fetcher(RemoveAssemblyDocument, { id }),
      },
    ],
    140,
  ),
  {
    ...actionColumn(
      'CarSetupID (in run sheet)',
      (assembly: Assembly) => {
        const { carSetupID, carSetup } = assembly;
        // A left-over setup goes before the check for a right link: the cell then offers its
        // removal and nothing else.
        const id = leftOverSetup(assembly);
        if (id)
          return [{ label: `Remove ${id}`, deletes: true, name: id, send: fetcher(RemoveCarSetupDocument, { id }) }];
        // The run sheet has to point back to the setup that the assembly names. The && hands on
        // the id itself: 's1' on both sides gives 's1', 's1' against 's2' gives false, and where
        // both are missing the result is undefined. The last two leave the cell empty.
        const right = carSetup?.runSheet?.setupID === carSetupID && carSetupID;
        // With isRight the label is drawn as text and not as a button, so this send is never
        // called. It is there to complete the shape of an action.
        return right ? [{ label: right, isRight: true, name: right, send: async () => {} }] : [];
      },
      240,
    ),
  },
  {
    headerName: 'ok?',
    width: 60,
    cellClass: 'text-success',
    valueGetter: ({ data }) => (data && isRight(data) ? 'ok' : ''),
  },
];

/**
 * The table gets undefined rows until the query has answered, and isError if it failed.
 */
export function AssemblyRunSheetLinkCheck() {
  // itemsOf sorts by a boolean, and false comes before true: assemblies that have a run but are
  // not right lead the list. Those without a run stand among the right ones, as there is no run to
  // compare.
  const { data, isError } = useGetInconsitentChassisAssembliesForDataCheckPageQuery(undefined, { select: itemsOf });
  const { repair, report } = useRepairs();
  return (
    <>
      <p>This page is used to understand if all chassis assemblies have the right run sheet links.</p>
      <p className="text-muted">
        1st check that runsheet and carsetup link is ok. If a carSetup has a runSheetID but the setupID in the runsheet
        is different to that one in the car setup, it means the car setup is rogue and should be deleted.
      </p>
      {report}
      <CheckTable
        rows={data}
        isError={isError}
        columns={columns}
        empty="There is no chassis assembly"
        repair={repair}
      />
    </>
  );
}
