import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { useGetRunSheetStyleQuery } from '../../api/generated/operations/GetRunSheetStyle.ts';
import { getUserID, hasRequiredRoles } from '../../frame/base/loginChecks.ts';

/** Milliseconds. Every card of a long page asks, and whoever changes the answer tells the cache. */
const staleTime = 60_000;

/** Mechanics and drivers get theirs from an administrator, and find none to choose on their profile. */
export const choosesRunSheetStyle = () => !hasRequiredRoles(['MECHANIC', 'DRIVER']);

/** The run sheet style that the signed-in person has chosen, or the one for comparing runs. */
export function usePersonRunSheetStyle(isRunCompare = false) {
  const id = getUserID() ?? '';
  const { data: answer, isLoading: isPersonLoading } = useGetPersonInfoQuery({ id }, { enabled: !!id, staleTime });
  const person = answer?.person;
  const styleID = (isRunCompare ? person?.defaultRunSheetCompareStyleID : person?.defaultRunSheetStyleID) ?? '';
  const { data, isLoading } = useGetRunSheetStyleQuery({ id: styleID }, { enabled: !!styleID, staleTime });
  return {
    data: data?.runSheetStyle,
    /** Also true while it isn't known. */
    hasRunSheetStyleAssigned: !person || !!person.defaultRunSheetStyleID,
    isLoading: isPersonLoading || isLoading,
  };
}
