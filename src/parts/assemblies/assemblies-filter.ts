/*
 * Holds the filter state of the assemblies list as plain data, with functions that derive the next
 * state and the server's filter from it. Every change gives a new object and leaves the old one as
 * it was, so `emptyFilter` can be shared.
 */
import { mapValues } from 'es-toolkit';
import type { EnumAssemblyType } from '../../api/generated/enumerations/EnumAssemblyType.ts';
import { present } from '../../domain/guards.ts';
import { combineFilters, type GridFilterModel } from '../../ui/grid/grid-filters.ts';

export interface DropdownFilters {
  type?: EnumAssemblyType;
  chassisSpecID?: string;
}

/** What the server narrows by beside the filter. It is sent only while it is true. */
export interface OtherQueryVars {
  /**
   * The field of a row is spelled `allPartInstanceActive`, without the s; the two names are not
   * interchangeable.
   */
  allPartInstancesActive?: boolean;
  hideAssembliesUsedInRunSheets?: boolean;
}

export interface AssembliesFilter {
  combinedFilter?: { dropdownFilters?: DropdownFilters; gridFilters?: GridFilterModel };
  otherQueryVars: OtherQueryVars;
}

/** What is left out says nothing to the server. */
const withValue = <Fields extends object>(fields: Fields, name: keyof Fields, value: unknown): Fields => {
  // The old value is always taken out first, so null, false or an empty string removes the field.
  const { [name]: _, ...others } = fields;
  return (value ? { ...others, [name]: value } : others) as Fields;
};

export function withDropdownFilter(
  { combinedFilter = {}, ...rest }: AssembliesFilter,
  field: keyof DropdownFilters,
  value: string | null,
): AssembliesFilter {
  // Clearing the last dropdown drops the whole group: `{ type: 'CHASSIS' }` with null for `type`
  // leaves no keys, and spreading the 0 adds nothing. Column filters are kept.
  const { dropdownFilters: before = {}, ...others } = combinedFilter;
  const dropdownFilters = withValue(before, field, value);
  return { ...rest, combinedFilter: { ...others, ...(Object.keys(dropdownFilters).length && { dropdownFilters }) } };
}

export const withOtherQueryVar = (
  { otherQueryVars, ...rest }: AssembliesFilter,
  name: keyof OtherQueryVars,
  value: boolean,
): AssembliesFilter => ({ ...rest, otherQueryVars: withValue(otherQueryVars, name, value) });

export const emptyFilter: AssembliesFilter = { combinedFilter: { gridFilters: {} }, otherQueryVars: {} };

/** As the server takes it. */
export function getGraphQLFilter({ combinedFilter }: Pick<AssembliesFilter, 'combinedFilter'>) {
  const { dropdownFilters = {}, gridFilters } = combinedFilter ?? {};
  // Each single choice becomes a list, the form in which dropdown filters are combined.
  const chosen = mapValues(dropdownFilters, (value) => present([value]));
  const filter = combineFilters({ agGridFilters: gridFilters, dropdownFilters: chosen });
  // With no condition at all, an empty object is sent instead of an empty `AND`.
  return filter.AND?.length ? filter : {};
}
