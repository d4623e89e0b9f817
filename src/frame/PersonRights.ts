/** What the server lets the signed-in person do beyond the role. */
export type PersonRights = { isTimeTracker: boolean; isTimeTrackerAdmin: boolean; hideKPIs: boolean };

export const noRights: PersonRights = { isTimeTracker: false, isTimeTrackerAdmin: false, hideKPIs: true };
