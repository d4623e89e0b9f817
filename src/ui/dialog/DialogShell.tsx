// Every dialog stands on this one: DialogShell, and for what opens layers of its own inside a dialog, useDialogPanel.
import { useMemo, useState } from 'react';
import { DialogAround, forgetUnsavedChanges, losesUnsavedChangesOf, useUnsavedChanges } from '../unsaved.ts';
import { DialogBase, type DialogBaseProps } from './DialogBase.tsx';
import { LeaveConfirm } from './LeaveConfirm.tsx';

export { useDialogPanel } from './DialogBase.tsx';

type DialogShellProps = Omit<DialogBaseProps, 'question' | 'onEdit'> & {
  /** Holds changes that nobody has saved. The forms of the kit inside it tell by themselves. */
  isDirty?: boolean;
  /** It holds a form that tells nothing about its changes: whatever is typed there counts. */
  countsTyping?: boolean;
};

/** A dialog that asks before the Escape key, its × or a click beside it throws away what was typed. */
export function DialogShell(props: DialogShellProps) {
  const { open } = props;
  // A new one for each opening: the forms of a dialog that fades out count no more.
  const opening = useMemo(() => ({ isOpen: open }), [open]);
  return (
    <DialogAround value={opening}>
      <GuardedDialog {...props} opening={opening} />
    </DialogAround>
  );
}

function GuardedDialog({
  isDirty = false,
  countsTyping,
  onCloseRequest,
  closeButton,
  opening,
  ...dialog
}: DialogShellProps & { opening: { isOpen: boolean } }) {
  const [typedIn, setTypedIn] = useState<object>();
  // What the question is about; it ends with the opening that it was asked in.
  const [leaving, setLeaving] = useState<{ opening: object; close: () => void }>();
  useUnsavedChanges(isDirty || typedIn === opening);

  const guard = (close?: () => void) =>
    close && (() => (losesUnsavedChangesOf(opening) ? setLeaving({ opening, close }) : close()));
  return (
    <DialogBase
      {...dialog}
      onCloseRequest={guard(onCloseRequest)}
      closeButton={closeButton && { ...closeButton, onClick: guard(closeButton.onClick) }}
      onEdit={countsTyping ? () => setTypedIn(opening) : undefined}
      question={
        dialog.open &&
        leaving?.opening === opening && (
          <LeaveConfirm
            leave="Yes, close the dialog"
            layer={dialog.layer}
            onStay={() => setLeaving(undefined)}
            onLeave={() => {
              setLeaving(undefined);
              forgetUnsavedChanges(opening);
              leaving.close();
            }}
          />
        )
      }
    />
  );
}

/** Width classes of the dialogs that hold pages and forms. */
export const dialogWidth = (limit: string, { fullWidth, modalGrowHorizontal }: DialogWidth) => {
  if (fullWidth) return 'w-full lg:w-[calc(100vw-8rem)]';
  return modalGrowHorizontal ? 'max-w-[calc(100vw-2rem)]' : limit;
};

export type DialogWidth = {
  /** As wide as the window allows. */
  fullWidth?: boolean;
  /** As wide as its content, if the window has the room. */
  modalGrowHorizontal?: boolean;
};
