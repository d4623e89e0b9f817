import type { GetSetupSheetStyleListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { versionText } from '../../domain/version-text.ts';

export interface LayoutListRow {
  _id: string;
  /** The chassis specification and its version. */
  group: string;
  /** Only of a layout. */
  parentGroupID?: string;
  name?: string | null;
  type?: string | null;
}

/** The layouts, each iteration of a chassis specification with its own behind it. */
export function layoutRows({ setupSheetStyles }: GetSetupSheetStyleListQuery): LayoutListRow[] {
  const groups = new Map<string, LayoutListRow[]>();
  for (const { _id, name, type, chassisSpec, chassisSpecID } of (setupSheetStyles?.items ?? []).filter(notNullish)) {
    const parentGroupID = chassisSpecID ?? 'none';
    const group = `${chassisSpec?.name ?? ''} - ${versionText(chassisSpec)}`;
    const rows = groups.get(parentGroupID) ?? [{ _id: parentGroupID, group }];
    groups.set(parentGroupID, [...rows, { _id, name, type, group, parentGroupID }]);
  }
  return [...groups.values()].flat();
}
