import { notNullish } from '../../../domain/guards.ts';
import { customSpecKeys, type KeyTreeSpec, partIdKeys, partKeys, trackingItemKeys } from '../../../domain/key-trees.ts';
import type { TreeEntry } from '../../../domain/reading-positions.ts';
import { type PowertrainSpec, powertrainKeys } from './powertrain-keys.ts';
import { axleKeys, cornerKeys, type StopOptions, type SuspensionSpec } from './suspension-keys.ts';

/** An entry without children is a field key; one with children, be it none, only groups them. */
export type FieldKeyNode = TreeEntry;

interface AvailableKeys {
  spec: KeyTreeSpec & SuspensionSpec & PowertrainSpec;
  options?: StopOptions & {
    /** Parts as such, without their details. */
    onlyPartID?: boolean;
  };
  trackingItems?: Parameters<typeof trackingItemKeys>[0]['trackingItems'];
}

function aeroKeys({ aeroPackageSpecs }: KeyTreeSpec): FieldKeyNode[] {
  const elements = (aeroPackageSpecs ?? []).flatMap((one) => one?.aeroElementSpecs ?? []).filter(notNullish);
  const names = [...new Set(elements.map(({ name }) => name ?? ''))];
  const children = names.map((name) => ({
    label: name,
    value: `aero.${name}`,
    children: ['positions', 'positionNames'].map((what) => ({
      label: `${name}.${what}`,
      value: `aero.${name}.${what}`,
    })),
  }));
  return [
    { label: 'package', value: 'aeroPackage.specification' },
    ...(children.length ? [{ label: 'elements', value: 'aero.elements', children }] : []),
  ];
}

const corners = { frontLeft: 'Front Left', frontRight: 'Front Right', rearLeft: 'Rear Left', rearRight: 'Rear Right' };

/** Every value that a setup of this chassis can hold, by the key under which a layout shows it. */
export function buildAvailableTreeViewKeys({ spec, options = {}, trackingItems }: AvailableKeys): FieldKeyNode[] {
  const branch = (label: string, children: FieldKeyNode[]) => ({ label, value: label, children });
  return [
    branch('aero', aeroKeys(spec)),
    branch('front', axleKeys(spec, 'front', options)),
    branch('rear', axleKeys(spec, 'rear', options)),
    ...Object.entries(corners).map(([corner, socket]) => branch(corner, cornerKeys(spec, socket, options))),
    branch('carInfo', [
      { label: 'setupComments', value: 'info.setupComments' },
      { label: 'tyreCompound', value: 'info.tyreCompound' },
    ]),
    ...powertrainKeys(spec),
    ...(spec.specificationGroups?.length || spec.customSpecs?.length ? [branch('spec', customSpecKeys({ spec }))] : []),
    ...(trackingItems ? [branch('tracking', trackingItemKeys({ spec, trackingItems }))] : []),
    branch('parts', options.onlyPartID ? partIdKeys({ spec }) : partKeys({ spec })),
  ];
}

/** The label of the first entry with this key, each before those below it; empty where there is none. */
export function findLabelByValue(key: string, tree: readonly FieldKeyNode[]): string {
  const find = (entries: readonly FieldKeyNode[]): string | undefined => {
    for (const { label, value, children } of entries) {
      const found = value === key ? label : find(children ?? []);
      if (found !== undefined) return found;
    }
  };
  return find(tree) ?? '';
}
