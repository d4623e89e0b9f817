/*
 * Shows the aero packages of a chassis specification with their elements in one table, where a
 * package can be expanded to reveal its elements. The nested data is flattened into rows first,
 * and a filter hides the elements of closed packages. Which dialog a row's buttons open depends on
 * whether it carries a package or an element. The list of expanded packages is shared by the
 * expand cells, the filter and the step after adding an element.
 */
import type { ColDef } from 'ag-grid-community';
import { useMemo, useState } from 'react';
import { useRemoveSpecificationMutation } from '../../../api/generated/operations/RemoveSpecification.ts';
import type { AeroElementVars, AeroPackageVars } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { readableDayCommaTime } from '../../../domain/time.ts';
import { showErrorNotification } from '../../../frame/base/notifications.tsx';
import { deleteConfirmation } from '../../../records/deleteConfirmation.tsx';
import { RecordTable } from '../../../records/RecordTable.tsx';
import { useRowDialog, useRowDialogs } from '../../../records/useRowDialogs.tsx';
import { Button } from '../../../ui/Button.tsx';
import { baseExpandCellRenderer } from '../../../ui/grid/Expand.tsx';
import { Plus } from '../../../ui/icons.ts';
import { useChassisSpecContext } from '../../version/ChassisSpecContext.ts';
import { closedText } from '../../version/closedText.ts';
import { ListTab } from '../../version/ListTab.tsx';
import { decommissionedColumn } from '../columns.ts';
import { createElement } from '../createElement.tsx';
import { editElement } from '../editElement.tsx';
import { queriesOf } from '../useElementWrites.ts';
import { aeroElementKind, aeroPackageKind } from './aero-kinds.tsx';
import { CreateAeroPackage } from './CreateAeroPackage.tsx';

/** A package, or below it one of its elements. */
interface Row {
  _id: string;
  name: string | null;
  /**
   * The _id of the package an element belongs to. Package rows leave it out, which is how the
   * filter tells that they are shown at all times.
   */
  parentGroupID?: string;
  decommissioned: boolean | null;
  /**
   * A row from rowsOf has either this or the element, never both; columns and actions tell the two
   * kinds apart by it.
   */
  aeroPackage?: AeroPackageVars;
  element?: AeroElementVars;
}

/**
 * A package with two elements gives three rows, the package first and its elements right after it.
 * Null entries in either list are dropped, and a missing list gives no rows.
 */
const rowsOf = (packages: readonly (AeroPackageVars | null)[] | null | undefined): Row[] =>
  (packages ?? []).filter(notNullish).flatMap((aeroPackage) => {
    const { _id, name, decommissioned, aeroElementSpecs } = aeroPackage;
    const elements = (aeroElementSpecs ?? []).filter(notNullish).map((element) => ({
      _id: element._id,
      name: element.name,
      decommissioned: element.decommissioned,
      element,
      parentGroupID: _id,
    }));
    return [{ _id, name, decommissioned, aeroPackage }, ...elements];
  });

/**
 * Both kinds are deleted by the same mutation and refresh the queries of the package kind, since
 * elements are shown within their packages. Only the title differs.
 */
const confirmation = (word: string) =>
  deleteConfirmation<Row>({
    title: `Delete Aero ${word} Specification`,
    button: 'Delete Spec',
    question: ({ name }) => (
      <>
        <p>Are you sure you want to delete the specification:</p>
        <p className="text-strong">{name ?? ''}?</p>
      </>
    ),
    useMutation: useRemoveSpecificationMutation,
    done: 'Specification deleted',
    failed: 'Unable to delete specification',
    refresh: queriesOf(aeroPackageKind),
  });

/**
 * The dialogs are made once, outside the component. Made during a render, they would be new
 * component types each time, and React would mount them afresh and lose what was typed.
 */
const newPackage = { AddModal: CreateAeroPackage };
const NewElement = createElement(aeroElementKind);
const PackageDialog = editElement(aeroPackageKind);
const ElementDialog = editElement(aeroElementKind);
const packageDeletion = { DeleteConfirmation: confirmation('Package') };
const elementDeletion = { DeleteConfirmation: confirmation('Element') };

const columnsWith = (ExpandCell: ReturnType<typeof baseExpandCellRenderer>): ColDef<Row>[] => [
  {
    colId: 'name',
    headerName: 'Package Name',
    flex: 2,
    // Reads the package and not the row's own name, so the cell stays empty for elements, whose
    // names have a column of their own.
    valueGetter: ({ data }) => data?.aeroPackage?.name,
    cellRenderer: ExpandCell,
  },
  { headerName: 'Type', width: 120, valueGetter: ({ data }) => (data?.element ? 'Aero Element' : '') },
  {
    headerName: 'Updated',
    width: 150,
    // Only elements give a time here; a package row stays blank.
    valueGetter: ({ data }) => data?.element?.updatedAt,
    valueFormatter: ({ value }) => (value ? readableDayCommaTime(value) : ''),
  },
  decommissionedColumn,
  { headerName: 'Element Name', flex: 2, valueGetter: ({ data }) => data?.element?.name },
];

function AeroPackageList() {
  const { data, isReadOnly } = useChassisSpecContext();
  const rows = useMemo(() => rowsOf(data?.aeroPackageSpecs), [data]);
  // A read-only specification starts with its packages expanded, any other with all of them
  // closed. This is worked out at the first render only, so packages that come in later start
  // closed.
  const [expandedIDs, setExpandedIDs] = useState<string[]>(() =>
    isReadOnly ? rows.filter(({ aeroPackage }) => aeroPackage).map(({ _id }) => _id) : [],
  );
  // A new object only when the expanded packages change, so other renders pass on the same one.
  const context = useMemo(() => ({ expandedIDs }), [expandedIDs]);
  // The state setter keeps its identity, so the columns can be built once and need no
  // dependencies.
  const columns = useMemo(() => columnsWith(baseExpandCellRenderer(setExpandedIDs)), []);

  const { onAdd, dialogs: newPackageDialog } = useRowDialogs(newPackage);
  const [addTo, newElementDialog] = useRowDialog(NewElement);
  const [openPackage, packageDialog] = useRowDialog(PackageDialog);
  const [openElement, elementDialog] = useRowDialog(ElementDialog);
  const { onDelete: deletePackage, dialogs: packageQuestion } = useRowDialogs(packageDeletion);
  const { onDelete: deleteElement, dialogs: elementQuestion } = useRowDialogs(elementDeletion);

  // Gives the table a function that makes the button handlers for one row. It is rebuilt when a
  // dialog opener or the read-only state changes, as the handlers would otherwise use old ones.
  const actions = useMemo(
    () => (row: Row) => {
      const { aeroPackage, element } = row;
      const remove = element ? deleteElement : deletePackage;
      const addElement = () => {
        // A new element names its package twice, as the package it belongs to and as its allowed
        // parent.
        const ids = { aeroPackageSpecID: row._id, allowableParentSpecIDs: [row._id] };
        const values = { aeroElementType: 'POLYNOMIAL' as const, ...ids };
        // Expands the package once the element is added, so that the new row can be seen. The id
        // is taken out before it is appended, which keeps it from standing there twice: ['a', 'b']
        // becomes ['b', 'a'] for 'a'.
        addTo({ values, onAdded: () => setExpandedIDs((open) => [...open.filter((id) => id !== row._id), row._id]) });
      };
      // Only a package row can get the plus button's handler, and only while the specification can
      // be edited.
      return {
        onPlusButtonClick: aeroPackage && !isReadOnly ? addElement : undefined,
        onEditClick: () => (element ? openElement({ element }) : aeroPackage && openPackage({ element: aeroPackage })),
        // In a read-only specification the click explains why nothing is deleted, and no question
        // is asked.
        onDeleteClick: () => (isReadOnly ? showErrorNotification(closedText) : remove?.(row)),
      };
    },
    [addTo, openPackage, openElement, deletePackage, deleteElement, isReadOnly],
  );
  // The filter is always on: a row without a parent passes, and an element passes only while its
  // parent is among the expanded ids.
  return (
    <>
      <RecordTable<Row>
        rows={{ data: rows, isLoading: false, error: undefined }}
        columns={columns}
        context={context}
        isExternalFilterPresent={() => true}
        doesExternalFilterPass={({ data: row }) => !row?.parentGroupID || expandedIDs.includes(row.parentGroupID)}
        emptyText="No Aero specs created yet!"
        actions={actions}
        iconCount={3}
        buttonGroupElement={
          !isReadOnly && (
            <Button icon={Plus} onClick={onAdd}>
              Add Package
            </Button>
          )
        }
      />
      {newPackageDialog}
      {newElementDialog}
      {packageDialog}
      {elementDialog}
      {packageQuestion}
      {elementQuestion}
    </>
  );
}

export const AeroPackagesPage = () => (
  <ListTab>
    <AeroPackageList />
  </ListTab>
);
