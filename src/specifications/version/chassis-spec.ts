import { fetcher } from '../../api/fetcher.ts';
import { GetChassisSpecByIdForChassisSpecEditPageDocument } from '../../api/generated/operations/GetChassisSpecByIdForChassisSpecEditPage.ts';
import type { AllChassisSpecVars } from '../../api/generated/types.ts';
import type { Refresh } from '../../api/useWrite.ts';

/** One version of a chassis specification, with all that it is built of. */
export type ChassisSpec = AllChassisSpecVars;

/** Null where the server has none, or where the id is of something else. */
export const chassisSpecIn = ({ specification }: { specification: object | null }): ChassisSpec | null =>
  specification && 'springSpecs' in specification ? (specification as ChassisSpec) : null;

/** What the server has now, for a merge. */
export const readChassisSpec = async (id: string) =>
  chassisSpecIn(await fetcher(GetChassisSpecByIdForChassisSpecEditPageDocument, { id })());

/** All that shows a version as it is: each write of the editor has them read again. */
export const chassisSpecQueries = [
  'GetChassisSpecByIdForChassisSpecEditPage',
  'GetChassisSpecById',
  'GetAllSpecificationsForChassis',
] as const satisfies Refresh;
