import type { FilterChangedEvent, FilterModel, GridApi } from 'ag-grid-community';
import { isEqual } from 'es-toolkit';
import { useEffect, useEffectEvent, useState } from 'react';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { filterIn, filterToStore } from './stored-filter.ts';

/** The filter of a tyre grid stays on this machine. It means the same pressures in either unit. */
export function useStoredFilter(key: string, unit: EnumPressureUnit) {
  const [stored, store] = useLocalStorage<FilterModel>(key, {});
  const [grid, setGrid] = useState<GridApi>();

  const apply = useEffectEvent(() => {
    if (!grid || grid.isDestroyed()) return;
    const wanted = filterIn(stored ?? {}, unit);
    if (!isEqual(wanted, grid.getFilterModel())) grid.setFilterModel(wanted);
    keep(grid);
  });
  // Columns that are gone have taken their filters along.
  const keep = (api: GridApi) => {
    const kept = filterToStore(api.getFilterModel(), unit);
    if (!isEqual(kept, stored ?? {})) store(kept);
  };
  useEffect(() => apply(), [grid, unit]);
  return {
    start: setGrid,
    follow: ({ api, source }: FilterChangedEvent) => {
      if (source !== 'api') keep(api);
    },
  };
}
