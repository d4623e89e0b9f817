import type { Clock } from './useClock.ts';

/**
 * The zone on whose clock the person reads times, so that a field beside them is read on the same one. Without the
 * track's zone it is this machine's.
 */
export const readingZone = (trackTimeZone: string | null | undefined, { preference, laptopZone }: Clock): string =>
  preference === 'UTC' ? 'UTC' : (preference === 'TRACK' && trackTimeZone) || laptopZone;
