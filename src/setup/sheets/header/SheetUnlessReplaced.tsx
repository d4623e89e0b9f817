import type { ReactNode } from 'react';
import { setupsheetsPaths } from '../../../frame/base/paths.ts';
import { usePageOpener } from '../../../frame/usePageOpener.ts';
import { useRunSheet } from '../../../runs/data/useRunSheet.ts';
import { levelClasses } from '../../../ui/WarningMessage.tsx';
import { useSetupContext } from '../../runtime/SetupContextProvider.tsx';

/** The sheet, unless its run has got another setup since the sheet was opened: what is typed here would be for nothing. */
export function SheetUnlessReplaced({ children }: { children: ReactNode }) {
  const openPage = usePageOpener();
  const id = useSetupContext(({ carSetup }) => carSetup?._id);
  const runSheetID = useSetupContext(({ carSetup }) => carSetup?.runSheetID);
  const hasChanged = useSetupContext((view) => !!view.setupHasChanged);
  const newID = useRunSheet(hasChanged ? runSheetID : null).runSheet?.setupID;
  // The setup itself may have moved to another run.
  if (!hasChanged || !newID || newID === id) return children;
  const open = openPage(setupsheetsPaths.getIdPath({ id: newID }));
  return (
    <div role="alert" className="flex h-full min-h-60">
      <button
        type="button"
        className={`flex-1 rounded-sm border p-8 text-lg hover:brightness-95 ${levelClasses.yellow}`}
        disabled={!open}
        onClick={open}
      >
        The Car Setup assigned to this run has been changed.{open && ' Click here to view the new setup'}
      </button>
    </div>
  );
}
