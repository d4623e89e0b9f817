import { createContext, type ReactNode, use, useMemo, useState } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import type { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { useKeptChoice } from './useKeptChoice.ts';
import { allLapTypeFilters, type LapTypeFilter, useLapTypeFilterEntries } from './useLapTypeFilterEntries.ts';

type LapTypeFilters = {
  filters: readonly LapTypeFilter[];
  /** None means that plots show every lap. */
  activeLapFlags: readonly EnumLapType[];
  setFilters: (filters: readonly LapTypeFilter[]) => void;
  isLoading: boolean;
};

export const LapTypeFilterContext = createContext<LapTypeFilters>({
  filters: [],
  activeLapFlags: [],
  setFilters() {},
  isLoading: true,
});

export const useLapTypeFilterContext = () => use(LapTypeFilterContext);

const none: readonly LapTypeFilter[] = [];
const restore = (stored: unknown) => (Array.isArray(stored) ? (stored as LapTypeFilter[]) : undefined);

/** The offered lap types, ticked as they were left; one that is new comes in ticked. */
function withTicks(offered: readonly LapTypeFilter[], kept: readonly LapTypeFilter[]) {
  const ticks = new Map(kept.map(({ lapFlag, checked }) => [lapFlag, checked]));
  return offered.map((entry) => ({ ...entry, checked: ticks.get(entry.lapFlag) ?? true }));
}

type Props = { intendedFor: EnumFlexLayoutConfigIntendedFor; children: ReactNode };

export function LapTypeFilterContextProvider({ intendedFor, children }: Props) {
  const { entries, isLoading: isOfferLoading } = useLapTypeFilterEntries();
  const { value: kept, choose: setFilters, isRead } = useKeptChoice(intendedFor, 'lapTypeFilters', none, restore);
  // The list stays as it is while the page is open, whatever happens to the person's style.
  const [offered, setOffered] = useState<readonly LapTypeFilter[]>();
  if (!offered && !isOfferLoading) setOffered(entries.length > 0 ? entries : allLapTypeFilters);

  const filters = useMemo(() => (offered && isRead ? withTicks(offered, kept) : none), [offered, isRead, kept]);
  const state = useMemo(() => {
    const ticked = filters.filter((entry) => entry.checked).map((entry) => entry.lapFlag);
    // All are more than the person's style has names for.
    const activeLapFlags = ticked.length < filters.length ? ticked : [];
    return { filters, activeLapFlags, setFilters, isLoading: filters === none };
  }, [filters, setFilters]);
  return <LapTypeFilterContext value={state}>{children}</LapTypeFilterContext>;
}
