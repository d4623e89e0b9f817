/*
 * Draws the buttons that move an entry of a list up or down or remove it, and leaves the change
 * itself to the callbacks of the list's owner.
 */
import type { ReactNode } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { ArrowDown, ArrowUp, Trash2 } from '../../ui/icons.ts';

type RowActionsProps = {
  /** "row" */
  what: string;
  /**
   * Counted from 0: the first entry cannot move up, and the one at count - 1 cannot move down.
   */
  index: number;
  count: number;
  /**
   * The target is always a direct neighbour, so from and to differ by one.
   */
  move: (from: number, to: number) => void;
  remove: (index: number) => void;
  /** Further buttons */
  children?: ReactNode;
};

/** Where an entry of a list stands, and whether it stays. */
export const RowActions = ({ what, index, count, move, remove, children }: RowActionsProps) => (
  <div className="flex">
    <IconButton
      icon={ArrowUp}
      label={`Move the ${what} up`}
      isBesideField
      disabled={index === 0}
      onClick={() => move(index, index - 1)}
    />
    <IconButton
      icon={ArrowDown}
      label={`Move the ${what} down`}
      isBesideField
      disabled={index === count - 1}
      onClick={() => move(index, index + 1)}
    />
    <IconButton icon={Trash2} label={`Remove the ${what}`} isBesideField onClick={() => remove(index)} />
    {children}
  </div>
);
