import { useState } from 'react';
import { Button } from '../../ui/Button.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { ApplyPackageModal } from './ApplyPackageModal.tsx';

export function ApplyPackageButton() {
  const [isOpen, setOpen] = useState(false);
  const carSetupID = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  return (
    <>
      <Button condensed disabled={!userCanEdit} onClick={() => setOpen(true)}>
        Apply Package
      </Button>
      {carSetupID && <ApplyPackageModal carSetupID={carSetupID} open={isOpen} setOpen={setOpen} />}
    </>
  );
}
