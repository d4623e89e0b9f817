import { useGetActiveTimingServiceConfigsQuery } from '../../api/generated/operations/GetActiveTimingServiceConfigs.ts';
import type { GetActiveTimingServiceConfigsQuery } from '../../api/generated/types.ts';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';

export const TIMED_NOW = 'Lap is associated with an active timing service and cannot be deleted';
const TIMED_BEFORE = 'Lap is associated with an inactive timing service - are you sure you want to delete it?';

const sessionsOf = ({ timingServiceStatus }: GetActiveTimingServiceConfigsQuery) =>
  timingServiceStatus?.activeConfigs?.map((config) => config?.sessionMatchID) ?? [];

/** Is the session of the run sheet being timed? The service numbers its laps itself, and would bring deleted ones back. */
export function useIsTimedNow(): boolean {
  const sessionID = useRunSheetContext(({ runSheet }) => runSheet?.sessionID);
  const { data } = useGetActiveTimingServiceConfigsQuery(undefined, { select: sessionsOf });
  return !!sessionID && !!data?.includes(sessionID);
}

interface TimedLap {
  laptimeServiceHash?: string | null;
}

/** What stands in the way of deleting a lap, or what to ask before. */
export function timingGuard({ laptimeServiceHash }: TimedLap, isTimedNow: boolean) {
  if (!laptimeServiceHash) return { isFree: true, message: 'Are you sure you want to delete this lap?' };
  return isTimedNow ? { isFree: false, message: TIMED_NOW } : { isFree: true, message: TIMED_BEFORE };
}
