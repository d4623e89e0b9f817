/*
 * Shows the stored templates as a paged table and connects it to the dialogs that add, edit and
 * delete them. The table caches its rows under LAP_SEQUENCES, which is also an entry of
 * showTemplates; the dialogs name that list as what to refresh after a write. The filter is kept
 * in local storage, beside the table's own settings.
 */
import { GetLapSequenceListForTemplatePageDocument } from '../../api/generated/operations/GetLapSequenceListForTemplatePage.ts';
import { useRemoveLapSequenceMutation } from '../../api/generated/operations/RemoveLapSequence.ts';
import type { LapSequenceVars } from '../../api/generated/types.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { RecordPage } from '../../records/listPage.tsx';
import { PagedRecordTable } from '../../records/PagedRecordTable.tsx';
import { CellWrapper } from '../../ui/grid/CellWrapper.tsx';
import { CondensedLapSequenceOverview } from '../lap-sequence/CondensedLapSequenceOverview.tsx';
import { CreateLapSequenceDialog } from './CreateLapSequenceDialog.tsx';
import { EditLapSequenceDialog } from './EditLapSequenceDialog.tsx';
import { LAP_SEQUENCES, showTemplates } from './lap-sequence-form.ts';

/**
 * Built once, outside the page. Made while rendering, it would be a new component type each time,
 * and React would throw away the open dialog with its state.
 */
const DeleteLapSequenceDialog = deleteConfirmation<LapSequenceVars>({
  title: 'Delete Lap Sequence Confirmation',
  button: 'Delete Lap Sequence',
  useMutation: useRemoveLapSequenceMutation,
  done: 'Lap Sequence deleted',
  failed: 'Unable to delete lap sequence',
  refresh: showTemplates,
});

/**
 * Default and reset share this object, so that its identity stays the same from one render to the
 * next.
 */
const noFilter = {};

export function LapSequenceListPage() {
  // A filter left under this key applies again on the next visit, until the table's reset writes
  // the empty one over it.
  const [filter, setFilter] = useLocalStorage<object>('templates.lapSequences.finalQueryFilter', noFilter);
  // A missing or empty name shows as a dash, and missing laps as an empty overview. The laps
  // scroll inside their own cell, because the row height is fixed.
  return (
    <RecordPage title="Lap Sequence List">
      <PagedRecordTable<LapSequenceVars>
        queryDoc={GetLapSequenceListForTemplatePageDocument}
        queryKey={LAP_SEQUENCES}
        localStorageKey="templates.lapSequences"
        defaultSortString="_ID_ASC"
        filter={filter}
        onFilterReset={() => setFilter(noFilter)}
        rowHeight={56}
        addText="Add new lap sequence"
        AddModal={CreateLapSequenceDialog}
        EditModal={EditLapSequenceDialog}
        DeleteConfirmation={DeleteLapSequenceDialog}
      >
        <CellWrapper field="name" title="Name" flex={0} minWidth={120} maxWidth={320} width={220}>
          {({ name }: LapSequenceVars) => name || '-'}
        </CellWrapper>
        <CellWrapper field="laps" title="Laps" minWidth={260}>
          {({ laps }: LapSequenceVars) => (
            <div className="flex h-full items-center overflow-x-auto">
              <CondensedLapSequenceOverview laps={laps ?? []} raceSeriesID={null} wrapWithScroll={false} />
            </div>
          )}
        </CellWrapper>
      </PagedRecordTable>
    </RecordPage>
  );
}
