import type { FilterChangedEvent, FilterModel, GridApi } from 'ag-grid-community';
import { isEqual } from 'es-toolkit';
import { useEffect, useEffectEvent, useState } from 'react';
import { useLocalStorage } from '../../frame/base/storage.ts';

/** How a filter is kept, where its numbers are in a unit that people change. */
interface FilterForm {
  write: (model: FilterModel) => FilterModel;
  read: (stored: FilterModel) => FilterModel;
}

const same = (model: FilterModel) => model;
const asItIs: FilterForm = { write: same, read: same };

/** The filter of a grid stays on this machine. It is applied anew for another `form`. */
export function useStoredFilter(key: string, form = asItIs) {
  const [stored, store] = useLocalStorage<FilterModel>(key, {});
  const [grid, setGrid] = useState<GridApi>();

  const apply = useEffectEvent(() => {
    if (!grid || grid.isDestroyed()) return;
    const wanted = form.read(stored ?? {});
    if (!isEqual(wanted, grid.getFilterModel())) grid.setFilterModel(wanted);
    keep(grid);
  });
  // Columns that are gone have taken their filters along.
  const keep = (api: GridApi) => {
    const kept = form.write(api.getFilterModel());
    if (!isEqual(kept, stored ?? {})) store(kept);
  };
  useEffect(() => apply(), [grid, form]);
  return {
    start: setGrid,
    follow: ({ api, source }: FilterChangedEvent) => {
      if (source !== 'api') keep(api);
    },
  };
}
