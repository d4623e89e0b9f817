import type { ReactNode } from 'react';
import { IconButton } from '../Button.tsx';
import type { LucideIcon } from '../icons.ts';
import { ActionsCell } from './TableActions.tsx';

export interface RowActionItem<Row> {
  /** also the item's identity in its cell */
  toolTip: string;
  /** shown before the button */
  label?: ReactNode;
  icon: LucideIcon;
  testID?: string;
  handlerFunction: (row: Row) => unknown;
}

/** The further actions of a row, as its screen lists them. */
export const ActionListCell = <Row extends object>({ row, actions }: { row?: Row; actions?: RowActionItem<Row>[] }) =>
  row &&
  actions && (
    <ActionsCell row={row}>
      {actions.map(({ toolTip, label, icon, testID, handlerFunction }) => (
        <span key={toolTip} className="inline-flex items-center gap-1">
          {label}
          <IconButton icon={icon} label={toolTip} testId={testID} onClick={() => handlerFunction(row)} />
        </span>
      ))}
    </ActionsCell>
  );
