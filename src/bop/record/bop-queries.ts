/** All that shows limits of sessions. Every save and import has them read again. */
export const bopQueries = [
  'GetBopForSession',
  'GetBopForTrackerTable',
  'GetBopForBoostTable',
  'BopReportSessions',
  'GetSessionForEditPage',
] as const;
