// The screens of a record that administrators keep are descriptions, each a constant of its module:
//   listPage             its list, with the three below                 master-data/TeamListPage.tsx
//   formModal            the dialog that adds one
//   editModal            the dialog that edits a row
//   deleteConfirmation   the question before it goes; `children` names what hangs on it and blocks that
//   editPage             the page that edits one                        master-data/TeamEditPage.tsx
//   designerPage         the page that designs one as a whole, with `useWholeSave`
//
// `fields` is drawn inside the form, so a component in there may read it (`useStatefulField`) and use any hook. A list that
// the server pages is a `PagedRecordTable` in a `RecordPage`; a list inside another page is a `RecordTable`. A dialog that
// does more than one write is a component of its own with the same properties (`RowDialogProps`). The page of a large
// record, whose values the page itself reads, takes `useRecordForm`.
import type { ReactNode } from 'react';
import { cn } from '../ui/cn.ts';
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
    {/* Under many filters in a small window, one scrolls to the list: without a height of its own it would be gone. */}
    <div className={cn('flex-1', header ? 'min-h-64' : 'min-h-0')}>
      <PageTitle value={title}>{children}</PageTitle>
    </div>
  </div>
);
