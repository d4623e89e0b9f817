/*
 * Draws a button that asks its parent to open a modal, and copies nothing itself. It is disabled
 * while the run sheet cannot be edited or its setup is locked; a run without a setup counts as not
 * locked.
 */
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useSetupFlexContext } from '../../setup/runtime/SetupContext.tsx';
import { Button } from '../../ui/Button.tsx';

export interface OpensAddSetup {
  setIsModalOpen: (isOpen: boolean) => void;
}

/** Gives the run a copy of any other setup. */
export function ImportSetupButton({ setIsModalOpen }: OpensAddSetup) {
  const isEditable = useRunSheetContext((view) => view.isEditable);
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  return (
    <Button condensed disabled={!isEditable || isLocked} onClick={() => setIsModalOpen(true)}>
      Import Setup
    </Button>
  );
}
