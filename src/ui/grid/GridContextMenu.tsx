/*
 * Wraps the given area in a context menu and draws one entry for each action. Opening copies the
 * selection into state, and a click on an entry hands that copy to its action.
 */
import { ContextMenu } from '@base-ui/react/context-menu';
import { type ReactElement, useState } from 'react';
import { cn } from '../cn.ts';
import { popup, popupItem } from '../FloatingPopup.tsx';
import type { LucideIcon } from '../icons.ts';

export interface ContextMenuAction<Row> {
  /**
   * Also the entry's React key, so no two actions of one menu may share it.
   */
  text: string;
  icon?: LucideIcon;
  onClick: (selectedRows: Row[]) => void;
}

interface Props<Row> {
  actions: ContextMenuAction<Row>[];
  /**
   * Called at each opening, not while drawing, so it has to read the selection as it is at that
   * moment.
   */
  getSelectedRows: () => Row[];
  /** the area that answers the right click */
  children: ReactElement;
}

/** The right-click menu of a grid. Its entries work on the rows that were selected when it opened. */
export function GridContextMenu<Row>({ actions, getSelectedRows, children }: Props<Row>) {
  // Closing leaves the rows in place; the next opening replaces them.
  const [rows, setRows] = useState<Row[]>([]);
  return (
    <ContextMenu.Root onOpenChange={(open) => open && setRows(getSelectedRows())}>
      <ContextMenu.Trigger render={children} />
      <ContextMenu.Portal>
        <ContextMenu.Positioner className="z-60">
          <ContextMenu.Popup className={cn(popup, 'min-w-48')}>
            {actions.map(({ text, icon: Icon, onClick }) => (
              <ContextMenu.Item key={text} className={popupItem} onClick={() => onClick(rows)}>
                <span className="w-4 text-muted">{Icon && <Icon size={14} />}</span>
                {text}
              </ContextMenu.Item>
            ))}
          </ContextMenu.Popup>
        </ContextMenu.Positioner>
      </ContextMenu.Portal>
    </ContextMenu.Root>
  );
}
