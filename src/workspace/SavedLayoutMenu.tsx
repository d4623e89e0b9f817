/*
 * Opens a menu for one saved layout and leads each entry to a dialog. Load, Delete and Publish
 * share one confirmation, told apart by the action in state, while Rename has a modal of its own.
 */
import { useState } from 'react';
import { IconButton } from '../ui/Button.tsx';
import { useOpening } from '../ui/dialog/useOpening.ts';
import { Menu as MenuIcon } from '../ui/icons.ts';
import { Menu } from '../ui/Menu.tsx';
import { RenameLayoutModal } from './RenameLayoutModal.tsx';
import { type LayoutAction, SavedLayoutConfirmModal } from './SavedLayoutConfirmModal.tsx';
import type { SavedLayout } from './saved-layouts.ts';

/** What can be done with one saved layout. */
export function SavedLayoutMenu({ layout }: { layout: SavedLayout }) {
  // The starting value is only a placeholder, since ask sets the action whenever it opens the
  // dialog.
  const [action, setAction] = useState<LayoutAction>('Load');
  const { isOpen: isAsking, setOpen: setAsking } = useOpening();
  const { isOpen: isRenaming, setOpen: setRenaming } = useOpening();
  // Returns the click handler: ask('Delete') does nothing until clicked, then sets both states in
  // one render.
  const ask = (action: LayoutAction) => () => {
    setAction(action);
    setAsking(true);
  };
  // The rename modal is mounted only while open, so its form begins with the current name each
  // time.
  return (
    <>
      <Menu
        trigger={<IconButton icon={MenuIcon} label={`Actions for ${layout.name ?? 'config'}`} />}
        entries={[
          { title: 'Load', onClick: ask('Load') },
          { title: 'Delete', onClick: ask('Delete') },
          { title: 'Rename', onClick: () => setRenaming(true) },
          { title: 'Publish', onClick: ask('Publish'), disabled: !!layout.isPublic },
        ]}
      />
      <SavedLayoutConfirmModal layout={layout} action={action} open={isAsking} setOpen={setAsking} />
      {isRenaming && <RenameLayoutModal layout={layout} open setOpen={setRenaming} />}
    </>
  );
}
