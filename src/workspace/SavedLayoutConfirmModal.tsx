/*
 * Asks for confirmation and then loads, deletes or publishes one saved layout. Loading happens in
 * the browser, by replacing the layout in the workspace context, while the other two are writes to
 * the server. The action picks the title, the warning and the work to do.
 */
import { useRemoveFlexLayoutConfigMutation } from '../api/generated/operations/RemoveFlexLayoutConfig.ts';
import { useWrite } from '../api/useWrite.ts';
import { showFailure } from '../frame/base/notifications.tsx';
import { ModalConfirm } from '../ui/dialog/ModalConfirm.tsx';
import { buildPageModel } from './buildModel.ts';
import { type LayoutConfig, useLatestFlexLayout } from './FlexLayoutContext.ts';
import { rememberSavedLayout } from './layout-defaults.ts';
import { layoutQueries, type SavedLayout, useUpdateLayout } from './saved-layouts.ts';

/**
 * LayoutAction is derived from these keys and also indexes work below, so an action added here
 * needs an entry there too.
 */
const warnings = {
  Load: 'Unsaved changes to your current configuration will be lost.',
  Delete: 'If this configuration is published, other users might be surprised.',
  Publish: 'The config will be visible for other users and changes cannot be made.',
};
export type LayoutAction = keyof typeof warnings;

/** A layout that can't be drawn would take the place of one that can. */
function isDrawable(config: object): config is LayoutConfig {
  // A model that makes buildPageModel throw is refused just like one for which it returns nothing.
  try {
    return !!buildPageModel((config as LayoutConfig).model);
  } catch {
    return false;
  }
}

type Props = { layout: SavedLayout; action: LayoutAction; open: boolean; setOpen: (open: boolean) => void };

export function SavedLayoutConfirmModal({ layout, action, open, setOpen }: Props) {
  const latest = useLatestFlexLayout();
  const update = useUpdateLayout();
  const remove = useWrite({
    useMutation: useRemoveFlexLayoutConfigMutation,
    done: 'Configuration Removed',
    failed: 'Unable to remove configuration',
    refresh: layoutQueries,
  });
  const { _id: id } = layout;

  function load() {
    // A copy is loaded, so that arranging it doesn't write into the layout prop, which is an entry
    // of the fetched list.
    const loaded = structuredClone(layout);
    if (!isDrawable(loaded)) {
      showFailure('Unable to load configuration', 'The layout is empty or damaged.');
      return;
    }
    // Reached only after the check above, so a damaged layout leaves the current one and its
    // unsaved mark as they were.
    const { intendedFor, setLayoutConfig, setCurrentLayoutIsUnsaved, setLayoutIsLocked } = latest();
    setLayoutConfig(loaded);
    rememberSavedLayout(intendedFor, layout);
    setCurrentLayoutIsUnsaved(false);
    setLayoutIsLocked(true);
  }
  const work = {
    Load: load,
    Delete: () => remove.start({ id }),
    // Sends the one changed field; name and model stay out of the record.
    Publish: () => update.start({ id, record: { isPublic: true } }),
  };
  return (
    <ModalConfirm
      title={`Confirm ${action} config`}
      open={open}
      setOpen={setOpen}
      confirmButtonLabel={action}
      primaryButton={action !== 'Delete'}
      onConfirm={() => {
        // The dialog closes before the work starts and doesn't wait for its outcome.
        setOpen(false);
        work[action]();
      }}
    >
      <p>Are you sure you wish to {action.toLowerCase()} this configuration?</p>
      <p>{warnings[action]}</p>
    </ModalConfirm>
  );
}
