import { DisplayTime } from '../../ui/domain/DisplayTime.tsx';

export const ChatThreadTime = ({ updatedAt }: { updatedAt?: string | null }) => (
  <DisplayTime dateTime={updatedAt} useUserPreference classNames="text-xs text-muted whitespace-nowrap" />
);
