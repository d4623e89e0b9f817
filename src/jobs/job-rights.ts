import { getRole, getTeamID } from '../frame/base/loginChecks.ts';

type TeamID = string | null | undefined;

/** May the signed-in person do something with the jobs of a run of this team? Outside a run there is none. */
export const mayUseJobs = (teamID: TeamID) => !teamID || !getTeamID() || getTeamID() === teamID;

/** And with their list as a whole? */
export const mayUseJobList = (teamID: TeamID) => getRole() === 'ADMIN' || mayUseJobs(teamID);
