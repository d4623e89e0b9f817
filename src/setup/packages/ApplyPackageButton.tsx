/*
 * Shows the button that opens the choice of packages for the current setup. The dialog is rendered
 * only while it is open, so its code isn't requested before the first click.
 */
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { lazily } from '../../ui/lazily.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

// It brings the grid, which the sheet itself doesn't need.
const ApplyPackageModal = lazily(() => import('./ApplyPackageModal.tsx'), 'ApplyPackageModal', null);

export function ApplyPackageButton() {
  const { isOpen, setOpen } = useOpening();
  // Without an id the dialog isn't rendered, as it needs a setup to apply the package to.
  const carSetupID = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const chassisSpecID = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpecID);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  return (
    <>
      <Button condensed disabled={!userCanEdit} onClick={() => setOpen(true)}>
        Apply Package
      </Button>
      {carSetupID && isOpen && (
        <ApplyPackageModal carSetupID={carSetupID} chassisSpecID={chassisSpecID} open setOpen={setOpen} />
      )}
    </>
  );
}
