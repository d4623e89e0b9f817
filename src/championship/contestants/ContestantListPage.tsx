/*
 * Lists contestants in a paged table that can be narrowed by season and by the columns marked as
 * filters. useListFilter holds the season choice: the choice goes into SeasonSelect, a change
 * comes back through choose, and what the hook returns as columns is spread into the table.
 * Adding, editing and deleting are handed to the table as components and a path function.
 */
import { GetContestantListForAdminPageDocument } from '../../api/generated/operations/GetContestantListForAdminPage.ts';
import type { GetContestantListForAdminPageQuery } from '../../api/generated/types.ts';
import { contestantsPaths } from '../../frame/base/paths.ts';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { useListFilter } from '../../records/useListFilter.ts';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { AddContestantModal } from './AddContestantModal.tsx';
import { DeleteContestantConfirmation } from './DeleteContestantConfirmation.tsx';
import { SeasonSelect } from './SeasonSelect.tsx';

/**
 * The list, its items and the single entry may each be null, so every level is unwrapped before
 * the next is indexed.
 */
type Contestant = NonNullable<
  NonNullable<NonNullable<GetContestantListForAdminPageQuery['contestants']>['items']>[number]
>;

/**
 * Two separate keys, one for the state of the filter and one for its query; both have to stay
 * distinct from the keys of other lists.
 */
const filterKeys = { state: 'admin.contestants.combinedFilter', query: 'admin.contestants.queryFilter' };
/**
 * No season is chosen at first. The cast is needed because a bare [] would give the array no
 * usable element type for the ids chosen later.
 */
const noChoices = { seasonID: [] as readonly string[] };
const editPath = ({ _id }: Contestant) => contestantsPaths.getIdPath({ id: _id });

export function ContestantListPage() {
  // columns is spread before the table's other props, so a prop written out below wins over one of
  // the same name.
  const { choices, choose, columns } = useListFilter(filterKeys, noChoices);
  return (
    <RecordPage title="Contestant Manager">
      <PagedRecordTable<Contestant>
        {...columns}
        queryDoc={GetContestantListForAdminPageDocument}
        queryKey="GetContestantListForAdminPage"
        localStorageKey="contestants"
        defaultSortString="STARTNUMBER_ASC"
        element={
          <>
            <span aria-hidden>Season</span>
            <div className="w-72">
              <SeasonSelect value={choices.seasonID} onChange={(seasonID) => choose({ seasonID })} />
            </div>
          </>
        }
        addText="Add new Contestant"
        AddModal={AddContestantModal}
        editPath={editPath}
        DeleteConfirmation={DeleteContestantConfirmation}
      >
        <CellWrapper field="startNumber" title="Start number" filter>
          {({ startNumber }: Contestant) => startNumber || '-'}
        </CellWrapper>
        <CellWrapper field="chassisNumber" title="Chassis number" filter>
          {({ chassisNumber }: Contestant) => chassisNumber || '-'}
        </CellWrapper>
        <CellWrapper field="class" title="Class" filter>
          {(row: Contestant) => row.class || '-'}
        </CellWrapper>
        <CellWrapper field="season.name" title="Season name">
          {({ season }: Contestant) => season?.name || '-'}
        </CellWrapper>
        <CellWrapper field="season.raceSeries.name" title="Race Series">
          {({ season }: Contestant) => season?.raceSeries?.name || '-'}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
