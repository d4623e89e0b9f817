import { useMemo } from 'react';
import { useGetUserAndTeamIdQuery } from '../../api/generated/operations/GetUserAndTeamId.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';

/** Who is offered the parts of the own team alone would never find a new one again that belongs to nobody. */
export function useOwnTeamIDs(): string[] | null {
  const isAdmin = hasRequiredRoles(['ADMIN']);
  const teamID = useGetUserAndTeamIdQuery({}, { enabled: !isAdmin }).data?.whoami?.person?.teamID;
  return useMemo(() => (teamID ? [teamID] : null), [teamID]);
}
