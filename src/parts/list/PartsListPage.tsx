/*
 * Builds the inventory page: a filter bar above a table of parts, with dialogs to create, show,
 * copy, import and delete them. `PartsListPage` holds the filter in local storage and hands it to
 * the table, with the person's own team put in if their roles do not cover all teams and a team is
 * known. `PartsTable` turns it into query variables and takes its columns from the length unit and
 * the stored choice. Row actions open a dialog, go to another page or start a recalculation.
 */
import { useMemo, useState } from 'react';
import { useNavigate } from 'react-router';
import { GetDataOverviewPartsDocument } from '../../api/generated/operations/GetDataOverviewParts.ts';
import { useGetUserAndTeamIdQuery } from '../../api/generated/operations/GetUserAndTeamId.ts';
import { useRecalculatePartMileageByIdMutation } from '../../api/generated/operations/RecalculatePartMileageById.ts';
import type { PartOverviewItem } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { partsPaths } from '../../frame/base/paths.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import type { RowDialogProps } from '../../records/dialogs.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PageHeading } from '../../records/PageHeading.tsx';
import { useRowDialog, useRowDialogs } from '../../records/useRowDialogs.tsx';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { TableWrapper2 } from '../../ui/grid/TableWrapper2.tsx';
import { Calculator, Copy, Pencil, Search, Trash2, Wrench } from '../../ui/icons.ts';
import { lazily } from '../../ui/lazily.tsx';
import { DeletePartDialog } from '../dialogs/DeletePartDialog.tsx';
import { PartCopyModal } from '../dialogs/PartCopyModal.tsx';
import { PartCreateModal } from '../dialogs/PartCreateModal.tsx';
import { PartEditDialog } from '../dialogs/PartEditDialog.tsx';
import { partQueries } from '../fields/part-record.ts';
import { PartsFilterBar } from './PartsFilterBar.tsx';
import { firstColumns, partsListColumns } from './parts-columns.ts';
import { firstFilter, type PartsListFilter, partsQueryVars } from './parts-filter.ts';

type Row = PartOverviewItem;

/** px: three columns begin with "Manufacturer". */
const widthOf = (title: string) => Math.max(90, title.length * 8 + 32);

/**
 * The copy dialog wants an id where row dialogs are given the whole row; the other dialog props
 * pass through unchanged.
 */
const CopyDialog = ({ row, ...dialog }: RowDialogProps<Row>) => <PartCopyModal {...dialog} partID={row._id} />;
/**
 * `EditModal` is what the "Show Details" action opens. "Edit Part" does not use it but goes to the
 * part's own page.
 */
const details = { AddModal: PartCreateModal, EditModal: PartEditDialog, DeleteConfirmation: DeletePartDialog };
/**
 * The `import()` sits inside a function, so the dialog's module is not loaded together with this
 * page but when that function is called.
 */
const CategoryImport = lazily(() => import('../many/PartCategoryImportDialog.tsx'), 'PartCategoryImportDialog', null);
const ListImport = lazily(() => import('../many/PartCsvImportDialog.tsx'), 'PartCsvImportDialog', null);
/**
 * An import takes the place of the add dialog, so `onAdd` of its own `useRowDialogs` opens it.
 * These components are defined once at module level: created during render, they would be new
 * types each time, and React would remount the dialog and lose its state.
 */
const categoryImport = { AddModal: (dialog: RowDialogProps) => <CategoryImport {...dialog} /> };
const listImport = { AddModal: (dialog: RowDialogProps) => <ListImport {...dialog} /> };

/** All physical parts that the person may see. */
export function PartsListPage() {
  // Decides on the team select and the note in the filter bar, on the narrowing of the table's
  // filter, and on whether the table has to wait for the person's data.
  const canViewAllTeams = hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER', 'MANAGEMENT', 'WORKSHOP_MANAGEMENT']);
  const { data, isPending } = useGetUserAndTeamIdQuery();
  // Both are undefined until the query has answered.
  const { teamID, team } = data?.whoami?.person ?? {};
  // Holds only what was set in the filter bar. The person's own team is added for the table alone
  // and is not written back to the storage.
  const [filter, setFilter] = useLocalStorage<PartsListFilter>('data-overview-parts-preFilter', firstFilter);
  // Kilometres serve as long as there is no unit to go by. `PartsTable` falls back in the same
  // way, so filter and column agree.
  const mileageUnit = useMileageUnit() ?? 'KILOMETRES';
  // Who may not see all teams gets the table only after the query for their team has finished;
  // mounted earlier, it would send a first request without that team. The own team replaces a
  // stored choice: with team 'a', a filter with `teamIDs: ['b']` is passed on with `['a']`.
  return (
    <RecordPage
      title="Parts Inventory"
      header={
        <PartsFilterBar
          filter={filter}
          setFilter={setFilter}
          mileageDisplayUnit={mileageUnit}
          canViewAllTeams={canViewAllTeams}
          team={team}
        />
      }
    >
      {(canViewAllTeams || !isPending) && (
        <PartsTable filter={canViewAllTeams || !teamID ? filter : { ...filter, teamIDs: [teamID] }} />
      )}
    </RecordPage>
  );
}

/**
 * Expects a finished filter; roles and teams are dealt with by the caller.
 */
function PartsTable({ filter }: { filter: PartsListFilter }) {
  const navigate = useNavigate();
  const mileageUnit = useMileageUnit() ?? 'KILOMETRES';
  // Depends on the unit because the mileage column formats its text with it.
  const columns = useMemo(() => partsListColumns(mileageUnit), [mileageUnit]);
  // The current choice, stored at once and shown in the select. The table itself does not follow
  // it but `shown`.
  const [chosen, setChosen] = useLocalStorage('data-overview-parts-selectedColumns', firstColumns);
  // `useState` takes its argument only at the first render, so this stays the choice from when the
  // table was mounted. If that was reference and partNumber and teamName is added, `chosen` has
  // three fields while the table keeps two columns, and the note asks for a reload. The two are
  // compared by identity, not by content.
  const [shown] = useState(chosen);
  // Each of these hooks returns handlers together with an element. The four elements have to stay
  // in the output below the table, or the handlers would have nothing to show.
  const { onAdd, onEdit, onDelete, dialogs } = useRowDialogs<Row>(details);
  const [onCopy, copyDialog] = useRowDialog<Row>(CopyDialog);
  const { onAdd: importCategory, dialogs: categoryDialog } = useRowDialogs<Row>(categoryImport);
  const { onAdd: importList, dialogs: listDialog } = useRowDialogs<Row>(listImport);
  // Changes the part on the server, so the part queries are refreshed afterwards; otherwise the
  // list would keep the old mileage.
  const recalculate = useWrite({
    useMutation: useRecalculatePartMileageByIdMutation,
    done: 'Part mileage recalculated',
    failed: 'Unable to recalculate the mileage',
    refresh: partQueries,
  });

  return (
    <>
      <TableWrapper2<Row>
        queryDoc={GetDataOverviewPartsDocument}
        queryKey="GetDataOverviewPartsInfiniteQuery"
        localStorageKey="data-overview-parts"
        {...whileInSight}
        defaultSortString="REFERENCE_ASC"
        otherQueryVars={partsQueryVars(filter)}
        tableHeight="100%"
        element={<PageHeading />}
        buttonGroupElement={
          <>
            {chosen !== shown && (
              <span role="status" className="text-xs text-warning">
                You have to reload the page after changing the columns!
              </span>
            )}
            <PlainCustomSelect
              select="multiple"
              size="sm"
              spacing="tight"
              label="Selected Columns"
              labelPosition="before"
              className="w-64 xl:w-96"
              options={columns.map(({ title, field }) => ({ label: title, value: field }))}
              value={chosen}
              onChange={setChosen}
            />
          </>
        }
        addButtons={[
          {
            title: 'Add Part',
            icon: Wrench,
            actions: [
              { title: 'Create a single part', onClick: () => onAdd?.() },
              {
                title: 'Create multiple parts',
                // `navigate` may return a promise; `void` marks that nobody waits for it.
                onClick: () => void navigate(partsPaths.getPartCreateMultiPath({})),
              },
              { title: 'Import vlmpar', onClick: () => importCategory?.() },
              { title: 'Import CSV', onClick: () => importList?.() },
            ],
          },
        ]}
        actions={[
          { toolTip: 'Show Details', icon: Search, handlerFunction: (row) => onEdit?.(row) },
          {
            toolTip: 'Edit Part',
            icon: Pencil,
            // Leaves the list for the part's page, in contrast to "Show Details", which stays
            // here.
            handlerFunction: ({ _id }) => void navigate(partsPaths.getIdPath({ id: _id })),
          },
          { toolTip: 'Clone Part', icon: Copy, handlerFunction: (row) => onCopy(row) },
          {
            toolTip: 'Recalculate Part Mileage',
            icon: Calculator,
            // Needs no dialog, only the id of the row's part.
            handlerFunction: ({ _id }) => recalculate.start({ partID: _id }),
          },
          { toolTip: 'Delete Part', icon: Trash2, handlerFunction: (row) => onDelete?.(row) },
        ]}
      >
        {columns
          .filter(({ field }) => shown.includes(field))
          .map(({ title, field, sort, text }) => (
            <CellWrapper<Row>
              key={field}
              field={field}
              title={title}
              sort={sort}
              minWidth={field === 'reference' ? 140 : widthOf(title)}
            >
              {(row) =>
                field === 'lifetimeMileage' ? (
                  <span className="block text-right tabular-nums">{text(row)}</span>
                ) : (
                  text(row) || '-'
                )
              }
            </CellWrapper>
          ))}
      </TableWrapper2>
      {dialogs}
      {copyDialog}
      {categoryDialog}
      {listDialog}
    </>
  );
}
