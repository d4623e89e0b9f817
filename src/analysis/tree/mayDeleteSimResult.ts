import { getRole, getUserID } from '../../frame/base/loginChecks.ts';

/** Administrators may, and whoever has asked for the simulation. */
export const mayDeleteSimResult = ({ requesterID }: { requesterID?: string | null }) =>
  getRole() === 'ADMIN' || getUserID() === requesterID;
