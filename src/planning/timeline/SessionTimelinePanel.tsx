import { debounce } from 'es-toolkit';
import { useMemo } from 'react';
import { dashboardTabSchema, useScopedRun } from '../../analysis/dashboard-tab.ts';
import { useGetSessionTimelineDataQuery } from '../../api/generated/operations/GetSessionTimelineData.ts';
import { RunSheetRemovedDocument } from '../../api/generated/operations/RunSheetRemoved.ts';
import { SessionDriverRunAddedDocument } from '../../api/generated/operations/SessionDriverRunAdded.ts';
import { SessionDriverRunUpdatedDocument } from '../../api/generated/operations/SessionDriverRunUpdated.ts';
import { queryClient } from '../../api/queryClient.ts';
import { useSubscription } from '../../api/subscriptions.ts';
import { notNullish } from '../../domain/guards.ts';
import { DataState } from '../../ui/DataState.tsx';
import { LoadingIndicator } from '../../ui/LoadingIndicator.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import type { PanelSettingsProps } from '../../workspace/panel-settings.ts';
import { useTabConfig } from '../../workspace/TabNodeContext.ts';
import { useMovedSession } from '../useMovedSession.ts';
import { SessionTimeline } from './SessionTimeline.tsx';

/** Milliseconds: while a session runs, changes come in bursts. */
const BURST = 200;

/** The driven runs of the car in the session that the dashboard shows. */
export function SessionTimelinePanel() {
  const { scope = 'primary' } = useTabConfig(dashboardTabSchema) ?? {};
  const selected = useScopedRun(scope);
  const [sessionID, contestantID] = [selected.sessionID ?? '', selected.contestantID ?? ''];
  const hasBoth = !!sessionID && !!contestantID;
  const { data, isError } = useGetSessionTimelineDataQuery({ contestantID, sessionID }, { enabled: hasBoth });

  const readAgain = useMemo(() => {
    const queryKey = ['GetSessionTimelineData', { contestantID, sessionID }];
    return debounce(() => void queryClient.invalidateQueries({ queryKey }), BURST);
  }, [contestantID, sessionID]);
  const one = { variables: { sessionID, contestantID }, pause: !hasBoth };
  useSubscription({ query: SessionDriverRunAddedDocument, ...one }, readAgain);
  useSubscription({ query: RunSheetRemovedDocument, ...one }, readAgain);
  const several = { variables: { sessionIDs: [sessionID], contestantID }, pause: !hasBoth };
  useSubscription({ query: SessionDriverRunUpdatedDocument, ...several }, readAgain);

  useMovedSession(data?.session && { ...data.session, _id: sessionID }, readAgain);

  if (isError && !data) return <DataState data={undefined} isError />;
  if (!hasBoth || !data)
    return (
      <div className="grid h-full place-items-center">
        <LoadingIndicator />
      </div>
    );
  const { session, runSheets } = data;
  const runs = (runSheets?.items ?? []).filter(notNullish).map((run, index) => ({
    ...run,
    NRun: run.NRun ?? index + 1,
    lapCount: run.lapCount ?? 0,
  }));
  return (
    <div className="h-full overflow-auto pt-1">
      <SessionTimeline
        session={{ ...session, name: session?.name || 'Session' }}
        primaryRuns={runs}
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
