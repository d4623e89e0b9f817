/*
 * Shows car setups page by page, with ways to add, open and delete one. `PagedRecordTable` fetches
 * by the query document, and each `CellWrapper` describes a column and draws its cell. Only the
 * title can be sorted and filtered, and the default order `TITLE_ASC` belongs to that column's
 * `TITLE`. The query key is also in the refresh list of `useRepairs`, so a change in one place
 * needs the other, or this table isn't read again after a repair. Cells with `??` show a 0, those
 * with `||` put a dash for an empty text as well.
 */
import { GetDataOverviewCarSetupsDocument } from '../../api/generated/operations/GetDataOverviewCarSetups.ts';
import type { GetDataOverviewCarSetupsQuery } from '../../api/generated/types.ts';
import { returnPath } from '../../frame/base/paths.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { useColumnFilter } from '../../records/useColumnFilter.ts';
import { CarSetupCreate } from '../../setup/actions/CarSetupCreate.tsx';
import { CarSetupDeleteModal } from '../../setup/actions/CarSetupDeleteModal.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';

type Setup = NonNullable<NonNullable<NonNullable<GetDataOverviewCarSetupsQuery['carSetups']>['items']>[number]>;

const setupPath = returnPath('/setupsheets/:id');
/**
 * Takes the whole row, as the table hands it over, and picks the id for the path.
 */
const editPath = ({ _id: id }: Setup) => setupPath({ id });

/**
 * The modal knows the setup by `name`, so the title is passed under that key. The other dialog
 * props go through unchanged.
 */
const DeleteSetupDialog = ({ row: { _id, title }, ...dialog }: RowDialogProps<Setup>) => (
  <CarSetupDeleteModal {...dialog} row={{ _id, name: title }} />
);

/**
 * Kept outside the component so that every render passes the same object. A literal in the call
 * would be a new one each time.
 */
const noChoice = {};

/** All car setups on the server, whose ever they are. */
export function SetupSheetsPage() {
  const { columns } = useColumnFilter('setupsheets.filter', noChoice);
  return (
    <RecordPage title="Setup sheets">
      <PagedRecordTable<Setup>
        {...columns}
        queryDoc={GetDataOverviewCarSetupsDocument}
        queryKey="GetDataOverviewCarSetupsInfiniteQuery"
        localStorageKey="data-overview-setup-sheets"
        defaultSortString="TITLE_ASC"
        addText="Add Setup"
        AddModal={CarSetupCreate}
        editPath={editPath}
        DeleteConfirmation={DeleteSetupDialog}
      >
        <CellWrapper field="title" title="Title" sort="TITLE" filter flex={2}>
          {({ title }: Setup) => title || '-'}
        </CellWrapper>
        <CellWrapper field="run" title="run" width={80} flex={0}>
          {({ runSheet }: Setup) => runSheet?.NRun ?? '-'}
        </CellWrapper>
        <CellWrapper field="session" title="session">
          {({ runSheet }: Setup) => runSheet?.session?.name || '-'}
        </CellWrapper>
        <CellWrapper field="event" title="event">
          {({ runSheet }: Setup) => runSheet?.session?.event?.name || '-'}
        </CellWrapper>
        <CellWrapper field="engineer" title="engineer">
          {({ engineer }: Setup) => engineer?.name || '-'}
        </CellWrapper>
        <CellWrapper field="issue" title="issue" width={90} flex={0}>
          {({ info }: Setup) => info?.NIssue ?? '-'}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
