/*
 * Draws a table from arrays of header and body cells, with either one plain body or one body for
 * each draggable group. Both ways end in the same memoized row, which draws a cell's value or
 * calls it with the drag handle. The order of the groups belongs to the caller: nothing here
 * changes it when a drag ends.
 */
import { SortableContext, useSortable, verticalListSortingStrategy } from '@dnd-kit/sortable';
import { CSS } from '@dnd-kit/utilities';
import { memo, type ReactNode, useMemo } from 'react';
import { cn } from '../cn.ts';
import { firstKept, keptHead, WideTable } from './WideTable.tsx';

interface HeaderItem {
  label?: ReactNode;
  colSpan?: number;
  /** a class */
  columnWidth?: string;
  /** a class */
  align?: string;
}

/** What makes an element the handle by which a row group is dragged: spread it on a button. */
type DragHandle = Partial<Pick<ReturnType<typeof useSortable>, 'listeners' | 'attributes'>>;

/**
 * Cells are placed by their position in the row, so a column has no name that ties it to its
 * header.
 */
interface TableCell {
  /** A function makes its content and gets the drag handle in the first row of a group. */
  value?: ReactNode | ((handle: DragHandle) => ReactNode);
  colSpan?: number;
  /** classes */
  cellStyle?: string;
  /**
   * This and the text colour are CSS values, not classes. They go into the inline style and so win
   * over the colours that ordinary classes set.
   */
  backgroundColor?: string;
  textColor?: string;
}

type RowItem = TableCell[];

interface RowGroup {
  /**
   * Serves as React key and as the id for sorting, so it must be unique in the table and stay with
   * its group when the order changes.
   */
  id: string;
  rows: RowItem[];
}

interface GridStyledTableProps {
  /**
   * A string becomes a heading; any other node is drawn as it is.
   */
  tableTitle?: ReactNode;
  /** classes */
  tableStyle?: string;
  headerItems?: HeaderItem[];
  rowItems?: RowItem[];
  /**
   * Matched to the rows by position, with the index where one is missing: two rows with the keys
   * ['a'] get 'a' and 1. Give keys when rows can be inserted or moved, or React reuses a row's
   * elements for another row.
   */
  rowKeys?: (string | number)[];
  /** Stands in place of the rows while there are none: "No layouts yet" */
  emptyText?: string;
  /** The body when `draggable`; the drag-and-drop context around the table is its owner's. */
  rowGroups?: RowGroup[];
  /**
   * Chooses which body is drawn: when set, the plain rows, their keys and the empty text are
   * ignored.
   */
  draggable?: boolean;
  /**
   * Follows `isPanel` unless given, so a panel can still turn it off with false.
   */
  stickyHeader?: boolean;
  /** It fills its place, and scrolls in there under its head. */
  isPanel?: boolean;
  betterRowSeperation?: boolean;
  /**
   * Begins the test id of each row: "Team" gives "Team-row-0" for the first. In groups the index
   * starts again at 0, so these ids repeat from group to group.
   */
  rowTitle?: string;
  testID?: string;
}

/** A small fixed table that looks like the data grid. */
export function GridStyledTable({
  tableTitle,
  tableStyle,
  headerItems = [],
  rowItems = [],
  rowKeys = [],
  emptyText,
  rowGroups = [],
  draggable,
  isPanel,
  stickyHeader = isPanel,
  betterRowSeperation,
  rowTitle = '',
  testID,
}: GridStyledTableProps) {
  // Handed unchanged to the rows of either body.
  const look = { rowTitle, betterRowSeperation };
  return (
    <div className={cn(isPanel && 'h-full')}>
      {typeof tableTitle === 'string' ? (
        <h2 className="pb-2 text-md font-semibold text-strong">{tableTitle}</h2>
      ) : (
        tableTitle
      )}
      <WideTable
        className={cn(stickyHeader && 'overflow-visible', isPanel && 'h-full overflow-auto data-wide:max-h-none')}
      >
        <table
          data-testid={testID && `${testID}-table`}
          className={cn('w-full border-separate border-spacing-0 rounded-sm border border-line text-base', tableStyle)}
        >
          <thead className={cn(keptHead, stickyHeader && 'sticky top-0 z-10')}>
            <tr className="bg-surface">
              {headerItems.map(({ label, colSpan, columnWidth, align }, index) => (
                <th
                  key={index}
                  scope="col"
                  colSpan={colSpan}
                  className={cn(
                    firstKept,
                    'h-6 border-b border-line bg-surface px-2 text-left text-xs font-medium text-muted',
                    columnWidth,
                    align,
                  )}
                >
                  {label}
                </th>
              ))}
            </tr>
          </thead>
          {draggable ? (
            <SortableContext items={rowGroups} strategy={verticalListSortingStrategy}>
              {rowGroups.map((group) => (
                <DraggableGroup key={group.id} {...group} {...look} />
              ))}
            </SortableContext>
          ) : (
            <tbody className="[&>tr]:bg-page [&>tr:nth-child(even)]:bg-surface [&>tr:last-child>td]:border-b-0">
              {rowItems.map((cells, index) => (
                <Row key={rowKeys[index] ?? index} index={index} cells={cells} {...look} />
              ))}
              {emptyText && !rowItems.length && (
                <tr>
                  <td colSpan={headerItems.length} className="h-7 px-2 text-muted">
                    {emptyText}
                  </td>
                </tr>
              )}
            </tbody>
          )}
        </table>
      </WideTable>
    </div>
  );
}

interface RowLook {
  rowTitle: string;
  betterRowSeperation?: boolean;
}

/** A body of its own, so that all its rows move together. */
function DraggableGroup({ id, rows, ...look }: RowGroup & RowLook) {
  const { setNodeRef, transform, transition, isDragging, listeners, attributes } = useSortable({ id });
  // Keeps one object while both parts stay the same. A new one at each drawing would defeat the
  // memo of the group's first row, and a group is drawn again and again during a drag.
  const handle = useMemo(() => ({ listeners, attributes }), [listeners, attributes]);
  return (
    <tbody
      ref={setNodeRef}
      style={{ transform: CSS.Translate.toString(transform), transition }}
      className={cn('bg-page', isDragging && 'relative z-1 opacity-50')}
    >
      {rows.map((cells, index) => (
        <Row key={index} index={index} cells={cells} handle={index ? undefined : handle} {...look} />
      ))}
    </tbody>
  );
}

interface RowProps extends RowLook {
  index: number;
  cells: RowItem;
  /**
   * Set only for the row with index 0 of a draggable group.
   */
  handle?: DragHandle;
}

/**
 * Lets a cell's function spread its argument without a check, also in rows that can't be dragged
 * by.
 */
const noHandle = {};

/**
 * Skips drawing while its props are the same objects as before. A caller therefore has to pass a
 * new array of cells for a change to show; altering the old array in place may leave the row as it
 * was.
 */
const Row = memo(({ index, cells, handle = noHandle, rowTitle, betterRowSeperation }: RowProps) => (
  <tr data-testid={`${rowTitle}-row-${index}`}>
    {cells.map(({ value, colSpan, cellStyle, backgroundColor, textColor }, column) => (
      <td
        key={column}
        colSpan={colSpan}
        className={cn(
          firstKept,
          'h-7 border-b border-line-soft px-2 py-0.5 wrap-anywhere',
          betterRowSeperation && 'border-b-2 border-line',
          cellStyle,
        )}
        style={{ backgroundColor, color: textColor }}
      >
        {typeof value === 'function' ? value(handle) : value}
      </td>
    ))}
  </tr>
));
