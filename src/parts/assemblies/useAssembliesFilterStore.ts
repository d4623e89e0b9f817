/*
 * Keeps the filter of the assemblies list in local storage and hands out its fields together with
 * the setters. Each setter derives a complete next state from the one of the current render and
 * stores it whole.
 */
import { useLocalStorage } from '../../frame/base/storage.ts';
import type { GridFilterModel } from '../../ui/grid/grid-filters.ts';
import {
  type AssembliesFilter,
  type DropdownFilters,
  emptyFilter,
  type OtherQueryVars,
  withDropdownFilter,
  withOtherQueryVar,
} from './assemblies-filter.ts';

/**
 * The stored shape wraps the filter in `state` beside a `version`, so a reader or writer of this
 * key must keep both levels.
 */
const nothing: { state: AssembliesFilter; version: number } = { state: { otherQueryVars: {} }, version: 0 };

/** What narrows the list of assemblies. It stays on this machine. */
export function useAssembliesFilterStore() {
  const [{ state }, store] = useLocalStorage('assemblies.filterStore', nothing);
  const set = (next: AssembliesFilter) => store({ state: next, version: 0 });
  return {
    ...state,
    setDropdownFilter: (field: keyof DropdownFilters, value: string | null) =>
      set(withDropdownFilter(state, field, value)),
    setGridFilters: (gridFilters: GridFilterModel) =>
      set({ ...state, combinedFilter: { ...state.combinedFilter, gridFilters } }),
    setOtherQueryVar: (name: keyof OtherQueryVars, value: boolean) => set(withOtherQueryVar(state, name, value)),
    resetFilters: () => set(emptyFilter),
  };
}
