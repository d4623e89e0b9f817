import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';
import { useClock } from '../../ui/domain/useClock.ts';

/** A chat has no track: for whoever reads the track's clock it goes by this machine's. */
export const ChatThreadTime = ({ updatedAt }: { updatedAt?: string | null }) => (
  <DisplayTime
    dateTime={updatedAt}
    useUserPreference
    trackTimeZone={useClock().laptopZone}
    classNames="text-xs text-muted whitespace-nowrap"
  />
);
