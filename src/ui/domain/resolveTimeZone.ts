import type { Clock } from './useClock.ts';

/** The zone in which the person reads times of a track. A track without a zone is on UTC. */
export function resolveTimeZone(trackTimeZone: string | null | undefined, { preference, laptopZone }: Clock): string {
  if (preference === 'UTC') return 'UTC';
  return preference === 'TRACK' ? trackTimeZone || 'UTC' : laptopZone;
}
