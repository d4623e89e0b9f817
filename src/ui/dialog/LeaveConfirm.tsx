import { ModalConfirm } from './ModalConfirm.tsx';

type LeaveConfirmProps = { leave: string; onLeave: () => void; onStay: () => void; layer?: string };

/** The question before something is left that holds unsaved changes. `leave` is the button that does it. */
export const LeaveConfirm = ({ leave, onLeave, onStay, layer }: LeaveConfirmProps) => (
  <ModalConfirm open setOpen={onStay} onConfirm={onLeave} confirmButtonLabel={leave} layer={layer} whileTyping="open">
    You have unsaved changes. Are you sure?
  </ModalConfirm>
);
