import { createContext, type ReactNode, use, useMemo } from 'react';
import type { EnumFlexLayoutConfigIntendedFor } from '../../api/generated/enumerations/EnumFlexLayoutConfigIntendedFor.ts';
import { randomId } from '../../domain/randomId.ts';
import { type CustomFilter, newFilter } from './custom-filter.ts';
import { useKeptChoice } from './useKeptChoice.ts';

type CustomFilters = { filters: readonly CustomFilter[]; setFilters?: (filters: readonly CustomFilter[]) => void };

/** Some pages have no filters of their own, and nothing that could set them. */
const none: CustomFilters = { filters: [] };

/** The conditions that a lap must meet to show in any plot of the page. */
export const CustomFilterContext = createContext(none);

export const useCustomFilterContext = () => use(CustomFilterContext);

const restore = (stored: unknown) =>
  Array.isArray(stored) && stored.length > 0 ? (stored as CustomFilter[]) : undefined;
const first = (): readonly CustomFilter[] => [newFilter(randomId())];

type Props = { intendedFor: EnumFlexLayoutConfigIntendedFor; children: ReactNode };

export function CustomFilterContextProvider({ intendedFor, children }: Props) {
  const { value: filters, choose: setFilters } = useKeptChoice(intendedFor, 'customFilters', first, restore);
  const state = useMemo(() => ({ filters, setFilters }), [filters, setFilters]);
  return <CustomFilterContext value={state}>{children}</CustomFilterContext>;
}
