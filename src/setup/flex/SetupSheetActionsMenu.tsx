/*
 * Shows a menu behind an icon button, whose title is the button's label and tooltip and again the
 * disabled entry that heads the actions.
 */
import { Button } from '../../ui/Button.tsx';
import { Menu as MenuIcon } from '../../ui/icons.ts';
import { Menu, type MenuEntry } from '../../ui/Menu.tsx';

interface SetupSheetActionsMenuProps {
  /** What choosing an entry does. */
  title: string;
  actions: MenuEntry[];
}

export const SetupSheetActionsMenu = ({ title, actions }: SetupSheetActionsMenuProps) => (
  <Menu
    trigger={<Button condensed aria-label={title} toolTip={title} icon={MenuIcon} />}
    entries={[{ title, disabled: true }, ...actions]}
  />
);
