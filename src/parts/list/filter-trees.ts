import { groupBy } from 'es-toolkit';
import type { SelectOption } from '../../ui/form/selectOptions.ts';

interface Specification {
  __typename?: string;
  _id: string;
  name: string | null;
  chassisSpecID?: string | null;
  allowableParentSpecIDs?: readonly (string | null)[] | null;
  version?: string | null;
}

export interface ChassisSpec {
  _id: string;
  name: string | null;
  version: string | null;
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

const versionText = (version: string | null | undefined) => (version ? ` (${version})` : '');
const chassisOf = ({ allowableParentSpecIDs, chassisSpecID }: Specification) => [
  ...(allowableParentSpecIDs ?? []),
  chassisSpecID,
];

/** What parts are made to, below the chassis that has it. */
export function buildSpecificationFilterTree(specifications: readonly Specification[]): Option[] {
  const byKind = groupBy(specifications, ({ __typename = '' }) => __typename);
  const trees = (byKind.ChassisSpec ?? []).map(({ _id, name, version }): Option => {
    const groups = Object.entries(kinds).flatMap(([label, kind]): Option[] => {
      const members = (byKind[kind] ?? []).filter((one) => chassisOf(one).includes(_id));
      // A specification may stand under several chassis, and the values of a tree differ.
      const children = members.map((one) => ({ label: one.name ?? '', value: one._id }));
      return children.length ? [{ label, value: `${_id} ${kind}`, children }] : [];
    });
    return { label: `${name ?? ''}${versionText(version)}`, value: _id, ...(groups.length && { children: groups }) };
  });
  return [all, ...trees];
}

/** The versions of each chassis. */
export const buildChassisSpecFilterTree = (specs: readonly ChassisSpec[]): Option[] => [
  all,
  ...Object.entries(groupBy(specs, ({ name }) => name ?? '')).map(([name, versions]) => ({
    label: name,
    value: name,
    children: versions.map(({ _id, version }) => ({ label: versionText(version).trim() || name, value: _id })),
  })),
];
