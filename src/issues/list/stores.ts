/*
 * Keeps two selections through useLocalStorage, each as a state with a version number: the chosen
 * specifications and the filter of the issue list. The filter hook passes the kept record through
 * upToDate, then through issueFilter, and hands out both the readable filter and the one for the
 * server. Its setters write the whole record back with version 1. Resetting the filter also clears
 * the specifications, through the other hook.
 */
import { omit } from 'es-toolkit';
import { useMemo } from 'react';
import { useLocalStorage } from '../../frame/base/storage.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import type { GridFilterModel } from '../../ui/grid/grid-filters.ts';
import { type CombinedIssueFilter, type IssueFilterKey, issueFilter } from './issue-filter.ts';

interface Kept<State> {
  state: State;
  version: number;
}

interface Specs {
  chassisSpecIds: SelectedEntry[];
  customSpecIds: SelectedEntry[];
}
/**
 * Serves both as the initial value and as what clearAllSpecs stores.
 */
const noSpecs: Kept<{ selectedSpecIds: Specs }> = {
  state: { selectedSpecIds: { chassisSpecIds: [], customSpecIds: [] } },
  version: 0,
};

/** The specifications whose parts are offered to filter by. */
export function useIssueSpecSelectionStore() {
  const [{ state }, store] = useLocalStorage('issueManager.selectedSpecIds', noSpecs);
  const { selectedSpecIds } = state;
  // The list that isn't named in the change is carried over from the current selection.
  const set = (changed: Partial<Specs>) =>
    store({ state: { selectedSpecIds: { ...selectedSpecIds, ...changed } }, version: 0 });
  return {
    selectedSpecIds,
    setChassisSpecs: (chassisSpecIds: SelectedEntry[]) => set({ chassisSpecIds }),
    setCustomSpecs: (customSpecIds: SelectedEntry[]) => set({ customSpecIds }),
    clearAllSpecs: () => store(noSpecs),
    getCombinedSpecIds: () => [...selectedSpecIds.chassisSpecIds, ...selectedSpecIds.customSpecIds],
  };
}

type State = { combinedFilter?: CombinedIssueFilter };

/** Version 0 had statuses that were no records. */
export const upToDate = ({ state, version }: Kept<State>): CombinedIssueFilter | undefined =>
  version || !state?.combinedFilter?.dropdownFilters
    ? state?.combinedFilter
    : {
        ...state.combinedFilter,
        dropdownFilters: omit(state.combinedFilter.dropdownFilters, ['issueStatus' as IssueFilterKey]),
      };

/**
 * Version 1 makes upToDate hand the state on as it is.
 */
const nothing: Kept<State> = { state: {}, version: 1 };

/** What narrows the list of issues, the same in the page and in each panel. */
export function useIssueFilterStore() {
  const [kept, store] = useLocalStorage('issueManager.filterStore', nothing);
  const { clearAllSpecs } = useIssueSpecSelectionStore();
  const combinedFilter = useMemo(() => upToDate(kept), [kept]);
  const filter = useMemo(() => issueFilter(combinedFilter), [combinedFilter]);
  const setCombinedFilter = (next: CombinedIssueFilter) => store({ state: { combinedFilter: next }, version: 1 });
  // Builds on the filter that upToDate has already cleaned. Spreading the raw state instead would
  // store the old issueStatus choice under version 1, where upToDate no longer removes it.
  const set = (changed: CombinedIssueFilter) => setCombinedFilter({ ...combinedFilter, ...changed });
  return {
    combinedFilter,
    /** As the server takes it. */
    filter,
    setCombinedFilter,
    setGridFilters: (agGridFilters: GridFilterModel) => set({ agGridFilters }),
    // Replaces the choice of one key and keeps the others. An empty choice stays stored as an
    // empty list, which issueFilter skips.
    setDropdownFilter: (key: IssueFilterKey, chosen: SelectedEntry[]) =>
      set({ dropdownFilters: { ...combinedFilter?.dropdownFilters, [key]: chosen } }),
    setCreatedAfter: (createdAfter: string) => set({ createdAfter }),
    setCreatedBefore: (createdBefore: string) => set({ createdBefore }),
    // Replaces the filter instead of merging into it, so the dropdown choices and both dates go
    // too.
    resetFilters() {
      setCombinedFilter({ agGridFilters: {} });
      clearAllSpecs();
    },
  };
}
