interface Job {
  closedAt?: string | null;
  acknowledgedAt?: string | null;
}

/** "3 Jobs | 1 Open | 2 Acknowledged | 2 Closed": what is acknowledged can be open or closed. */
export function jobSummary(jobs: readonly Job[], word = 'Job'): string {
  const closed = jobs.filter(({ closedAt }) => closedAt).length;
  const acknowledged = jobs.filter(({ acknowledgedAt }) => acknowledgedAt).length;
  const all = `${jobs.length} ${word}${jobs.length === 1 ? '' : 's'}`;
  return `${all} | ${jobs.length - closed} Open | ${acknowledged} Acknowledged | ${closed} Closed`;
}
