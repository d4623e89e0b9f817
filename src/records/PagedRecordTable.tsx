import { TableWrapper2, type TableWrapper2Props } from '../ui/grid/TableWrapper2.tsx';
import { Plus } from '../ui/icons.ts';
import { PageHeading } from './PageHeading.tsx';
import { type RowDialogs, useRowDialogs } from './useRowDialogs.tsx';

type PagedRecordTableProps<Row> = RowDialogs<Row> &
  Omit<TableWrapper2Props<Row>, 'onEdit' | 'onDelete' | 'addButton'> & {
    /** "Add new location" */
    addText?: string;
  };

/** A list that the server pages, with its actions and their dialogs. `refresh` of their writes names its `queryKey`. */
export function PagedRecordTable<Row>({
  addText,
  AddModal,
  editPath,
  EditModal,
  DeleteConfirmation,
  element,
  ...table
}: PagedRecordTableProps<Row>) {
  const { onAdd, onEdit, onDelete, dialogs } = useRowDialogs({ AddModal, editPath, EditModal, DeleteConfirmation });
  return (
    <>
      <TableWrapper2<Row>
        tableHeight="100%"
        {...table}
        element={
          <>
            <PageHeading />
            {element}
          </>
        }
        onEdit={onEdit}
        onDelete={onDelete}
        addButton={addText && onAdd ? { text: addText, icon: Plus, onClick: onAdd } : undefined}
      />
      {dialogs}
    </>
  );
}
