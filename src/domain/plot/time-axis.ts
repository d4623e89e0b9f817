import { type Instant, isKnownZone, millisecondsOf, zoneOffset } from '../zones.ts';
import type { PlotSession, PreparedRun } from './loaded-runs.ts';

/** What a clock shows, in milliseconds, as if it were UTC: plots know no zones, and draw a time as it is written. */
type WallClock = number;

export const wallClockText = (time: WallClock) => new Date(time).toISOString().slice(0, -1);

/**
 * Reads the instants of a session on the clock on which they are shown. Its offset is the same for the whole session, or
 * lines would run back over themselves when clocks go back: as it is now, or was at its end.
 */
export const displayClocks = (timeZoneSetting: string) => (session: PlotSession | null | undefined) => {
  const trackZone = session?.event?.track?.timeZone;
  const zones: Record<string, string> = { UTC: 'UTC', TRACK: trackZone && isKnownZone(trackZone) ? trackZone : 'UTC' };
  const zone = zones[timeZoneSetting];
  const [start, end] = [session?.tSessionStart, session?.tSessionEnd].map(millisecondsOf);
  const offset = zoneOffset(Math.min(Math.max(Date.now(), start), end), zone);
  return (instant: Instant): WallClock | undefined => {
    const time = millisecondsOf(instant);
    return Number.isNaN(time) ? undefined : time + (Number.isNaN(offset) ? zoneOffset(time, zone) : offset);
  };
};
export type DisplayClocks = ReturnType<typeof displayClocks>;

const pause = 15 * 60_000;

/** The sessions of the runs in their order, and how much earlier each stands when only 15 minutes part them. */
export function shiftedSessions(runs: readonly PreparedRun[]) {
  const sessions = new Map<string, PlotSession>();
  for (const { runSheet } of runs) {
    const id = runSheet.session?._id ?? runSheet.sessionID;
    if (runSheet.session && id && !sessions.has(id)) sessions.set(id, runSheet.session);
  }
  const ordered = [...sessions].map(([id, session]) => {
    const start = millisecondsOf(session.tSessionStart);
    const end = millisecondsOf(session.tSessionEnd);
    // A session without an end, or without any time, takes no room.
    return { id, session, start, end: Number.isNaN(end) ? start : end, offset: 0 };
  });
  ordered.sort((a, b) => (a.start || 0) - (b.start || 0));
  let previousEnd: number | undefined;
  for (const one of ordered) {
    if (Number.isNaN(one.start)) continue;
    if (previousEnd !== undefined) one.offset = one.start - previousEnd - pause;
    previousEnd = one.end - one.offset;
  }
  return ordered;
}
export type ShiftedSession = ReturnType<typeof shiftedSessions>[number];
