/*
 * Shows the parts and sub-assemblies of an assembly as a table that can be grouped or flat. Sort,
 * grouping, mileage basis and search text live here as state and go into one hook, which returns
 * the rows to show along with the means to expand and collapse them. The grid reports clicks and
 * sort changes back, and these alter that state rather than the rows. Deleting runs through one of
 * two dialogs, depending on the kind of row, and an obstacle disables it.
 */
import type { CellClickedEvent, ColDef, SortChangedEvent } from 'ag-grid-community';
import { useDeferredValue, useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { assembliesPaths, partsPaths } from '../../frame/base/paths.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { Button } from '../../ui/Button.tsx';
import { PlainInput } from '../../ui/form/PlainInput.tsx';
import { actionsColumn } from '../../ui/grid/actionsColumn.ts';
import { Table } from '../../ui/grid/Table.tsx';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import { ChevronDown, ChevronUp } from '../../ui/icons.ts';
import type { AssemblySection } from './assembly.ts';
import { compositionColumns } from './composition-columns.tsx';
import { DeletePartInstance, DeleteSubAssembly, type Removed } from './composition-dialogs.tsx';
import type { CompositionRow } from './composition-rows.ts';
import type { MileageBasis } from './part-mileage.ts';
import { type CompositionSort, type SortedColumn, sortedColumns } from './sortCompositionRows.ts';
import { useAddMenus } from './useAddMenus.tsx';
import { useAssemblyCompositionRows } from './useAssemblyCompositionRows.ts';

/**
 * Defined outside the component, so the dialog hooks get the same objects on each render.
 */
const partDialogs = { DeleteConfirmation: DeletePartInstance };
const assemblyDialogs = { DeleteConfirmation: DeleteSubAssembly };
const basisTip =
  "Whether 'Mileage to Warning/Critical' counts down from the total (current) mileage or from the run-end mileage";

/** What an assembly is built of, and how long each part will last. */
export function AssemblyComposition({ assembly, obstacle }: AssemblySection) {
  const navigate = useNavigate();
  const [sort, setSort] = useState<CompositionSort>();
  const [flat, setFlat] = useState(false);
  const [basis, setBasis] = useState<MileageBasis>('total');
  const [typed, setTyped] = useState('');
  // The input shows `typed` at once, while the rows follow the deferred value, so that typing
  // stays fluid when recomputing a long composition takes time.
  const search = useDeferredValue(typed);
  const tree = useAssemblyCompositionRows(assembly, { sort, flat, basis, search });
  const { onDelete: onDeletePart, dialogs: partDialog } = useRowDialogs<Removed>(partDialogs);
  const { onDelete: onDeleteAssembly, dialogs: assemblyDialog } = useRowDialogs<Removed>(assemblyDialogs);
  const { menus, dialogs } = useAddMenus(assembly, obstacle);

  // Column definitions are kept between renders, since new ones would make the grid process its
  // columns again on each keystroke in the search field. Whatever `actionsOf` reads from the
  // component has to be in the dependency list, or the buttons would act on old values.
  const columns = useMemo<ColDef<CompositionRow>[]>(() => {
    const actionsOf = ({ kind, name, parentAssemblyID: parentID, ...row }: CompositionRow): RowActions | undefined => {
      // The IDs are optional on a row, and the '' defaults only satisfy the string types below;
      // each branch uses the ID that belongs to its kind.
      const { partID: id = '', partInstanceID = '', subAssemblyID = '' } = row;
      // The obstacle's text is passed on as the entry for delete. Opening the part or sub-assembly
      // stays possible.
      const disabledActions = obstacle ? { delete: obstacle } : undefined;
      if (kind === 'part')
        return {
          editToolTip: 'Open Part',
          onEditClick: () => navigate(partsPaths.getIdPath({ id })),
          onDeleteClick: () => onDeletePart?.({ _id: partInstanceID, name, parentID }),
          disabledActions,
        };
      // A row of another kind falls through and gets no actions.
      if (kind === 'subAssembly')
        return {
          editToolTip: 'Open Sub Assembly',
          onEditClick: () => navigate(assembliesPaths.getIdPath({ id: subAssemblyID })),
          onDeleteClick: () => onDeleteAssembly?.({ _id: subAssemblyID, name, parentID }),
          disabledActions,
        };
    };
    return [
      ...compositionColumns,
      { ...actionsColumn, width: 70, valueGetter: ({ data }) => data && actionsOf(data) } as ColDef<CompositionRow>,
    ];
  }, [navigate, obstacle, onDeletePart, onDeleteAssembly]);

  const open = ({ data, column }: CellClickedEvent<CompositionRow>) => {
    // Clicks in the actions column must not fold the row as well, and rows without children have
    // nothing to fold.
    if (!data?.hasChildren || column.getColId() === 'actions') return;
    // The expansion is tracked by sub-assembly ID where the row has one, otherwise by row ID.
    tree.toggleExpanded(data.subAssemblyID ?? data.id);
  };
  const sortChanged = ({ api }: SortChangedEvent) => {
    // Only the first column with a sort counts. If the user clears the sort, none is found and
    // `setSort` gets undefined, as it does for a column that isn't in `sortedColumns`.
    const sorted = api.getColumnState().find((one) => one.sort);
    const isKnown = sorted?.sort && sortedColumns.includes(sorted.colId);
    setSort(isKnown ? { colId: sorted.colId as SortedColumn, dir: sorted.sort as 'asc' | 'desc' } : undefined);
  };

  return (
    <div className="h-[70vh] min-h-80">
      <Table<CompositionRow>
        headerHeight={40}
        tableTitle={`Composition (${flat ? 'Parts only' : 'Grouped by sub-assembly'})`}
        element={
          <PlainInput
            className="w-56"
            size="sm"
            aria-label="Filter by part name"
            placeholder="Filter by part name"
            dataTestId="assembly-parts-name-filter"
            value={typed}
            onChange={setTyped}
          />
        }
        buttonGroupElement={
          <>
            {!flat && (
              <Button
                icon={tree.anyExpanded ? ChevronUp : ChevronDown}
                onClick={tree.anyExpanded ? tree.collapseAll : tree.expandAllNodes}
              >
                {tree.anyExpanded ? 'Collapse all' : 'Expand all'}
              </Button>
            )}
            <Button
              toolTip={
                flat ? 'Group parts by their sub-assembly' : 'Hide sub-assemblies and list every part on its own'
              }
              onClick={() => setFlat(!flat)}
            >
              {flat ? 'Show sub-assemblies' : 'Show flat parts list'}
            </Button>
            <Button toolTip={basisTip} onClick={() => setBasis(basis === 'total' ? 'runEnd' : 'total')}>
              {basis === 'total' ? 'Basis: Total mileage' : 'Basis: Run-end mileage'}
            </Button>
          </>
        }
        addButtons={menus}
        hideMenuButton
        preventResize
        getRowId={({ data }) => data.id}
        columnDefs={columns}
        rowData={tree.rows}
        onCellClicked={open}
        onSortChanged={sortChanged}
        overlayNoRowsTemplate={
          typed ? 'No part is called like this.' : 'No parts or sub-assemblies on this assembly yet!'
        }
      />
      {partDialog}
      {assemblyDialog}
      {dialogs}
    </div>
  );
}
