import { useLocalStorage } from '../frame/base/storage.ts';
import { combineFilters, type GridFilterModel } from '../ui/grid/grid-filters.ts';

/**
 * The column filters of a list that the server pages, and what else its screen keeps beside them. They stay over a
 * reload. `columns` goes to the grid. For choices that the server filters by like a column there is `useListFilter`.
 */
export function useColumnFilter<Kept extends object>(key: string, noChoice: Kept) {
  const [stored, setStored] = useLocalStorage<Kept & { agGridFilters?: GridFilterModel }>(key, noChoice);
  const { agGridFilters } = stored;
  return {
    kept: stored as Kept,
    keep: (choice: Partial<Kept>) => setStored({ ...stored, ...choice }),
    columns: {
      filter: combineFilters({ agGridFilters }),
      gridFilter: agGridFilters,
      onFilterChanged: (model: GridFilterModel) => setStored({ ...stored, agGridFilters: model }),
      onFilterReset: () => setStored({ ...stored, agGridFilters: {} }),
    },
  };
}
