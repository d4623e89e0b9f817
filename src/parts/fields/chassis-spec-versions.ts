import { groupBy } from 'es-toolkit';
import { versionText } from '../../domain/version-text.ts';
import type { SelectOption } from '../../ui/form/selectOptions.ts';

interface ChassisSpec {
  _id: string;
  name: string | null;
  rootSpecificationID: string | null;
  prevIterationID: string | null;
  version: string | null;
  released: boolean | null;
}

/** Newest first. What hangs on no first version follows in the order of the list: it can be chosen all the same. */
function newestFirst(family: readonly ChassisSpec[]): ChassisSpec[] {
  const ordered: ChassisSpec[] = [];
  let next = family.find(({ prevIterationID }) => !prevIterationID);
  while (next && !ordered.includes(next)) {
    ordered.unshift(next);
    const { _id } = next;
    next = family.find(({ prevIterationID }) => prevIterationID === _id);
  }
  return [...ordered, ...family.filter((one) => !ordered.includes(one))];
}

/** Each chassis specification with its versions below it. */
export function chassisSpecVersions(specs: readonly ChassisSpec[]): SelectOption[] {
  // The first version has the id of its root, and the values of a tree differ.
  const families = groupBy(specs, ({ rootSpecificationID, _id }) => `family ${rootSpecificationID ?? _id}`);
  return Object.entries(families).map(([value, family]) => ({
    label: family[0].name ?? '',
    value,
    children: newestFirst(family).map((spec) => ({ label: `Version ${versionText(spec)}`, value: spec._id })),
  }));
}

interface PartSpec {
  __typename: string;
  _id: string;
  name: string | null;
}

/** What a part can be made to, by its kind. */
export function partSpecsByKind(specs: readonly PartSpec[]): SelectOption[] {
  const offered = specs.filter(({ __typename }) => __typename !== 'AeroPackageSpec');
  return Object.entries(groupBy(offered, ({ __typename }) => __typename)).map(([kind, members]) => ({
    label: kind,
    value: kind,
    children: members.map(({ _id, name }) => ({ label: name ?? '', value: _id })),
  }));
}
