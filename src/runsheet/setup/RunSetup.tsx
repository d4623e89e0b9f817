import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { AddSetupModal } from './AddSetupModal.tsx';
import { NoSetup } from './NoSetup.tsx';
import { RunSetupSheet } from './RunSetupSheet.tsx';
import { SetupActions } from './SetupActions.tsx';

/** The setup of the run with all that is done with it, or the ways to one. */
export function RunSetup() {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const setupID = useRunSheetContext(({ runSheet }) => runSheet?.setupID);
  const { isOpen: isModalOpen, setOpen: setIsModalOpen } = useOpening();
  return (
    <div className="space-y-2 px-2 pb-2">
      {setupID ? (
        <>
          <SetupActions setupID={setupID} setIsModalOpen={setIsModalOpen} />
          {/* Nothing typed into one setup may reach the next. */}
          <RunSetupSheet key={setupID} setupID={setupID} />
        </>
      ) : (
        <NoSetup setIsModalOpen={setIsModalOpen} />
      )}
      {isModalOpen && runSheetID && <AddSetupModal open setOpen={setIsModalOpen} runSheetID={runSheetID} />}
    </div>
  );
}
