/*
 * Draws a menu button that shows either the given entries or, without them, one entry for each
 * action on many jobs.
 */
import { IconButton } from '../ui/Button.tsx';
import { Menu as MenuIcon } from '../ui/icons.ts';
import { Menu, type MenuEntry } from '../ui/Menu.tsx';
import { type MultiJobAction, wordOfAction } from './job-list.ts';

/**
 * The order here is the order in the menu.
 */
const multiJobActions: readonly MultiJobAction[] = [
  'ACKNOWLEDGE',
  'UNACKNOWLEDGE',
  'CLOSE',
  'REOPEN',
  'CANCEL',
  'REINSTATE',
  'DELETE',
];

interface JobActionsMenuProps {
  label: string;
  /** Without them it offers what can be done to many jobs. */
  entries?: MenuEntry[];
  setAction?: (action: MultiJobAction) => void;
}

export const JobActionsMenu = ({ label, entries, setAction }: JobActionsMenuProps) => (
  <Menu
    trigger={<IconButton icon={MenuIcon} label={label} />}
    entries={
      entries ??
      multiJobActions.map((action) => ({
        title: `${wordOfAction(action)} Multiple Jobs`,
        // Only reports the chosen action; without `setAction` the click does nothing.
        onClick: () => setAction?.(action),
      }))
    }
  />
);
