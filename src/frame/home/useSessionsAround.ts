import { skipToken, useQuery as useCached, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import type { QueryName } from '../../api/generated/types.ts';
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

/** What this machine has heard last. */
interface Heard<Session> {
  answer: Answer<Session>;
  /** As in the question */
  endDate: string;
}

const lastKey = (name: QueryName) => ['lastSessionsAround', name];

/**
 * The sessions around today. After midnight or a flight that is another question, to which this machine has kept no
 * answer. Until the server gives one, the last answer serves, whatever was asked. The sessions are known `until` then;
 * nothing is, where that is `undefined`.
 */
export function useSessionsAround<Session extends SessionTimes>(
  name: QueryName,
  useQuery: UseSessions<Session>,
  now: number,
  enabled = true,
) {
  const client = useQueryClient();
  const { startDate, endDate } = sessionWindow(now);
  const { data, isError } = useQuery({ startDate, endDate }, { enabled });
  const { data: last } = useCached<Heard<Session>>({ queryKey: lastKey(name), queryFn: skipToken });
  useEffect(() => {
    if (data) client.setQueryData<Heard<Session>>(lastKey(name), { answer: data, endDate });
  }, [client, name, data, endDate]);

  const heard = data ? { answer: data, endDate } : last;
  const [first, end] = [Date.parse(startDate), Date.parse(endDate)];
  const sessions = present(heard?.answer.sessions?.items).filter((session) => {
    const start = startOfSession(session);
    return start >= first && start <= end;
  });
  return { sessions, until: heard && Date.parse(heard.endDate), isError };
}
