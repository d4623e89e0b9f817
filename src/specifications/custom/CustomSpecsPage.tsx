/*
 * Lists the custom specifications of a chassis specification with their groups, in one flat grid.
 * Groups and specifications are rows of the same kind; a row with `specs` is a group. Folding
 * isn't done by the grid's own grouping: the ids of the open groups are kept in state, and an
 * external filter hides the specifications of closed ones. Row actions, the add menu and the
 * keyboard open dialogs, and the deletions refresh the shared queries. After an addition the group
 * is opened and the new row awaited.
 */
import type { ColDef, GridApi, IRowNode } from 'ag-grid-community';
import { useCallback, useMemo, useRef, useState } from 'react';
import { useDeleteSpecificationGroupMutation } from '../../api/generated/operations/DeleteSpecificationGroup.ts';
import { useGetSpecificationGroupsAndCustomSpecificationsByChassisSpecIdQuery } from '../../api/generated/operations/GetSpecificationGroupsAndCustomSpecificationsByChassisSpecId.ts';
import { useRemoveSpecificationMutation } from '../../api/generated/operations/RemoveSpecification.ts';
import { useWrite } from '../../api/useWrite.ts';
import { RecordTable } from '../../records/RecordTable.tsx';
import { useRowDialog } from '../../records/useRowDialogs.tsx';
import { baseExpandCellRenderer } from '../../ui/grid/Expand.tsx';
import { rowOpenedByKey } from '../../ui/grid/rowOpenedByKey.ts';
import type { RowActions } from '../../ui/grid/TableActions.tsx';
import { Plus } from '../../ui/icons.ts';
import { useNewRow } from '../elements/useNewRow.ts';
import { useChassisSpecContext } from '../version/ChassisSpecContext.ts';
import { ListTab } from '../version/ListTab.tsx';
import { customSpecQueries } from './custom-spec.ts';
import { type CustomSpecRow, compareRows, customSpecRows, type SortedField, specGroupsIn } from './custom-spec-rows.ts';
import { CreateCustomSpecModal, EditCustomSpecModal } from './EditCustomSpecModal.tsx';
import { AddSpecGroupModal, EditSpecGroupModal } from './spec-group-dialogs.tsx';
import { useOwnSpecs } from './useOwnSpecs.ts';

/**
 * The cell for the group name is passed in because it needs the state setter of the list, while
 * the rest of the definitions depend on nothing. Each column sorts by a comparator made for its
 * own field.
 */
const columnsWith = (groupCell: ColDef<CustomSpecRow>['cellRenderer']): ColDef<CustomSpecRow>[] => {
  const column = (field: SortedField, flex: number): ColDef<CustomSpecRow> => ({
    field,
    flex,
    filter: true,
    comparator: compareRows(field),
  });
  return [
    // A group has nothing of its own in the other columns.
    {
      ...column('groupName', 2),
      filter: false,
      cellRenderer: groupCell,
      // Six is the number of columns in this list, so a group's name runs across the whole row.
      // Adding or removing a column means changing it too.
      colSpan: ({ data }) => (data?.specs ? 6 : 1),
    },
    column('name', 2),
    column('drawingNumber', 1),
    column('manufacturerReference', 1),
    column('reference', 1),
    column('subsystem', 1),
  ];
};

/**
 * The grid consults the external filter only while this returns true. Folding applies at all
 * times, so the answer is constant.
 */
const isFolding = () => true;

/** The tab of the specifications that a team defines itself, in their groups. */
export const CustomSpecsPage = () => (
  <ListTab>
    <CustomSpecList />
  </ListTab>
);

function CustomSpecList() {
  const { id } = useChassisSpecContext();
  const { data, isLoading, error } = useGetSpecificationGroupsAndCustomSpecificationsByChassisSpecIdQuery(
    { id },
    { select: specGroupsIn },
  );
  const isOwn = useOwnSpecs(data);
  // Keeps the same array until the data changes, so that a render for another reason, such as
  // opening a dialog, doesn't hand the grid new rows.
  const rows = useMemo(() => customSpecRows(data), [data]);

  const [openSpec, specDialog] = useRowDialog(EditCustomSpecModal);
  const [openNewSpec, newSpecDialog] = useRowDialog(CreateCustomSpecModal);
  const [openGroup, groupDialog] = useRowDialog(EditSpecGroupModal);
  const [openNewGroup, newGroupDialog] = useRowDialog(AddSpecGroupModal);
  const { start: removeSpec } = useWrite({
    useMutation: useRemoveSpecificationMutation,
    done: 'Specification deleted',
    failed: 'Unable to delete specification',
    refresh: customSpecQueries,
  });
  const { start: removeGroup } = useWrite({
    useMutation: useDeleteSpecificationGroupMutation,
    done: 'Specification Group deleted',
    failed: 'Unable to delete specification group',
    refresh: customSpecQueries,
  });

  // The ids of the open groups. It starts empty, so all groups are closed at first.
  const [expandedIDs, setExpandedIDs] = useState<string[]>([]);
  // Built once through the state initializer, so the grid keeps its column definitions. That works
  // because React never changes the setter they hold.
  const [columns] = useState(() => columnsWith(baseExpandCellRenderer(setExpandedIDs)));
  // The columns are fixed and hold only the setter, so the current ids go to the grid through its
  // context. The object changes just when the ids do.
  const context = useMemo(() => ({ expandedIDs }), [expandedIDs]);
  const grid = useRef<GridApi>(undefined);

  const { awaitRow, finalFocus, onRowDataUpdated } = useNewRow();
  // Opens the dialog for a new specification, inside the given group or, without an id, outside
  // any group.
  const addSpec = useCallback(
    (specificationGroupID?: string) =>
      openNewSpec({
        specificationGroupID,
        finalFocus,
        // A row in a closed group would be filtered out, so its group is opened as well. The Set
        // keeps an already open group from being listed twice: ["g"] with "g" added stays ["g"].
        onAdded(id) {
          if (specificationGroupID) setExpandedIDs((ids) => [...new Set([...ids, specificationGroupID])]);
          awaitRow(id);
        },
      }),
    [openNewSpec, finalFocus, awaitRow],
  );

  const actions = useMemo(() => {
    const isReleased = !!data?.released;
    return (row: CustomSpecRow): RowActions => {
      const { _id, groupName, specs } = row;
      // A group can take new specifications and be renamed. It can be deleted only while it is
      // empty and the chassis specification isn't released; undefined stands for no such action.
      if (specs)
        return {
          onPlusButtonClick: () => addSpec(_id),
          onEditClick: () => openGroup({ _id, name: groupName }),
          onDeleteClick: specs.length || isReleased ? undefined : () => removeGroup({ specificationGroupId: _id }),
        };
      // A specification has no plus button, and it can be deleted only if `isOwn` accepts its id.
      return {
        onEditClick: () => openSpec(row),
        onDeleteClick: isOwn(_id) ? () => removeSpec({ id: _id }) : undefined,
      };
    };
  }, [data?.released, isOwn, addSpec, openGroup, openSpec, removeGroup, removeSpec]);

  // `addSpec` is wrapped so that no argument from the click can end up as the group id.
  const adders = [
    {
      title: 'Add',
      icon: Plus,
      actions: [
        { title: 'Add Group', onClick: () => openNewGroup(id) },
        { title: 'Add Custom Spec', onClick: () => addSpec() },
      ],
    },
  ];
  // While a column filter is set, the external filter drops the group rows and lets every
  // specification through, leaving the choice to the column filter. Otherwise rows without a
  // parent group pass, and the others pass only if their group is open: with ["g1"] open, a row
  // whose parent is "g2" is hidden. Before the grid is ready the ref is empty, which leads to the
  // folding rule.
  return (
    <>
      <RecordTable<CustomSpecRow>
        rows={{ data: data ? rows : undefined, isLoading, error }}
        columns={columns}
        actions={actions}
        iconCount={3}
        addButtons={adders}
        emptyText="No custom specs created yet!"
        context={context}
        isExternalFilterPresent={isFolding}
        // Whoever looks for a specification finds it, whatever group is open.
        doesExternalFilterPass={({ data: row }: IRowNode<CustomSpecRow>) =>
          grid.current?.isColumnFilterPresent()
            ? !row?.specs
            : !row?.parentGroupID || expandedIDs.includes(row.parentGroupID)
        }
        onRowDataUpdated={onRowDataUpdated}
        onGridReady={({ api }) => {
          // The filter callback above needs the grid's API to ask about column filters.
          grid.current = api;
        }}
        onCellKeyDown={(event) => {
          const row = rowOpenedByKey<CustomSpecRow>(event);
          // The key opens specifications only; on a group row it does nothing here.
          if (row && !row.specs) openSpec(row);
        }}
      />
      {specDialog}
      {newSpecDialog}
      {groupDialog}
      {newGroupDialog}
    </>
  );
}
