/*
 * Turns the handlers in a cell's value into a row of icon buttons. `actionsOf` describes the
 * possible buttons in display order; `TableActions` keeps those with a handler or a reason and
 * draws them inside `ActionsCell`. A checkbox and an info toggle follow, each with its own
 * handler. A reason wins over a handler: the button is greyed and gets no click handler. No state
 * is held here, so the marks for selected, favourite and info change when the row brings new
 * values.
 */
import type { ReactNode } from 'react';
import { IconButton } from '../Button.tsx';
import { cn } from '../cn.ts';
import {
  Calculator,
  CalendarMinus,
  Clipboard,
  Code,
  Copy,
  Eye,
  EyeOff,
  type LucideIcon,
  Pencil,
  Play,
  Plus,
  Star,
  Trash2,
  Unlink,
  X,
} from '../icons.ts';

/**
 * Called without arguments: the click event is not passed on, so a handler has to know its row
 * from its own closure.
 */
type Handler = () => unknown;
/**
 * The actions for which `actionsOf` looks up a reason; a new one also needs its `reason:` entry
 * there.
 */
type Reason = 'edit' | 'delete' | 'addToSeason' | 'scrap';

/** The handlers of a row; an action shows only when its handler is here. */
export interface RowActions {
  onPlusButtonClick?: Handler;
  onExport?: Handler;
  onClipboardClick?: Handler;
  clipboardToolTip?: string;
  onCopyClick?: Handler;
  copyToolTip?: string;
  onEditClick?: Handler;
  editToolTip?: string;
  onDeleteClick?: Handler;
  /**
   * A tooltip without its handler shows nothing, since the filter in `TableActions` looks at
   * `onClick` and `reason`.
   */
  deleteToolTip?: string;
  onDissolveClick?: Handler;
  dissolveToolTip?: string;
  onFavouriteClick?: Handler;
  /**
   * Colours and fills the star; the label stays the same either way.
   */
  isFavourite?: boolean;
  onAddToSeasonClick?: Handler;
  addToSeasonToolTip?: string;
  onUnassignClick?: Handler;
  unassignToolTip?: string;
  onPlayButtonClick?: Handler;
  onRecalculateClick?: Handler;
  onScrapClick?: Handler;
  scrapToolTip?: string;
  onSelectClick?: Handler;
  /**
   * The checkbox is controlled, so a click shows no lasting tick until the row passes the new
   * value.
   */
  isSelected?: boolean;
  onShowInfoClick?: Handler;
  isInfoDisplayed?: boolean;
  /** Why an action can't be used: it shows greyed, with the reason as its tooltip. */
  disabledActions?: Partial<Record<Reason, string>>;
}

interface Action {
  icon: LucideIcon;
  /** its name for assistive technology */
  label: string;
  /**
   * Falls back to `label`; a reason takes the place of both.
   */
  toolTip?: string;
  testId: string;
  onClick?: Handler;
  /**
   * Brings the button into the row even when `onClick` is missing, and replaces `className` with
   * the greyed look.
   */
  reason?: string;
  className?: string;
}

/**
 * The `enabled:` variant keeps a disabled button from turning red under the pointer.
 */
const red = 'enabled:hover:text-error';

/**
 * The order of the array is the order on screen. Labels also serve as React keys, so those shown
 * in one row must differ. Where a tooltip feeds the label, it changes both: `scrapToolTip:
 * 'Retire'` gives the label and the tooltip "Retire", while `editToolTip: 'Rename'` leaves the
 * label "edit item".
 */
const actionsOf = (row: RowActions): Action[] => {
  // Without `disabledActions` the lookups below give undefined, which means no reason.
  const { disabledActions: reasons = {} } = row;
  return [
    { icon: Plus, label: 'add', testId: 'icon-playbutton', onClick: row.onPlusButtonClick },
    { icon: Code, label: 'Download as JSON', testId: 'export-json-button', onClick: row.onExport },
    {
      icon: Clipboard,
      label: 'copy item id to clipboard',
      toolTip: row.clipboardToolTip,
      testId: 'icon-clipboard',
      onClick: row.onClipboardClick,
    },
    { icon: Copy, label: 'copy item', toolTip: row.copyToolTip, testId: 'icon-copy', onClick: row.onCopyClick },
    {
      icon: Pencil,
      label: 'edit item',
      toolTip: row.editToolTip,
      testId: 'icon-edit',
      onClick: row.onEditClick,
      reason: reasons.edit,
    },
    {
      icon: Trash2,
      label: 'delete item',
      toolTip: row.deleteToolTip,
      testId: 'icon-trash',
      onClick: row.onDeleteClick,
      reason: reasons.delete,
      className: red,
    },
    {
      icon: Unlink,
      label: row.dissolveToolTip ?? 'Dissolve Tyre Set',
      testId: 'icon-dissolve',
      onClick: row.onDissolveClick,
    },
    {
      icon: Star,
      label: 'Mark as favourite',
      testId: 'favourite-button',
      onClick: row.onFavouriteClick,
      className: cn(row.isFavourite && 'text-accent [&>svg]:fill-current'),
    },
    {
      icon: Plus,
      label: row.addToSeasonToolTip ?? 'Add Tyre to Season Pool',
      testId: 'icon-add-to-season',
      onClick: row.onAddToSeasonClick,
      reason: reasons.addToSeason,
    },
    {
      icon: CalendarMinus,
      label: row.unassignToolTip ?? 'Unassign from Event',
      testId: 'icon-unassign',
      onClick: row.onUnassignClick,
    },
    { icon: Play, label: 'start', testId: 'icon-playbutton', onClick: row.onPlayButtonClick },
    { icon: Calculator, label: 'Recalculate', testId: 'recalculate-button', onClick: row.onRecalculateClick },
    {
      icon: X,
      label: row.scrapToolTip ?? 'Scrap Tyre',
      testId: 'icon-times',
      onClick: row.onScrapClick,
      reason: reasons.scrap,
      className: red,
    },
  ];
};

/**
 * Takes the first field that is neither null nor undefined: `{ title: 'Wet', reference: 'R1' }`
 * gives the test id "Wet-actions-cell". The default covers a cell without a row.
 */
const nameOf = (row: Record<string, unknown> = {}) => row.name ?? row.title ?? row.description ?? row.reference;

/** The row of icons in an actions column. */
export const ActionsCell = ({ row, children }: { row?: object; children: ReactNode }) => (
  <div className="flex h-full items-center" data-testid={`${nameOf(row as Record<string, unknown>)}-actions-cell`}>
    {children}
  </div>
);

/** Cell renderer of an actions column; its value holds the row's handlers. */
export function TableActions({ value, data }: { value?: RowActions | null; data?: object }) {
  // A row without handlers gets an empty cell, without even the wrapper and its test id.
  if (!value) return null;
  const { onSelectClick, onShowInfoClick, isSelected, isInfoDisplayed } = value;
  return (
    <ActionsCell row={data}>
      {actionsOf(value)
        .filter(({ onClick, reason }) => onClick || reason)
        .map(({ reason, toolTip, onClick, className, ...action }) => (
          <IconButton
            key={action.label}
            {...action}
            // A double click copies no second time, and doesn't reach the row that has moved up under the pointer.
            addsOne
            toolTip={reason ?? toolTip ?? action.label}
            aria-disabled={!!reason}
            className={cn(reason ? 'cursor-not-allowed opacity-40' : className)}
            onClick={reason ? undefined : () => onClick?.()}
          />
        ))}
      {onSelectClick && (
        <input
          type="checkbox"
          aria-label="Select this item"
          title="Select this item"
          className="mx-1.5 size-4 accent-accent-fill"
          checked={!!isSelected}
          onChange={() => onSelectClick()}
        />
      )}
      {onShowInfoClick && (
        <IconButton
          icon={isInfoDisplayed ? Eye : EyeOff}
          label="Show info"
          aria-pressed={!!isInfoDisplayed}
          testId="show-info-button"
          onClick={() => onShowInfoClick()}
        />
      )}
    </ActionsCell>
  );
}
