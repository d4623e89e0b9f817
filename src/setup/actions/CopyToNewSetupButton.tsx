import { useState } from 'react';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { SaveSetupAsNewModal } from './SaveSetupAsNewModal.tsx';

export function CopyToNewSetupButton() {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  const [isOpen, setOpen] = useState(false);
  if (!id || !userCanEdit || !hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER'])) return null;
  return (
    <>
      <Button
        condensed
        tabIndex={-1}
        toolTip="Click this button to copy the setup to a new setup in the database"
        onClick={() => setOpen(true)}
      >
        Copy To New Setup
      </Button>
      <SaveSetupAsNewModal open={isOpen} setOpen={setOpen} setupID={id} />
    </>
  );
}
