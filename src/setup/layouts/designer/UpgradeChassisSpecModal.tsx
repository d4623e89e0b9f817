/*
 * Lets the user pick a chassis specification in a dialog and hands its ID to `onUpgrade`. The
 * choice is kept here until it is confirmed; closing the dialog drops it.
 */
import { useState } from 'react';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { useClock } from '../../../ui/domain/useClock.ts';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { type ChassisSpecInfo, chassisSpecText } from './chassis-spec-options.ts';

interface UpgradeChassisSpecModalProps {
  chassisSpecs: readonly ChassisSpecInfo[];
  chassisSpecID: string;
  onUpgrade: (chassisSpecID: string) => void;
  onClose: () => void;
}

/** Moves a layout to another iteration of its chassis specification. */
export function UpgradeChassisSpecModal({ chassisSpecs, onUpgrade, onClose, ...now }: UpgradeChassisSpecModalProps) {
  // The result is not used. The call makes the dialog render again when the clock changes, which
  // builds the texts of the options anew.
  useClock();
  // Begins with the present specification, which is all that `now` holds. The empty option sets an
  // empty string, and that disables the confirm button.
  const [chassisSpecID, setChassisSpecID] = useState(now.chassisSpecID);
  return (
    <ModalConfirm
      open
      title="Upgrade chassis spec"
      setOpen={onClose}
      primaryButton
      confirmButtonLabel="Upgrade"
      disableSaveButton={!chassisSpecID}
      modalClassName="w-160"
      onConfirm={() => {
        // Closes first, because `onUpgrade` may open a question about unsaved changes, which would
        // otherwise meet this dialog still open.
        onClose();
        onUpgrade(chassisSpecID);
      }}
    >
      <p className="mb-4">Please use a spec which is an iteration of the current spec!</p>
      <StyledSelectSmall
        size="form"
        required
        aria-label="Chassis specification"
        value={chassisSpecID}
        onChange={({ target }) => setChassisSpecID(target.value)}
      >
        <option value="" />
        {chassisSpecs.map((spec) => (
          <option key={spec._id} value={spec._id}>
            {chassisSpecText(spec)}
          </option>
        ))}
      </StyledSelectSmall>
    </ModalConfirm>
  );
}
