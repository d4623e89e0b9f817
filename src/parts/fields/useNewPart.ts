import { useMemo } from 'react';
import { useGetPartStatusUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartStatusUserEnumsForPartEditPage.ts';
import { partStatuses } from './part-enums.ts';
import { emptyPart, type PartFormValues } from './part-record.ts';
import { useOwnTeamIDs } from './useOwnTeamIDs.ts';

/** What the forms of new parts start with. Team and status come a moment later than the form. */
export function useNewPart(): PartFormValues {
  const teamIDs = useOwnTeamIDs();
  const { data: userEnumPartStatusID = null } = useGetPartStatusUserEnumsForPartEditPageQuery(undefined, {
    select: (answer) => partStatuses(answer).find(({ active }) => active)?._id ?? null,
  });
  return useMemo(
    () => ({ ...emptyPart, teamIDs, partStatus: { userEnumPartStatusID } }),
    [teamIDs, userEnumPartStatusID],
  );
}
