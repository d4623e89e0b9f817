import { useMemo } from 'react';
import { useGetPartStatusUserEnumsForPartEditPageQuery } from '../../api/generated/operations/GetPartStatusUserEnumsForPartEditPage.ts';
import { useGetUserAndTeamIdQuery } from '../../api/generated/operations/GetUserAndTeamId.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { partStatuses } from './part-enums.ts';
import { emptyPart, type PartFormValues } from './part-record.ts';

/** Who is offered the parts of the own team alone would never find a new one again that belongs to nobody. */
export function useOwnTeamIDs(): string[] | null {
  const isAdmin = hasRequiredRoles(['ADMIN']);
  const teamID = useGetUserAndTeamIdQuery({}, { enabled: !isAdmin }).data?.whoami?.person?.teamID;
  return useMemo(() => (teamID ? [teamID] : null), [teamID]);
}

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
