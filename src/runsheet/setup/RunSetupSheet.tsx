import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { SetupSheetFlex } from '../../setup/flex/SetupSheetFlex.tsx';
import { SetupContextProvider } from '../../setup/runtime/SetupContextProvider.tsx';
import { LegacySetupTable } from './LegacySetupTable.tsx';

/** What the run sheet shows of its setup: the small flexible sheet, or the table of the car model. */
export function RunSetupSheet({ setupID }: { setupID: string }) {
  const setupSheetStyle = useRunSheetContext(({ runSheet }) => runSheet?.setup?.setupSheetStyle);
  if (setupSheetStyle === 'FLEX') return <SetupSheetFlex setupSheetStyleType="MINI" />;
  return (
    <SetupContextProvider setupID={setupID}>
      <LegacySetupTable setupSheetStyle={setupSheetStyle} />
    </SetupContextProvider>
  );
}
