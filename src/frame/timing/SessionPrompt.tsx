/*
 * Looks through the sessions around the present time for the next one to start, and shows a button
 * to the timing service controls once that start is near. Otherwise it draws nothing.
 */
import { useNavigate } from 'react-router';
import { useGetSessionsInDateTimeRangeForTimingServiceStatusQuery } from '../../api/generated/operations/GetSessionsInDateTimeRangeForTimingServiceStatus.ts';
import { Button } from '../../ui/Button.tsx';
import { Timer } from '../../ui/icons.ts';
import { timingServicePaths } from '../base/paths.ts';
import { sessionWindow } from '../home/sessionGroups.ts';
import { useNow } from '../useNow.ts';

/** Milliseconds before a session from which on timing should run. */
const notice = 600_000;

/** Reminds an administrator that a session is about to start without timing. */
export function SessionPrompt({ collapsed }: { collapsed: boolean }) {
  const navigate = useNavigate();
  const now = useNow();
  const { data } = useGetSessionsInDateTimeRangeForTimingServiceStatusQuery(sessionWindow(now));
  // A missing start becomes NaN, which fails the test for wait > 0 just as a session that has
  // begun does. A start in 5 minutes gives a wait of 300000, within the notice of 600000; one in
  // 11 minutes gives 660000 and no button.
  const [next] = (data?.sessions?.items ?? [])
    .map((session) => ({ name: session?.name, wait: Date.parse(session?.tSessionStart ?? '') - now }))
    .filter(({ wait }) => wait > 0)
    .sort((a, b) => a.wait - b.wait);
  if (!next || next.wait > notice) return null;
  return (
    <Button
      primary
      condensed
      icon={collapsed ? Timer : undefined}
      aria-label="Go To Service Controls"
      id="start-timing-service-button"
      toolTip={`The session '${next.name}' is about to start. Do you want to go the timing service controls?`}
      onClick={() => navigate(timingServicePaths.getIndexPath())}
    >
      {!collapsed && 'Go To Service Controls'}
    </Button>
  );
}
