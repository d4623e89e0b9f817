import type { GetChassisSpecForPackageEditPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { versionIn } from '../../domain/specification-versions.ts';
import { readableKey } from '../../setup/changes/listSetupChanges.ts';
import {
  buildAvailableTreeViewKeys,
  type FieldKeyNode,
  findLabelByValue,
} from '../../setup/layouts/field-keys/buildAvailableTreeViewKeys.ts';

type Specification = NonNullable<GetChassisSpecForPackageEditPageQuery['specification']>;
export type PackageChassisSpec = Extract<Specification, { customSpecs: unknown }>;

/** What a specification says of itself can't be set, only which one it is. */
function onlyChoice({ children, ...entry }: FieldKeyNode): FieldKeyNode {
  const specification = `${entry.value}.specification`;
  if (children?.some(({ value }) => value.startsWith(`${specification}.`))) return { ...entry, value: specification };
  return children ? { ...entry, children: children.map(onlyChoice) } : entry;
}

/** Every value of a setup that a package for this chassis can set. */
export const packageKeys = (spec: PackageChassisSpec): FieldKeyNode[] =>
  buildAvailableTreeViewKeys({ spec, options: { onlyPartID: true } }).map(onlyChoice);

/**
 * What the key of an item is called. A package that was made of two setups may hold parts of grouped specifications, of
 * which a setup chooses one, so that the tree doesn't offer them.
 */
export function labelOfKey(key: string, tree: readonly FieldKeyNode[], chassisSpec: PackageChassisSpec): string {
  const offered = findLabelByValue(key, tree);
  if (offered) return offered;
  const [, id, place] = /^part\.custom\.(\w+)\.?(\w*)$/.exec(key) ?? [];
  const spec = versionIn(chassisSpec.customSpecs, id);
  if (!spec) return readableKey(key, chassisSpec);
  const group = present(chassisSpec.specificationGroups).find(({ _id }) => _id === spec.specificationGroupID);
  return ['parts', 'Custom', group?.name, spec.name, place].filter(Boolean).join('/');
}
