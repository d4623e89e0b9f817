import type { EnumLengthUnit } from '../../api/generated/enumerations/EnumLengthUnit.ts';
import { useGetMileageUnitForPersonQuery } from '../../api/generated/operations/GetMileageUnitForPerson.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';

/** The signed-in person's unit for mileages, which are stored in metres; nothing while it is being loaded. */
export function useMileageUnit(): EnumLengthUnit | undefined {
  const personID = getUserID();
  const { data, isPending, failureCount } = useGetMileageUnitForPersonQuery(
    { personID: personID ?? '' },
    { enabled: !!personID },
  );
  if (personID && isPending && !failureCount) return undefined;
  return data?.person?.mileageUnit ?? 'KILOMETRES';
}
