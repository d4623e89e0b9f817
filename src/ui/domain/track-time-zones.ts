import { useGetEventInfoQuery } from '../../api/generated/operations/GetEventInfo.ts';
import { useGetTrackLayoutInfoQuery } from '../../api/generated/operations/GetTrackLayoutInfo.ts';
import { type Instant, millisecondsOf, zoneOffset } from '../../domain/zones.ts';

type ID = string | null | undefined;

/** How far a zone's clock is ahead of UTC today, in hours; not-a-number for a zone that is missing or unknown. */
const offsetHours = (zone: string | null | undefined) => (zone ? zoneOffset(Date.now(), zone) / 3_600_000 : Number.NaN);
const laptopOffsetHours = () => zoneOffset(Date.now()) / 3_600_000;

const forwardBackwardsTZ = (sign: number) => ({ '0': '+-', '1': '+', '-1': '-' })[String(sign)];

const useEventZone = (eventID: ID) =>
  useGetEventInfoQuery({ id: eventID ?? '' }, { enabled: !!eventID, select: (data) => data.event?.track?.timeZone })
    .data;

const useLayoutZone = (trackLayoutID: ID) =>
  useGetTrackLayoutInfoQuery(
    { id: trackLayoutID ?? '' },
    { enabled: !!trackLayoutID, select: (data) => data.trackLayout?.track?.timeZone },
  ).data;

/** The clock of the track where an event runs, beside this machine's. */
export function useCalculateTZEvent({ eventID }: { eventID: ID }) {
  const trackTZ = useEventZone(eventID) ?? undefined;
  return {
    trackTZ,
    selectedTrackTZOffsetHours: offsetHours(trackTZ),
    userTZOffsetHours: laptopOffsetHours(),
    forwardBackwardsTZ,
  };
}

interface TrackTimes {
  eventID?: ID;
  trackLayoutID?: ID;
  /** For which times the clocks are compared, since each is changed on days of its own; without any for now. */
  times?: readonly Instant[];
}

/** As above, for a track layout, or for an event where no layout says otherwise. */
export function useCalculateTZTrack({ eventID, trackLayoutID, times = [] }: TrackTimes) {
  const layoutZone = useLayoutZone(trackLayoutID);
  const eventZone = useEventZone(eventID);
  const trackTZ = layoutZone || eventZone;
  const userTZOffsetHours = laptopOffsetHours();
  if (!trackTZ) return { selectedTrackTZOffsetHours: 0, userTZOffsetHours, timezonesDiffer: false };
  const selectedTrackTZOffsetHours = offsetHours(trackTZ);
  const known = times.map(millisecondsOf).filter((time) => !Number.isNaN(time));
  // An unknown zone counts as another one.
  const timezonesDiffer = (known.length ? known : [Date.now()]).some(
    (time) => zoneOffset(time, trackTZ) !== zoneOffset(time),
  );
  return { selectedTrackTZOffsetHours, userTZOffsetHours, timezonesDiffer, trackTZ };
}
