/*
 * Lists the run sheet styles by name and links them to their designer pages. One function turns
 * the query's answer into rows, and the type of a row follows from it. Deleting names the same
 * list query to refresh, so that the removed style leaves the table.
 */
import { useGetRunSheetStyleListQuery } from '../../api/generated/operations/GetRunSheetStyleList.ts';
import { useRemoveRunSheetStyleMutation } from '../../api/generated/operations/RemoveRunSheetStyle.ts';
import type { GetRunSheetStyleListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { runsheetStylesPaths } from '../../frame/base/paths.ts';
import { deleteConfirmation } from '../../records/deleteConfirmation.tsx';
import { listPage } from '../../records/listPage.tsx';
import { designerPaths } from '../../records/useRowDialogs.tsx';

/**
 * An answer without a list gives no rows, and empty entries are dropped, so the columns and the
 * delete dialog can rely on a row being there.
 */
const itemsOf = ({ runSheetStyles }: GetRunSheetStyleListQuery) => (runSheetStyles?.items ?? []).filter(notNullish);
type RunSheetStyle = ReturnType<typeof itemsOf>[number];

const RunSheetStyleDeleteModal = deleteConfirmation<RunSheetStyle>({
  title: 'Delete Confirmation',
  button: 'Delete Style',
  useMutation: useRemoveRunSheetStyleMutation,
  failed: 'Unable to delete the run sheet style',
  refresh: ['GetRunSheetStyleList'],
});

export const RunSheetStyleListPage = listPage<RunSheetStyle>({
  title: 'RunSheet Styles List',
  // `select` does the unwrapping in the query hook, so the page sees rows and not the answer
  // around them.
  useRows: () => useGetRunSheetStyleListQuery(undefined, { select: itemsOf }),
  columns: [{ field: 'name', flex: 1, sortable: false }],
  addText: 'Add new RunSheet Style',
  emptyText: 'No run sheet styles yet',
  ...designerPaths(runsheetStylesPaths.getIdPath),
  DeleteConfirmation: RunSheetStyleDeleteModal,
});
