// The screens of a record that administrators keep: its list, the dialog that adds one, the page or dialog that edits
// it, and the question before it is deleted. A new kind of record is a file of descriptions; each gives a component:
//
//   export const AddTeamModal = formModal({
//     title: 'Add Team',
//     initialValues: { name: '' },
//     fields: <InputFormField name="name" label="Name" required />,
//     useMutation: useAddTeamMutation,
//     variables: (values) => ({ record: withoutEmpty(values) }),
//     done: 'Team created',
//     failed: 'Unable to create team',
//     refresh: ['GetTeamList'],                       // queries that show the record
//   });
//
//   export const DeleteTeamConfirmation = deleteConfirmation<Team>({
//     title: 'Delete Team Confirmation',
//     button: 'Delete Team',
//     useMutation: useRemoveTeamMutation, done: ..., failed: ..., refresh: ...,
//     children: {                                     // only where others hang on it: they are listed and block it
//       word: 'persons',
//       useNames: (id) => useGetPersonsOfTeamQuery({ id }, { select: ({ people }) => namesOf(people?.items) }),
//     },
//   });
//
//   export const TeamEditPage = editPage({
//     title: 'Edit team',
//     missing: 'Team not found.',
//     useRecord: (id) => useGetTeamInfoQuery({ id }, { select: ({ team }) => team }),
//     fields: <InputFormField ... />,
//     useMutation: useUpdateTeamMutation,
//     variables: (values, id) => ({ id, record: emptyAsNull(values) }),
//     done: ..., failed: ..., refresh: ['GetTeamList', 'GetTeamInfo'],
//   });
//
//   export const TeamListPage = listPage<Team>({
//     title: 'Teams',
//     useRows: useAllTeams,
//     columns: [{ field: 'name', flex: 1 }],
//     addText: 'Add new Team',
//     AddModal: AddTeamModal,
//     editPath: ({ _id }) => teamsPaths.getIdPath({ id: _id }),    // or EditModal, a `formModal` with the row
//     DeleteConfirmation: DeleteTeamConfirmation,
//   });
//
// A description is a constant of its module. `fields` is drawn inside the form, so a component in there may read it
// (`useLegacyField`) and use any hook. A list that the server pages is a `PagedRecordTable` in a `RecordPage`; a list
// inside another page is a `RecordTable`.
// A dialog that does more than one write is a component of its own with the same properties (`RowDialogProps`).
// The page of a large record, with fields of the newer form generation, takes `useRecordForm`.
import type { ReactNode } from 'react';
import { PageTitle } from './PageHeading.tsx';
import { type RecordList, RecordTable, type Rows } from './RecordTable.tsx';

interface ListPage<Row> extends RecordList<Row> {
  title: string;
  /** Above the heading. */
  header?: ReactNode;
  useRows: () => Rows<Row>;
}

export const listPage = <Row extends { _id: string }>({ title, header, useRows, ...list }: ListPage<Row>) =>
  function ListPage() {
    return (
      <RecordPage title={title} header={header}>
        <RecordTable<Row> {...list} rows={useRows()} />
      </RecordPage>
    );
  };

/** A page around a list that fills the height. Its title stands in the list's title bar. */
export const RecordPage = ({
  title,
  header,
  children,
}: {
  title: ReactNode;
  header?: ReactNode;
  children: ReactNode;
}) => (
  <div className="flex h-full flex-col gap-2">
    {header}
    <div className="min-h-0 flex-1">
      <PageTitle value={title}>{children}</PageTitle>
    </div>
  </div>
);
