/*
 * Says that the run has no setup, warns of distance that is not counted, and offers three ways to
 * a setup. Adding and importing open the same modal through the callback, while copying the
 * previous setup is done by its own button.
 */
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { CopyPreviousSetupButton } from './CopyPreviousSetupButton.tsx';
import { ImportSetupButton, type OpensAddSetup } from './ImportSetupButton.tsx';
import { UncountedDistance } from './UncountedDistance.tsx';

/** A run without a setup, and how whoever may edit it gives it one. */
export function NoSetup({ setIsModalOpen }: OpensAddSetup) {
  // Whoever may only read the run still gets both messages, but none of the buttons.
  const isEditable = useRunSheetContext((view) => view.isEditable);
  return (
    <div className="flex flex-wrap items-center gap-1">
      <WarningMessage level="neutral" condensed="px-2 py-0.5" isFixed text="No Setup Found." classNames="mx-0 mr-2" />
      <UncountedDistance />
      {isEditable && (
        <>
          <Button condensed onClick={() => setIsModalOpen(true)}>
            Add Setup
          </Button>
          <ImportSetupButton setIsModalOpen={setIsModalOpen} />
          <CopyPreviousSetupButton />
        </>
      )}
    </div>
  );
}
