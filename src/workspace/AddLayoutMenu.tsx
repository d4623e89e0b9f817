/*
 * Offers a menu with one entry, which adds a private layout to the server for the page that the
 * workspace stands in.
 */
import { IconButton } from '../ui/Button.tsx';
import { Menu as MenuIcon, Plus } from '../ui/icons.ts';
import { Menu } from '../ui/Menu.tsx';
import { newLayoutConfig } from './examples/exampleLayouts.ts';
import { useLatestFlexLayout } from './FlexLayoutContext.ts';
import { useAddLayout } from './saved-layouts.ts';

export function AddLayoutMenu() {
  const latest = useLatestFlexLayout();
  const add = useAddLayout();
  // The page is read at the click, so the menu doesn't redraw when the layout changes.
  const addNew = () =>
    add.start({ record: { ...newLayoutConfig, intendedFor: latest().intendedFor, isPublic: false } });
  return (
    <Menu
      trigger={<IconButton icon={MenuIcon} label="Configs on server" />}
      entries={[{ title: 'Add New', icon: Plus, onClick: addNew }]}
    />
  );
}
