import type { RowDialogProps } from '../../records/dialogs.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

/** In place of the release, where there is nothing new to release. */
export const IdenticalSpecModal = ({ open, setOpen }: RowDialogProps<unknown>) => (
  <ModalConfirm
    title="Identical Specification"
    open={open}
    setOpen={setOpen}
    primaryButton
    removeCancelButton
    confirmButtonLabel="Confirm"
    onConfirm={() => setOpen(false)}
  >
    <p>The chassis you are trying to release is identical to the previously released version</p>
    <p className="mt-4">Make changes in order to release this spec.</p>
  </ModalConfirm>
);
