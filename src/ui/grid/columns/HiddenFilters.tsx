import type { GridApi } from 'ag-grid-community';
import { isEqual } from 'es-toolkit';
import { useEffect, useState } from 'react';
import { Button } from '../../Button.tsx';

interface HiddenFiltersProps {
  grid: GridApi | undefined;
  /** What people call the columns, by id. */
  names: Readonly<Record<string, string>>;
}

function hiddenFiltersOf(grid: GridApi): string[] {
  const shown = new Set(grid.getAllDisplayedColumns().map((column) => column.getColId()));
  return Object.keys(grid.getFilterModel()).filter((column) => !shown.has(column));
}

/** A filter holds though its column is hidden, and nothing else in the grid would tell why rows are missing. */
export function HiddenFilters({ grid, names }: HiddenFiltersProps) {
  const [hidden, setHidden] = useState<readonly string[]>([]);
  useEffect(() => {
    if (!grid || grid.isDestroyed()) return;
    const look = () => {
      // It tells some events late, also when it is gone meanwhile.
      if (grid.isDestroyed()) return;
      const now = hiddenFiltersOf(grid);
      setHidden((before) => (isEqual(before, now) ? before : now));
    };
    const events = ['filterChanged', 'displayedColumnsChanged'] as const;
    look();
    for (const event of events) grid.addEventListener(event, look);
    return () => {
      if (!grid.isDestroyed()) for (const event of events) grid.removeEventListener(event, look);
    };
  }, [grid]);

  async function clear() {
    await Promise.all(hidden.map((column) => grid?.setColumnFilterModel(column, null)));
    // As if the person had cleared them there, so that nobody brings them back.
    grid?.onFilterChanged('columnFilter');
  }

  if (!hidden.length) return null;
  return (
    <span role="status" className="flex items-center gap-2">
      <span className="text-warning">
        Filtered by a hidden column: {hidden.map((column) => names[column] ?? column).join(', ')}
      </span>
      <Button condensed onClick={clear}>
        Clear
      </Button>
    </span>
  );
}
