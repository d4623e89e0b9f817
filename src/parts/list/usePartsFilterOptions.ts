/*
 * Gathers the choices for the parts filter from six sources and returns them under the names of
 * the filter's entries. Most lists are shaped in the `select` of their query; the chassis tree is
 * built in a memo, since its source is a hook that already returns a list. A list without data yet
 * is empty, so callers need no loading case.
 */
import { useMemo } from 'react';
import { useGetAllManufacturersQuery } from '../../api/generated/operations/GetAllManufacturers.ts';
import { useGetAllSpecificationsForPartsInventoryQuery } from '../../api/generated/operations/GetAllSpecificationsForPartsInventory.ts';
import { useGetLocationsForPartEditPageQuery } from '../../api/generated/operations/GetLocationsForPartEditPage.ts';
import { useGetPartTypeUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartTypeUserEnumsForPartEditPage.ts';
import { useGetTeamsForPartsPageQuery } from '../../api/generated/operations/GetTeamsForPartsPage.ts';
import { present } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { partTypeOptions } from '../fields/part-enums.ts';
import { namedOptions } from '../fields/part-selects.tsx';
import { useChassisSpecs } from '../fields/useChassisSpecs.ts';
import { buildChassisSpecFilterTree, buildSpecificationFilterTree } from './filter-trees.ts';

/**
 * Shared by all results without data, so that the same array comes back on each render; a new `[]`
 * each time would look like a change.
 */
const none: never[] = [];
/**
 * Drops nulls and items whose name is missing or empty, since they could not be labelled. The `in`
 * check is needed because not every type in the answer has a name.
 */
const named = <Item extends object>(items: readonly (Item | null)[] | null | undefined) =>
  present(items)
    .filter((item): item is Item & { _id: string; name: string } => 'name' in item && !!item.name)
    .toSorted(sortByName);

/** What the filter of the parts offers, by its entries. */
export function usePartsFilterOptions() {
  const manufacturers = useGetAllManufacturersQuery(undefined, {
    select: ({ manufacturers }) => namedOptions(named(manufacturers?.items)),
  });
  const specifications = useGetAllSpecificationsForPartsInventoryQuery(undefined, {
    select: ({ specifications }) => buildSpecificationFilterTree(named(specifications?.items)),
  });
  const chassisSpecs = useChassisSpecs();
  const chassisTree = useMemo(() => buildChassisSpecFilterTree(chassisSpecs ?? none), [chassisSpecs]);
  const partTypes = useGetPartTypeUserEnumsForPartEditPageQuery(undefined, { select: partTypeOptions });
  const locations = useGetLocationsForPartEditPageQuery(undefined, {
    select: ({ locations }) => namedOptions(locations?.items),
  });
  const teams = useGetTeamsForPartsPageQuery(undefined, { select: ({ teams }) => namedOptions(teams?.items) });
  return {
    manufacturerIDs: manufacturers.data ?? none,
    specificationID: specifications.data ?? none,
    chassisSpecID: chassisTree,
    partType: partTypes.data ?? none,
    locationIDs: locations.data ?? none,
    teamIDs: teams.data ?? none,
  };
}
