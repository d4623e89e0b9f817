const onTrack: ReadonlySet<string> = new Set([
  'FreePractice',
  'Qualifying',
  'Race',
  'Setup',
  'Simulation',
  'Test',
  'DiL',
]);

/** Whether a run can belong to the session; meetings and schedule entries have none. */
export const shouldShowOnProtocolDropdown = (session?: { sessionType?: string | null } | null) =>
  !session?.sessionType || onTrack.has(session.sessionType);
