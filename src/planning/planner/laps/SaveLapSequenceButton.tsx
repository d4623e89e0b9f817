/*
 * Opens a dialog that saves the given laps as a new template, passing its own props straight on.
 */
import { Button } from '../../../ui/Button.tsx';
import { useOpening } from '../../../ui/dialog/useOpening.ts';
import { Plus } from '../../../ui/icons.ts';
import { SaveLapSequenceModal, type SaveLapSequenceProps } from './SaveLapSequenceModal.tsx';

/** Keeps the sequence of the moment as a template for other runs. */
export function SaveLapSequenceButton(props: SaveLapSequenceProps) {
  // The modal is mounted only while open, so its form begins with an empty name each time.
  const { isOpen, setOpen } = useOpening();
  return (
    <>
      <Button
        condensed
        primary
        icon={Plus}
        toolTip="Save current lap sequence as a new template"
        onClick={() => setOpen(true)}
      >
        Save as New
      </Button>
      {isOpen && <SaveLapSequenceModal {...props} open={isOpen} setOpen={setOpen} row={undefined} />}
    </>
  );
}
