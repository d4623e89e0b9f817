import { present } from '../../domain/guards.ts';
import { type SessionTimes, startOfSession } from '../../domain/session-times.ts';
import { sessionWindow } from './sessionGroups.ts';

interface Answer<Session> {
  sessions?: { items?: readonly (Session | null)[] | null } | null;
}
type UseSessions<Session> = (
  window: ReturnType<typeof sessionWindow>,
  options: { enabled: boolean },
) => { data?: Answer<Session>; isError: boolean };

/**
 * The sessions around today. From midnight on that is another question, to which this machine has kept no answer. Until the
 * server gives one, the answers of the last two days serve. `days` says how far the sessions are known: 1 is until tomorrow,
 * 0 until today, -1 until yesterday; `undefined`, where nothing is known.
 */
export function useSessionsAround<Session extends SessionTimes>(
  useQuery: UseSessions<Session>,
  now: number,
  enabled = true,
) {
  const { data: today, isError } = useQuery(sessionWindow(now), { enabled });
  // The server isn't asked for them.
  const { data: yesterday } = useQuery(sessionWindow(now, 1), { enabled: false });
  const { data: dayBefore } = useQuery(sessionWindow(now, 2), { enabled: false });

  const answers = [today, yesterday, dayBefore];
  const age = answers.findIndex((answer) => answer !== undefined);
  const first = Date.parse(sessionWindow(now).startDate);
  const sessions = present(answers[age]?.sessions?.items).filter((session) => startOfSession(session) >= first);
  return { sessions, days: age < 0 ? undefined : 1 - age, isError };
}
