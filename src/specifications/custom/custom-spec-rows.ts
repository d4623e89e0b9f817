import type { SpecificationForSpecGroups } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { compareNaturally } from '../../domain/sorting.ts';

interface Specs {
  drawingNumber?: string | null;
  manufacturerReference?: string | null;
  name?: string | null;
  reference?: string | null;
  subsystem?: string | null;
}

/** A group of custom specifications, or one of them. */
export interface CustomSpecRow extends Specs {
  _id: string;
  isGroup?: boolean;
  /** Empty for a specification that is in none. */
  groupName: string;
  parentGroupID: string | null;
  /** Those of a group. */
  specs?: CustomSpecRow[];
}

/** Null where the server has none, or where the id is of something else. */
export const specGroupsIn = ({ specification }: { specification: object | null }): SpecificationForSpecGroups | null =>
  specification && 'customSpecs' in specification ? (specification as SpecificationForSpecGroups) : null;

/** Each group with its specifications behind it, then those that are in none, or in one that is gone. */
export function customSpecRows(chassisSpec: SpecificationForSpecGroups | null | undefined): CustomSpecRow[] {
  const groups = (chassisSpec?.specificationGroups ?? []).filter(notNullish);
  const groupRows = groups.flatMap((group): CustomSpecRow[] => {
    const groupName = group.name ?? '';
    const specs = (group.specifications ?? [])
      .filter(notNullish)
      .map((spec) => ({ ...spec, groupName, parentGroupID: group._id }));
    return [{ _id: group._id, isGroup: true, groupName, parentGroupID: null, specs }, ...specs];
  });
  const grouped = new Set(groupRows.map(({ _id }) => _id));
  const ungrouped = (chassisSpec?.customSpecs ?? [])
    .filter(notNullish)
    .filter(({ _id }) => !grouped.has(_id))
    .map(({ specificationGroupID: _gone, ...spec }) => ({
      ...spec,
      name: spec.name ?? spec._id,
      groupName: '',
      parentGroupID: null,
    }));
  return [...groupRows, ...ungrouped];
}

export type SortedField = keyof Specs | 'groupName';

/** A group stands where the first of its specifications would, or the last if the order is turned round. */
function placeOf({ specs, ...row }: CustomSpecRow, field: SortedField, isDescending: boolean) {
  if (!specs?.length) return row[field];
  const values = specs.map((spec) => spec[field]).sort(compareNaturally);
  return values.at(isDescending ? -1 : 0);
}

export const compareRows =
  (field: SortedField) =>
  (_a: unknown, _b: unknown, one: { data?: CustomSpecRow }, other: { data?: CustomSpecRow }, isDescending: boolean) =>
    one.data && other.data
      ? compareNaturally(placeOf(one.data, field, isDescending), placeOf(other.data, field, isDescending))
      : 0;
