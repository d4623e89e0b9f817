import { laptopZone } from '../../domain/zones.ts';
import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';

/** A chat has no track: for whoever reads the track's clock it goes by this machine's. */
export const ChatThreadTime = ({ updatedAt }: { updatedAt?: string | null }) => (
  <DisplayTime
    dateTime={updatedAt}
    useUserPreference
    trackTimeZone={laptopZone()}
    classNames="text-xs text-muted whitespace-nowrap"
  />
);
