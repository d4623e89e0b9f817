import type { GetChassisSpecForPackageEditPageQuery } from '../../api/generated/types.ts';
import {
  buildAvailableTreeViewKeys,
  type FieldKeyNode,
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
