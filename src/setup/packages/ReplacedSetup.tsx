/*
 * Shows a warning on a setup whose run sheet points to a different setup, and nothing on others.
 * Where the caller allows it, a delete button with its confirmation dialog stands beside it.
 */
import { IconButton } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { Icon } from '../../ui/Icon.tsx';
import { Trash2, TriangleAlert } from '../../ui/icons.ts';
import { CarSetupDeleteModal } from '../actions/CarSetupDeleteModal.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';

/** Marks a setup that its run has given up for another, so that nobody changes it by mistake. */
export function ReplacedSetup({ canDelete }: { canDelete?: boolean }) {
  // A setup without a run sheet doesn't count as replaced. With setup s1, a run sheet that names
  // s2 gives true, one that names s1 gives false.
  const isReplaced = useSetupFlexContext(
    ({ carSetup }) => !!carSetup?.runSheet && carSetup.runSheet.setupID !== carSetup._id,
  );
  if (!isReplaced) return null;
  return (
    <div className="flex shrink-0 items-center gap-1 text-sm font-normal text-error">
      <Icon icon={TriangleAlert} content="The runsheet which this setup is assigned to references a different setup." />
      Replaced setup
      {canDelete && <DeleteSetup />}
    </div>
  );
}

function DeleteSetup() {
  const { isOpen: isDeleting, setOpen: setDeleting } = useOpening();
  // The fallback is there for the type: this is rendered only once `ReplacedSetup` has found a
  // setup.
  const id = useSetupFlexContext(({ carSetup }) => carSetup?._id) ?? '';
  const title = useSetupFlexContext(({ carSetup }) => carSetup?.title) ?? '';
  const userCanEdit = useSetupFlexContext((view) => view.userCanEdit);
  return (
    <>
      <IconButton icon={Trash2} label="Delete Setup" disabled={!userCanEdit} onClick={() => setDeleting(true)} />
      <CarSetupDeleteModal open={isDeleting} setOpen={setDeleting} row={{ _id: id, name: title }} />
    </>
  );
}
