import { useLocalStorage } from '../frame/base/storage.ts';
import {
  combineFilters,
  type DropdownFilters,
  type GridFilterModel,
  type ServerFilter,
} from '../ui/grid/grid-filters.ts';

interface ListFilter<Choices> {
  gridFilters?: GridFilterModel;
  dropdownFilters?: Choices;
}

/**
 * What narrows a list that the server pages: the filters of its columns, and the choices above it, by server field. Both
 * stay over a reload, as does the filter made of them. `columns` goes to the grid.
 */
export function useListFilter<Choices extends DropdownFilters>(
  keys: { state: string; query: string },
  noChoices: Choices,
) {
  const [state, setState] = useLocalStorage<ListFilter<Choices>>(keys.state, {});
  const [filter, setFilter] = useLocalStorage<ServerFilter>(keys.query, {});
  const { gridFilters, dropdownFilters: choices = noChoices } = state;

  const change = (next: ListFilter<Choices>) => {
    setState(next);
    setFilter(combineFilters({ agGridFilters: next.gridFilters, dropdownFilters: next.dropdownFilters }));
  };
  return {
    choices,
    choose: (choice: Partial<Choices>) => change({ gridFilters, dropdownFilters: { ...choices, ...choice } }),
    columns: {
      filter,
      gridFilter: gridFilters,
      onFilterChanged: (model: GridFilterModel) => change({ ...state, gridFilters: model }),
      onFilterReset: () => {
        setState({ gridFilters: {} });
        setFilter({});
      },
    },
  };
}
