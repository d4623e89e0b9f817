import { DisplayTime } from '../../../ui/domain/DisplayTime.tsx';
import { useRunPlannerContext } from '../RunPlannerContext.tsx';

/** An instant (ms) as a time of day, on the clock that the person has chosen. */
export function PlannerClock({ time }: { time: number | undefined }) {
  const trackTimeZone = useRunPlannerContext(({ trackTimeZone }) => trackTimeZone);
  return (
    <DisplayTime
      dateTime={time === undefined ? null : new Date(time)}
      timeFormat="TIME"
      showSeconds
      useUserPreference
      trackTimeZone={trackTimeZone}
    />
  );
}
