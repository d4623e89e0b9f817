import { present } from '../../domain/guards.ts';
import { resolveTimeZone } from '../../ui/domain/resolveTimeZone.ts';
import type { Clock } from '../../ui/domain/useClock.ts';

type Listed = { events: readonly ({ track: { timeZone: string | null } | null } | null)[] | null };

/** The zone on whose clock weather is shown: where there are several tracks, that of the first. */
export const weatherTimeZone = (documents: readonly Listed[], clock: Clock) =>
  resolveTimeZone(
    documents.flatMap(({ events }) => present(events).map(({ track }) => track?.timeZone)).find((zone) => !!zone),
    clock,
  );
