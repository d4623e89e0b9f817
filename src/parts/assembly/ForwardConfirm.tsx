import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';

interface ForwardConfirmProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  onConfirm: () => unknown;
}

/** The question before a part goes into the later runs as well. */
export const ForwardConfirm = (props: ForwardConfirmProps) => (
  <ModalConfirm {...props} title="This assembly is used in a run sheet" confirmButtonLabel="Save" primaryButton>
    <p>
      Clicking "save" will result in this part instance being forward added to all assemblies used in future runs in
      this session.
    </p>
    <p className="mt-2">Proceed?</p>
  </ModalConfirm>
);
