/*
 * Renders a small icon button that asks for a workbook and passes it, with the run sheet's tyres,
 * on to the wear export.
 */
import { useLatestRunSheet } from '../../runs/data/RunSheetContext.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { FileText } from '../../ui/icons.ts';
import { useTemplateFile } from '../../ui/upload/useTemplateFile.tsx';
import { exportTyreWearToExcel } from './exportTyreWearToExcel.ts';

export function TyreWearExcelExportButton() {
  const latest = useLatestRunSheet();
  // latest is called only once a template arrives, so the sheet is read then and not at render.
  const { choose, isExporting, input } = useTemplateFile('tyre wear', (template) =>
    exportTyreWearToExcel(latest().runSheet ?? {}, template),
  );
  return (
    <>
      <IconButton
        icon={FileText}
        small
        tabIndex={-1}
        label="Export tyre wear to excel"
        disabled={isExporting}
        onClick={choose}
      />
      {input}
    </>
  );
}
