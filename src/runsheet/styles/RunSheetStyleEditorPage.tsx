/*
 * Joins the query for one run sheet style to the editor that changes it.
 */
import { useGetRunSheetStyleQuery } from '../../api/generated/operations/GetRunSheetStyle.ts';
import type { GetRunSheetStyleQuery } from '../../api/generated/types.ts';
import { designerPage } from '../../records/designerPage.tsx';
import type { RunSheetStyle } from '../blocks/run-sheet-style.ts';
import { RunSheetStyleEditor } from './RunSheetStyleEditor.tsx';

export const RunSheetStyleEditorPage = designerPage<GetRunSheetStyleQuery, RunSheetStyle>({
  useQuery: useGetRunSheetStyleQuery,
  // Unwraps the answer, so that the editor receives the style itself as `stored`.
  recordOf: ({ runSheetStyle }) => runSheetStyle,
  missing: 'Run sheet style not found.',
  Designer: RunSheetStyleEditor,
});
