/*
 * Draws the header cells of a comparison table: its corner, its runs and its configured rows. They
 * all go through one shared cell, which sets the scope, the borders and a text colour to suit the
 * background. Where a menu opener is passed, a right click on the cell and the button inside it
 * both call it with the element at which the menu is to open; without one, the button isn't drawn
 * and the right click is left to the browser.
 */
import type { ReactNode } from 'react';
import { getContrastYIQ } from '../../domain/colours.ts';
import { PageLink } from '../../frame/PageLink.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { EllipsisVertical } from '../../ui/icons.ts';

/** Opens a menu at an element of a header. */
type OpenMenu = (anchor: HTMLElement) => void;

/**
 * A `top` header names the column below it, a `left` one the row beside it. Runs and fields take
 * either, so both have to look right in both places.
 */
type Position = 'top' | 'left';

/**
 * `left` sticks by itself. The corner counts as `top` and therefore has to bring its own sticky
 * classes.
 */
const positions = {
  top: 'border-r border-b text-center',
  left: 'sticky left-0 z-1 border-r border-b text-left',
};

type HeaderCellProps = {
  position: Position;
  className?: string;
  background?: string;
  openMenu?: OpenMenu;
  children?: ReactNode;
};

const HeaderCell = ({ position, background, openMenu, className, children }: HeaderCellProps) => (
  <th
    scope={position === 'top' ? 'col' : 'row'}
    onContextMenu={
      openMenu &&
      ((event) => {
        // Without this the browser's own context menu would open as well.
        event.preventDefault();
        // `currentTarget` is the header cell even if the click lands on its text or its button, so
        // the menu has the whole cell as its anchor.
        openMenu(event.currentTarget);
      })
    }
    style={background ? { background, color: getContrastYIQ(background, 'softer') } : undefined}
    className={cn('border-line bg-surface px-2 py-0.5 font-normal', positions[position], className)}
  >
    {children}
  </th>
);

/** Stays in its corner while the table scrolls either way. */
export const SetupOverviewTableCornerHeader = ({ openMenu }: { openMenu?: OpenMenu }) => (
  <HeaderCell position="top" openMenu={openMenu} className="sticky left-0 z-1 p-0">
    {openMenu && (
      <IconButton
        icon={EllipsisVertical}
        label="Global Settings"
        className="size-full min-h-6"
        onClick={({ currentTarget }) => openMenu(currentTarget)}
      />
    )}
  </HeaderCell>
);

/**
 * Without a `link` the label is plain text.
 */
type RunHeaderProps = { label: string; link?: string; position: Position; openMenu?: OpenMenu };

/** A run, which leads to its setup. */
export const SetupOverviewTableElementNameHeader = ({ label, link, position, openMenu }: RunHeaderProps) => (
  <HeaderCell
    position={position}
    openMenu={openMenu}
    className={cn(position === 'top' && 'max-w-60 min-w-50 @max-md:max-w-28 @max-md:min-w-0')}
  >
    <span className="flex items-center gap-1">
      <span className={cn('min-w-0 flex-1 font-medium text-strong', position === 'left' && 'whitespace-nowrap')}>
        {link ? <PageLink to={link}>{label}</PageLink> : label}
      </span>
      {openMenu && (
        <IconButton
          icon={EllipsisVertical}
          label={`Run Settings of ${label}`}
          toolTip="Run Settings"
          small
          onClick={({ currentTarget }) => openMenu(currentTarget)}
        />
      )}
    </span>
  </HeaderCell>
);

/**
 * There is no menu opener here: a field's header has no menu of its own.
 */
type FieldHeaderProps = { label: string; background?: string; position: Position };

/** A configured row. */
export const SetupOverviewTableFieldNameHeader = ({ label, background, position }: FieldHeaderProps) => (
  // In a narrow panel most of the room is for the figures.
  <HeaderCell
    position={position}
    background={background}
    className="whitespace-nowrap @max-md:max-w-[45cqw] @max-md:whitespace-normal"
  >
    {label}
  </HeaderCell>
);
