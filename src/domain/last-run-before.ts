type ID = string | null | undefined;

/**
 * The last of a car's runs in the sessions before this one: a session's first run follows it, with what it has left.
 * `runsOf` gives the runs of a session in their order, `before` the session before another.
 */
export function lastRunBefore<Run>(
  sessionID: string,
  runsOf: (sessionID: string) => readonly Run[],
  before: (sessionID: string) => ID,
): Run | undefined {
  // Sessions are linked by hand, and a chain of them may lead back to where it began.
  const seen = new Set([sessionID]);
  for (let id = before(sessionID); id && !seen.has(id); id = before(id)) {
    seen.add(id);
    const last = runsOf(id).at(-1);
    if (last) return last;
  }
  return undefined;
}
