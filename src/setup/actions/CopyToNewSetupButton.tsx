/*
 * Offers to copy the setup from the context into a new one, and leaves the title and the copying
 * to the modal that it opens.
 */
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { SaveSetupAsNewModal } from './SaveSetupAsNewModal.tsx';

const TIP = 'Click this button to copy the setup to a new setup in the database';

export function CopyToNewSetupButton({ toolTip = TIP }: { toolTip?: string }) {
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id);
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  const { isOpen, setOpen } = useOpening();
  // This has to stay below the hooks, which React needs in the same order on each render. Past it,
  // `id` is known to be there for the modal.
  if (!id || !userCanEdit || !hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER'])) return null;
  return (
    <>
      <Button condensed isBesideField toolTip={toolTip} onClick={() => setOpen(true)}>
        Copy To New Setup
      </Button>
      <SaveSetupAsNewModal open={isOpen} setOpen={setOpen} setupID={id} />
    </>
  );
}
