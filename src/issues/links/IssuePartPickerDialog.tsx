/*
 * A modal around the parts picker that hands one choice to its caller and then shuts itself. The
 * run sheet and the part chosen so far go on to the picker as they came.
 */
import { Dialog } from '@base-ui/react/dialog';
import { Modal } from '../../ui/dialog/Modal.tsx';
import { IssuePartsPicker } from '../parts/IssuePartsPicker.tsx';

interface IssuePartPickerDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  runSheetID?: string | null;
  partID?: string | null;
  /**
   * Undefined means that no part is chosen; IssuePartSection stores it as null.
   */
  onChoose: (partID: string | undefined) => void;
}

/** Closes with the choice. */
export const IssuePartPickerDialog = ({ open, setOpen, onChoose, ...picker }: IssuePartPickerDialogProps) => (
  <Modal
    open={open}
    onClose={() => setOpen(false)}
    showCloseButton
    testid="issue-part"
    modalClassNames="max-w-300 w-full"
  >
    <Dialog.Title className="pb-3 text-lg font-semibold text-strong">Select Part for issue</Dialog.Title>
    <IssuePartsPicker
      {...picker}
      height="50vh"
      onChoose={(id) => {
        onChoose(id);
        setOpen(false);
      }}
    />
  </Modal>
);
