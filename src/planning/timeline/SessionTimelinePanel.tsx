/*
 * Shows the driven runs of one car in one session as a dashboard panel, and offers the setting for
 * whose selection it follows. The scope leads to a selected run, its session and contestant ids
 * lead to the query, and the result goes to the timeline as the primary row. Two more hooks get
 * the same ids and the query's key to follow changes.
 */
import { dashboardTabSchema, useScopedRun } from '../../analysis/dashboard-tab.ts';
import { useGetSessionTimelineDataQuery } from '../../api/generated/operations/GetSessionTimelineData.ts';
import { present } from '../../domain/guards.ts';
import { useFollowedRuns } from '../../runs/data/useFollowedRuns.ts';
import { useMovedSession } from '../../runs/data/useMovedSession.ts';
import { DataState } from '../../ui/DataState.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { drivenRuns } from './driven-runs.ts';
import { SessionTimeline } from './SessionTimeline.tsx';

/** The driven runs of the car in the session that the dashboard shows. */
export function SessionTimelinePanel() {
  const { scope = 'primary' } = useTabConfig(dashboardTabSchema) ?? {};
  const selected = useScopedRun(scope);
  // Empty strings stand for ids that aren't selected, and `hasBoth` keeps the query from being
  // sent with them.
  const [sessionID, contestantID] = [selected.sessionID ?? '', selected.contestantID ?? ''];
  const hasBoth = !!sessionID && !!contestantID;
  const { data, isError } = useGetSessionTimelineDataQuery({ contestantID, sessionID }, { enabled: hasBoth });

  // Names the query above by operation and variables, so the two have to be changed together.
  const queryKey = ['GetSessionTimelineData', { contestantID, sessionID }];
  const readAgain = useFollowedRuns(sessionID, contestantID, queryKey);
  // The session is passed with the selected id, or as undefined until data is there. This hook,
  // like those above, must stay ahead of the returns below.
  useMovedSession(data?.session && { ...data.session, _id: sessionID }, readAgain);

  // Comes before the check for loading, which would otherwise show a failed first read as still
  // under way. If a later read fails, the data already there stays in view.
  if (isError && !data) return <DataState data={undefined} isError />;
  if (!hasBoth || !data)
    return (
      <div className="grid h-full place-items-center">
        <LoadingIndicator />
      </div>
    );
  // If the answer has no session, the spread below adds no times and the timeline shows its
  // warning.
  const { session, runSheets } = data;
  return (
    <div className="h-full overflow-auto pt-1">
      <SessionTimeline
        session={{ ...session, name: session?.name || 'Session' }}
        primaryRuns={drivenRuns(present(runSheets?.items), session?.tSessionEnd)}
        trackTimeZone={session?.event?.track?.timeZone}
      />
    </div>
  );
}

/** Whose session the tab shows. */
export const SessionTimelineConfig = ({ config, setConfig }: PanelSettingsProps<{ scope?: string }>) => (
  <StyledSelectSmall
    label="Scope:"
    value={config.scope ?? ''}
    onChange={({ target }) => setConfig({ ...config, scope: target.value })}
  >
    <option value="" />
    <option value="primary">Primary</option>
    <option value="secondary">Secondary</option>
  </StyledSelectSmall>
);
