import { uniq } from 'es-toolkit';
import { useGetAllChassisSpecsBasicInfoQuery } from '../../api/generated/operations/GetAllChassisSpecsBasicInfo.ts';
import type { GetAllChassisSpecsBasicInfoQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { known } from './known.ts';

const named = ({ specifications }: GetAllChassisSpecsBasicInfoQuery) =>
  known(specifications?.items)
    .filter(({ name }) => name)
    .toSorted(sortByName);

/** Each version of every chassis, by name. */
export const useChassisSpecs = () => useGetAllChassisSpecsBasicInfoQuery(undefined, { select: named }).data;

/** The ids of all versions of a chassis. What was built for one fits the others. */
export function useVersionsOfChassis(id: string): string[] {
  const own = useChassisSpecs()?.find(({ _id }) => _id === id);
  return uniq([id, ...present(own?.iterationIDs)]);
}
