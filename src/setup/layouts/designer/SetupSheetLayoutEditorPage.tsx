/*
 * Builds the page around the layout editor: `designerPage` is given the query, the way to the
 * record in its result, the text for a missing layout and the component that edits it.
 */
import { useGetSetupSheetStyleQuery } from '../../../api/generated/operations/GetSetupSheetStyle.ts';
import type { GetSetupSheetStyleQuery } from '../../../api/generated/types.ts';
import { designerPage } from '../../../records/designerPage.tsx';
import type { StoredLayout } from './layout-draft.ts';
import { SetupSheetLayoutEditor } from './SetupSheetLayoutEditor.tsx';

export const SetupSheetLayoutEditorPage = designerPage<GetSetupSheetStyleQuery, StoredLayout>({
  useQuery: useGetSetupSheetStyleQuery,
  recordOf: ({ setupSheetStyle }) => setupSheetStyle,
  missing: 'Setup sheet layout not found.',
  Designer: SetupSheetLayoutEditor,
});
