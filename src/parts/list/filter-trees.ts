import { groupBy } from 'es-toolkit';
import { present } from '../../domain/guards.ts';
import { nameWithVersion } from '../../domain/version-text.ts';
import type { SelectOption } from '../../ui/form/selectOptions.ts';

type IDs = readonly (string | null)[] | null;

interface Specification {
  __typename?: string;
  _id: string;
  name: string | null;
  rootSpecificationID?: string | null;
}

export interface ChassisSpec {
  _id: string;
  name: string | null;
  version: string | null;
  released: boolean | null;
}

type Option = SelectOption<string | null>;

const all: Option = { label: 'All', value: null };

/** The elements of a chassis by what they are called here, in this order. */
const kinds = {
  Elastic: 'ElasticSpec',
  Aero: 'AeroElementSpec',
  'Anti Roll Bar': 'AntiRollBarSpec',
  Custom: 'CustomSpec',
  Damper: 'DamperSpec',
  Differential: 'DifferentialSpec',
  Gear: 'GearSpec',
  Gearbox: 'GearBoxSpec',
};

/** The ids in its lists of elements. */
const idsIn = (holder: object | null | undefined) =>
  Object.entries(holder ?? {}).flatMap(([name, ids]) => (name.endsWith('SpecIDs') ? present(ids as IDs) : []));

/** What parts are made to, below each version of a chassis that has it. Parts of all versions of it are found. */
export function buildSpecificationFilterTree(specifications: readonly Specification[]): Option[] {
  const byKind = groupBy(specifications, ({ __typename = '' }) => __typename);
  const inPackages = new Map(byKind.AeroPackageSpec?.map((one) => [one._id, idsIn(one)]));
  const rootOf = ({ _id, rootSpecificationID }: Specification) => rootSpecificationID ?? _id;
  const chassisSpecs = (byKind.ChassisSpec ?? []) as (ChassisSpec & { powertrain?: object | null })[];
  const trees = chassisSpecs.map((chassis): Option => {
    const own = [...idsIn(chassis), ...idsIn(chassis.powertrain)];
    const ids = new Set(own.flatMap((id) => [id, ...(inPackages.get(id) ?? [])]));
    const groups = Object.entries(kinds).flatMap(([label, kind]): Option[] => {
      const members = (byKind[kind] ?? []).filter(({ _id }) => ids.has(_id));
      const children = members.map((one) => ({ label: one.name ?? '', value: rootOf(one) }));
      // The values of a tree's branches differ.
      return children.length ? [{ label, value: `${chassis._id} ${kind}`, children }] : [];
    });
    const label = nameWithVersion(chassis);
    return groups.length
      ? { label, value: `chassis ${chassis._id}`, children: groups }
      : { label, value: rootOf(chassis) };
  });
  return [all, ...trees];
}

/** The versions of each chassis. */
export const buildChassisSpecFilterTree = (specs: readonly ChassisSpec[]): Option[] => [
  all,
  ...Object.entries(groupBy(specs, ({ name }) => name ?? '')).map(([name, versions]) => ({
    label: name,
    value: name,
    children: versions.map((one) => ({ label: nameWithVersion({ ...one, name: '' }) || name, value: one._id })),
  })),
];
