import { laptopZone } from '../../domain/zones.ts';
import { config_default } from '../../frame/base/settings.ts';

/**
 * The zone on whose clock the person reads times, so that a field beside them is read on the same one. Without the
 * track's zone it is this machine's.
 */
export function readingZone(trackTimeZone?: string | null): string {
  const preference = config_default.get('timezone.preference');
  return preference === 'UTC' ? 'UTC' : (preference === 'TRACK' && trackTimeZone) || laptopZone();
}
