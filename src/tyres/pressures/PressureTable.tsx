/*
 * Provides the shared table frame and cells of the plan and run tables, so that both have the same
 * spacing and scroll in the same wide wrapper. Callers pass heading cells as head and complete
 * rows as children; keeping the number of columns equal is up to them.
 */
import type { ReactNode } from 'react';
import { CustomTooltipWrapper } from '../../ui/CustomTooltipWrapper.tsx';
import { cn } from '../../ui/cn.ts';
import { WideTable } from '../../ui/grid/WideTable.tsx';

interface CellProps {
  toolTip?: string;
  colSpan?: number;
  className?: string;
  children?: ReactNode;
}

export const HeadCell = ({ toolTip, colSpan, className, children }: CellProps) => (
  <th
    scope="col"
    colSpan={colSpan}
    className={cn('px-1 py-0.5 text-left first:pl-2 text-2xs font-medium whitespace-nowrap text-muted', className)}
  >
    <CustomTooltipWrapper content={toolTip}>{children}</CustomTooltipWrapper>
  </th>
);

/**
 * The tooltip wrapper adds an element around the content, so it is put in only when there is a
 * text to show.
 */
export const ValueCell = ({ toolTip, colSpan, className, children }: CellProps) => (
  <td colSpan={colSpan} className={cn('px-1 py-1 align-middle first:pl-2', className)}>
    {toolTip ? (
      <CustomTooltipWrapper content={toolTip} className="inline-block">
        {children}
      </CustomTooltipWrapper>
    ) : (
      children
    )}
  </td>
);

/**
 * The head is a bare list of cells, as its row is added here, whereas children must bring their
 * own rows.
 */
export const PressureTable = ({ head, children }: { head?: ReactNode; children: ReactNode }) => (
  <WideTable className="mb-1 rounded-sm border border-line-soft bg-page">
    <table className="w-full">
      {head && (
        <thead className="border-b border-line-soft">
          <tr>{head}</tr>
        </thead>
      )}
      <tbody className="divide-y divide-line-soft">{children}</tbody>
    </table>
  </WideTable>
);
