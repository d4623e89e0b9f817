import type { GetDatesOfTrackedCarsQuery } from '../../../api/generated/types.ts';
import { present } from '../../../domain/guards.ts';
import { type Instant, millisecondsOf } from '../../../domain/zones.ts';
import type { PartInstance } from '../../runtime/part-instances.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';

const justBefore = (instant: Instant) => new Date(millisecondsOf(instant) - 1).toISOString();

/**
 * Up to when a setup says what a part has run: to the date that was chosen for it, else to the start of the run. Nothing
 * where nobody has timed that.
 */
export const trackedUntil = (setup: FlexSetup | null | undefined, instance: PartInstance | undefined) => {
  const startTime = setup?.runSheet?.startTime;
  return instance?.trackingItemReferenceDate ?? (startTime ? justBefore(startTime) : undefined);
};

/** The same for a run that nobody has timed, by the part's history. That doesn't know a car which hasn't driven yet. */
export function drivenUntil(
  { partTracking }: GetDatesOfTrackedCarsQuery,
  chassisAssemblyID: string | null | undefined,
) {
  const own = present(partTracking?.[0]?.history).findLast((record) => record.chassisAssemblyID === chassisAssemblyID);
  return own?.dateResolved ? justBefore(own.dateResolved) : undefined;
}
