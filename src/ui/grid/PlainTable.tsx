/*
 * Stateless building blocks for a table that a screen writes out as JSX. The outer component puts
 * a `table` into a `WideTable`, and the header, body, rows and cells are nested in it as children.
 * Rows and cells are `tr` and `td` by default but can be `div`s, which then get table classes, so
 * a row and its cells should be switched together. Clicks bubble from the action buttons through
 * the cell to the row, so the edit button stops its click before it navigates.
 */
import type { ComponentProps, MouseEventHandler, ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { IconButton } from '../Button.tsx';
import { CustomTooltipWrapper } from '../CustomTooltipWrapper.tsx';
import { cn } from '../cn.ts';
import { Pencil, Trash2 } from '../icons.ts';
import { firstKept, keptHead, WideTable } from './WideTable.tsx';

interface TableProps {
  children?: ReactNode;
  showOverflow?: boolean;
  /**
   * With it only the line below the table is asked for, without it a border on all sides.
   */
  hideShadow?: boolean;
  testId?: string;
}

/** A table that a screen builds by hand, row by row, out of the parts below. */
export const Table_default = ({ children, showOverflow = false, hideShadow, testId }: TableProps) => (
  <WideTable className={cn('border-b border-line', showOverflow && 'overflow-visible', !hideShadow && 'border')}>
    <table data-testid={testId} className="w-full divide-y divide-line">
      {children}
    </table>
  </WideTable>
);

interface PartProps {
  children?: ReactNode;
  className?: string;
}

export const TableHeader = ({ children, className }: PartProps) => (
  <thead className={cn('bg-surface', keptHead, className)}>
    <tr className="bg-inherit">{children}</tr>
  </thead>
);

interface HeaderItemProps extends PartProps {
  colSpan?: number;
  /** The direction, where the rows are in the order of this column. */
  sorted?: 'ascending' | 'descending';
}

export const TableHeaderItem = ({ children, className, colSpan, sorted }: HeaderItemProps) => (
  <th
    scope="col"
    aria-sort={sorted}
    colSpan={colSpan}
    className={cn(firstKept, 'px-2 py-1 text-left text-2xs font-medium tracking-wider text-muted uppercase', className)}
  >
    {children}
  </th>
);

/**
 * `className` is taken out of the props, so a caller's classes are added to the default ones; left
 * in `rest`, they would replace them.
 */
export const TableBody = ({ children, className, ...rest }: ComponentProps<'tbody'>) => (
  <tbody className={cn('divide-y divide-line-soft bg-page', className)} {...rest}>
    {children}
  </tbody>
);

interface TableRowProps extends PartProps {
  onClick?: MouseEventHandler;
  onMouseDown?: MouseEventHandler;
  onMouseUp?: MouseEventHandler;
  onMouseEnter?: MouseEventHandler;
  isInSelection?: boolean;
  testId?: string;
  as?: 'tr' | 'div';
}

/**
 * Children and the mouse handlers travel in `rest`, so a handler added to the props reaches the
 * element without further code.
 */
export const TableRow = ({
  as: Element = 'tr',
  isInSelection,
  testId = 'table-row',
  className,
  ...rest
}: TableRowProps) => (
  <Element
    data-testid={testId}
    // A row that can be clicked can also be reached and pressed by keyboard.
    tabIndex={rest.onClick && 0}
    onKeyDown={(event) => {
      // Enter pressed on a button inside the row bubbles up to here as well; the comparison of the
      // targets leaves it to that button. `click()` fires a real click event, so `onClick` gets
      // the same kind of event as from a mouse.
      if (rest.onClick && event.key === 'Enter' && event.target === event.currentTarget) event.currentTarget.click();
    }}
    className={cn(
      'bg-page hover:bg-hover',
      Element === 'div' && 'table-row',
      rest.onClick && 'cursor-pointer',
      isInSelection && 'bg-hover',
      className,
    )}
    {...rest}
  />
);

interface TableDataCellProps extends PartProps {
  colSpan?: number;
  onClick?: MouseEventHandler;
  toolTip?: string;
  testid?: string;
  inChassisSelection?: boolean;
  as?: 'td' | 'div';
}

/**
 * `colSpan` has an effect on a `td` only; a `div` cell drops it.
 */
export function TableDataCell({
  as = 'td',
  colSpan,
  children,
  className,
  onClick,
  toolTip,
  testid = 'table-data-cell',
  inChassisSelection,
}: TableDataCellProps) {
  // The props that both kinds of element share. The selection colours are an inline style, so they
  // win over background and text classes, whatever `className` holds.
  const cell = {
    onClick,
    'data-testid': testid,
    className: cn(firstKept, as === 'td' ? 'px-2 py-1' : 'table-cell px-4 py-2', className),
    style: inChassisSelection ? { backgroundColor: '#76B947', color: 'black' } : undefined,
  };
  const content = <CustomTooltipWrapper content={toolTip}>{children}</CustomTooltipWrapper>;
  return as === 'td' ? (
    <td colSpan={colSpan} {...cell}>
      {content}
    </td>
  ) : (
    <div {...cell}>{content}</div>
  );
}

interface EditProps {
  /** the path of the page that edits the item */
  route?: string;
  /**
   * Called without the click event, and only when there is no `route`.
   */
  onClick?: () => void;
  tooltip?: string;
  ariaLabel?: string;
}

export function TableItemActionEdit({ route, onClick, tooltip, ariaLabel = 'edit item' }: EditProps) {
  const navigate = useNavigate();
  return (
    <IconButton
      icon={Pencil}
      label={ariaLabel}
      toolTip={tooltip}
      testId="icon-edit"
      onClick={(event) => {
        if (!route) return onClick?.();
        // The row around it has a click of its own.
        event.stopPropagation();
        // Reached only with a route, so `onClick` is not called when both are given.
        navigate(route);
      }}
    />
  );
}

export const TableItemActionRemove = ({ onClick, tooltip }: { onClick?: () => void; tooltip?: string }) => (
  <IconButton
    icon={Trash2}
    label="delete item"
    toolTip={tooltip}
    testId="icon-trash"
    className="enabled:hover:text-error"
    onClick={() => onClick?.()}
  />
);
