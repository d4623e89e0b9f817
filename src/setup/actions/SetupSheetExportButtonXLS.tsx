import { Button } from '../../ui/Button.tsx';
import { useTemplateFile } from '../../ui/upload/useTemplateFile.tsx';

/** Asks for a workbook of the person's own, and gives it back with the setup's values in it. */
export function SetupSheetExportButtonXLS({ carSetupID }: { carSetupID: string }) {
  const { choose, isExporting, input } = useTemplateFile('setup', async (template) => {
    const { exportSetupToXlsxTemplate } = await import('./exportSetupToXlsxTemplate.ts');
    await exportSetupToXlsxTemplate(carSetupID, template);
  });
  return (
    <>
      <Button
        condensed
        toolTip="export car setup to xlsx template"
        isLoading={isExporting}
        disabled={isExporting}
        onClick={choose}
      >
        .xlsx Export
      </Button>
      {input}
    </>
  );
}
