import { fetcher } from '../../api/fetcher.ts';
import { GetCustomSpecificationByIdDocument } from '../../api/generated/operations/GetCustomSpecificationById.ts';
import type { CustomSpecificationItem } from '../../api/generated/types.ts';
import type { Refresh } from '../../api/useWrite.ts';
import { idInChassisSpec } from '../../domain/chassis-spec-search.ts';
import { chassisSpecQueries, readChassisSpec } from '../version/chassis-spec.ts';

/** Null where the server has none, or where the id is of something else. */
export const customSpecIn = ({ specification }: { specification: object | null }): CustomSpecificationItem | null =>
  specification && 'adjustableProperties' in specification ? (specification as CustomSpecificationItem) : null;

/** What the server has now, in the version of this chassis: somebody's first change of a released one makes a new one. */
export async function readCustomSpec(chassisSpecID: string, id: string) {
  const current = idInChassisSpec(id, await readChassisSpec(chassisSpecID));
  return customSpecIn(await fetcher(GetCustomSpecificationByIdDocument, { id: current })());
}

/** All that shows custom specifications and their groups. */
export const customSpecQueries = [
  'GetSpecificationGroupsAndCustomSpecificationsByChassisSpecId',
  'GetSpecificationGroupById',
  'GetCustomSpecificationById',
  ...chassisSpecQueries,
] as const satisfies Refresh;
