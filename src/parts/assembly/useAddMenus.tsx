/*
 * Offers four ways to add to an assembly: a part or a sub-assembly, each either new or chosen from
 * existing ones. Each way is a dialog of its own from `useDialog`; its `open` goes into a menu
 * action and its `dialog` into the fragment that is returned beside the menus. The caller has to
 * draw both, because the menu entries open dialogs that are rendered only through that fragment.
 */
import type { ReactNode } from 'react';
import { Modal } from '../../ui/dialog/Modal.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { Plus } from '../../ui/icons.ts';
import { AvailablePartsPicker } from './AvailablePartsPicker.tsx';
import { AvailableSubAssembliesPicker } from './AvailableSubAssembliesPicker.tsx';
import type { Assembly } from './assembly.ts';
import { CreatePartInAssembly } from './CreatePartInAssembly.tsx';
import { CreateSubAssemblyModal } from './CreateSubAssemblyModal.tsx';
import { useAssemblyOfToday } from './useAssemblyOfToday.ts';

interface PickerModalProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  testid: string;
  label: string;
  children: ReactNode;
}

/**
 * The frame that both pickers share. It has no save step of its own: closing it just calls
 * `setOpen(false)`, and what is chosen is up to the children.
 */
const PickerModal = ({ open, setOpen, testid, label, children }: PickerModalProps) => (
  <Modal
    open={open}
    onClose={() => setOpen(false)}
    label={label}
    showCloseButton
    testid={testid}
    modalGrowHorizontal
    modalClassNames="w-280"
  >
    {children}
  </Modal>
);

/** The ways to build something into an assembly: `menus` for the head of its grid, and `dialogs` to draw beside that. */
export function useAddMenus(built: Assembly, obstacle?: string) {
  // All four dialogs work with this assembly and not with `built`, so that they offer what fits
  // the chassis specification of the setup where that differs from the stored one.
  const assembly = useAssemblyOfToday(built);
  const newPart = useDialog((dialog) => <CreatePartInAssembly {...dialog} assembly={assembly} />);
  const existingPart = useDialog((dialog) => (
    <PickerModal {...dialog} testid="add-existing-part" label="Add an existing part">
      <AvailablePartsPicker assembly={assembly} />
    </PickerModal>
  ));
  const newAssembly = useDialog((dialog) => (
    <CreateSubAssemblyModal {...dialog} parentID={assembly._id} chassisSpecID={assembly.chassisSpecID} />
  ));
  const existingAssembly = useDialog((dialog) => (
    <PickerModal {...dialog} testid="add-existing-sub-assembly" label="Add an existing sub-assembly">
      <AvailableSubAssembliesPicker assembly={assembly} />
    </PickerModal>
  ));
  // The same `obstacle` goes into both menus; undefined means that there is none.
  const menu = (title: string, create: () => void, choose: () => void) => ({
    title,
    icon: Plus,
    obstacle,
    actions: [
      { title: 'Create new', onClick: create },
      { title: 'From existing', onClick: choose },
    ],
  });
  return {
    menus: [
      menu('Add Part', newPart.open, existingPart.open),
      menu('Add Sub-assembly', newAssembly.open, existingAssembly.open),
    ],
    dialogs: (
      <>
        {newPart.dialog}
        {existingPart.dialog}
        {newAssembly.dialog}
        {existingAssembly.dialog}
      </>
    ),
  };
}
