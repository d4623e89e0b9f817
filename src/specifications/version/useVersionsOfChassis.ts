import { uniq } from 'es-toolkit';
import { useGetAllChassisSpecsBasicInfoQuery } from '../../api/generated/operations/GetAllChassisSpecsBasicInfo.ts';
import { present } from '../../domain/guards.ts';

/** The ids of all versions of a chassis. What was made for one fits the others. */
export function useVersionsOfChassis(id: string): string[] {
  const { data } = useGetAllChassisSpecsBasicInfoQuery();
  const own = present(data?.specifications?.items).find((one) => '_id' in one && one._id === id);
  return uniq([id, ...(own && 'iterationIDs' in own ? present(own.iterationIDs) : [])]);
}
