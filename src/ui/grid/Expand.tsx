import type { ICellRendererParams } from 'ag-grid-community';
import type { Dispatch, SetStateAction } from 'react';
import { ChevronDown, ChevronRight } from '../icons.ts';

interface GroupRow {
  _id: string;
  parentGroupID?: string | null;
  hasNoChildren?: boolean;
}

/** The owner of a grouped list keeps the ids of its open groups and gives them to the grid as part of its context. */
export interface ExpandContext {
  expandedIDs: readonly string[];
}

interface ExpandProps extends ICellRendererParams {
  addToExpandedList: (id: string) => void;
  removeFromExpandedList: (id: string) => void;
  onClickAction?: () => void;
}

/** The cell that opens and closes a group of rows. */
export function Expand({
  data,
  value: cellValue,
  colDef,
  context,
  addToExpandedList,
  removeFromExpandedList,
  onClickAction,
}: ExpandProps) {
  const id: string = data?._id;
  const value = (colDef?.field && data?.[colDef.field]) ?? cellValue;
  const expanded = !!(context as Partial<ExpandContext> | undefined)?.expandedIDs?.includes(id);

  if (!value) return null;
  const Chevron = expanded ? ChevronDown : ChevronRight;
  return (
    <button
      type="button"
      aria-expanded={expanded}
      className="inline-flex max-w-full items-center gap-1"
      onClick={() => {
        (expanded ? removeFromExpandedList : addToExpandedList)(id);
        onClickAction?.();
      }}
    >
      <span className="truncate">{value}</span>
      <Chevron size={14} className="shrink-0 text-muted" data-testid={`${value}-expand`} aria-hidden />
    </button>
  );
}

/** The renderer of the group column: group rows fold, their children are muted. */
export function baseExpandCellRenderer(setExpandedIDs: Dispatch<SetStateAction<string[]>>) {
  return (params: ICellRendererParams<GroupRow>) => {
    const { data, value } = params;
    if (!data || data.hasNoChildren) return value;
    if (data.parentGroupID) return <span className="text-muted">{value}</span>;
    return (
      <Expand
        {...params}
        addToExpandedList={(id) => setExpandedIDs((ids) => [...ids, id])}
        removeFromExpandedList={(id) => setExpandedIDs((ids) => ids.filter((other) => other !== id))}
      />
    );
  };
}
