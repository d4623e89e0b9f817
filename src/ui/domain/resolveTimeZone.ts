import { laptopZone } from '../../domain/zones.ts';
import { config_default } from '../../frame/base/settings.ts';

/** The zone in which the person reads times of a track. A track without a zone is on UTC. */
export function resolveTimeZone(trackTimeZone?: string | null): string {
  const preference = config_default.get('timezone.preference');
  if (preference === 'UTC') return 'UTC';
  return preference === 'TRACK' ? trackTimeZone || 'UTC' : laptopZone();
}
