import { createRecordField } from '../../records/createRecordField.tsx';
import { useRunSheetContext } from './RunSheetContext.tsx';

/** One value of the run sheet around it, which saves itself. */
export const RunSheetField = createRecordField({
  kind: 'UpdateRunsheetMutation',
  testid: 'runsheetfield',
  useView: useRunSheetContext,
  recordOf: ({ runSheet }) => runSheet,
  isEditable: (view) => view.isEditable,
});
