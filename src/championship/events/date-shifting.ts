import { millisecondsOf } from '../../domain/zones.ts';
import type { EventFile, FullEventValues } from './full-event.ts';

/** How far an imported schedule lies behind the start of its event, in milliseconds; the sessions by their place. */
export interface EventOffsets {
  end: number;
  sessions: { start: number; end: number }[];
}

export function offsetsOf({ tEventStart, tEventEnd, sessions }: EventFile): EventOffsets {
  const after = (time: string) => millisecondsOf(time) - millisecondsOf(tEventStart);
  return {
    end: after(tEventEnd),
    sessions: sessions.map(({ tSessionStart, tSessionEnd }) => ({
      start: after(tSessionStart),
      end: after(tSessionEnd),
    })),
  };
}

type Times = Pick<FullEventValues, 'tEventEnd' | 'sessions'>;

/** The whole schedule, moved to a new start. Sessions that were not imported stay. */
export function shiftSchedule(sessions: FullEventValues['sessions'], start: string, offsets: EventOffsets): Times {
  const at = (offset: number) => new Date(millisecondsOf(start) + offset).toISOString();
  return {
    tEventEnd: at(offsets.end),
    sessions: sessions.map((session, index) => {
      const offset = offsets.sessions[index];
      return offset ? { ...session, tSessionStart: at(offset.start), tSessionEnd: at(offset.end) } : session;
    }),
  };
}

/**
 * A schedule that nobody has touched yet still lies at the old start as a whole: it follows to the new one. What else
 * was typed into its sessions stays.
 */
export function moveUntouched({ tEventEnd, sessions }: Times, from: string | null, to: string): Times | undefined {
  const isUntouched = (session?: Times['sessions'][number]) =>
    !session || (session.tSessionStart === from && session.tSessionEnd === from);
  if (tEventEnd !== from || !isUntouched(sessions[0])) return;
  return {
    tEventEnd: to,
    sessions: sessions.map((session) =>
      isUntouched(session) ? { ...session, tSessionStart: to, tSessionEnd: to } : session,
    ),
  };
}
