/*
 * Draws the planner's session timeline under a header that can fold it away, with switches for
 * planned and driven runs. The header holds the display state, while the part below reads plan,
 * runs and run sheets from the planner's context and turns both kinds into timeline runs. Planned
 * runs become the primary row and driven ones the secondary row.
 */
import { useState } from 'react';
import { useLocalStorage } from '../../frame/base/storage.ts';
import { IconButton } from '../../ui/Button.tsx';
import { ChevronDown, ChevronRight } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useRunPlannerContext } from '../planner/RunPlannerContext.tsx';
import { drivenRuns } from './driven-runs.ts';
import { SessionTimeline } from './SessionTimeline.tsx';

/** The planned runs above those that were driven. */
export function RunPlanSessionTimeline() {
  // Whether the timeline is open is remembered in local storage. The two switches below are plain
  // state and start switched on with each mount.
  const [isShown, setShown] = useLocalStorage('runPlan.showSessionTimeline', true);
  const [showsPlanned, setPlanned] = useState(true);
  const [showsActual, setActual] = useState(true);
  return (
    <section aria-label="Session Timeline" className="rounded-sm border border-line">
      <div className="flex min-h-8 flex-wrap items-center gap-x-3 bg-surface px-2">
        <h2 className="flex items-center gap-1 font-semibold text-strong">
          Session Timeline
          <IconButton
            icon={isShown ? ChevronDown : ChevronRight}
            label={isShown ? 'Hide header' : 'Show header'}
            aria-expanded={isShown}
            onClick={() => setShown(!isShown)}
          />
        </h2>
        {isShown && (
          <>
            <StyledCheckBox
              label="Show planned runs"
              checked={showsPlanned}
              onChange={() => setPlanned(!showsPlanned)}
            />
            <StyledCheckBox label="Show actual runs" checked={showsActual} onChange={() => setActual(!showsActual)} />
          </>
        )}
      </div>
      {isShown && <Timeline showPrimary={showsPlanned} showSecondary={showsActual} />}
    </section>
  );
}

/**
 * A component of its own, so that it is mounted, and its run data worked out, only while the
 * timeline is open. Its props carry the names that SessionTimeline expects, since they are spread
 * onto it.
 */
function Timeline(shown: { showPrimary: boolean; showSecondary: boolean }) {
  const session = useRunPlannerContext(({ runPlan }) => runPlan?.session);
  const runs = useRunPlannerContext(({ runs }) => runs);
  const runSheets = useRunPlannerContext(({ runSheets }) => runSheets);
  const trackTimeZone = useRunPlannerContext(({ trackTimeZone }) => trackTimeZone);
  // Without a plan or its session there is nothing to draw, and the header stands alone. The hooks
  // above have to run before this return.
  if (!session) return null;
  // A planned run without a number gets its place in the plan: the second one becomes run 2.
  // Without a lap sequence it counts 0 laps.
  return (
    <div className="pt-1">
      <SessionTimeline
        session={session}
        primaryRuns={runs.map(({ NRun, plannedRunStart, plannedRunEnd, lapSequence, description }, index) => ({
          NRun: NRun ?? index + 1,
          startTime: plannedRunStart,
          endTime: plannedRunEnd,
          lapCount: lapSequence?.length ?? 0,
          runDescription: description,
        }))}
        secondaryRuns={drivenRuns(runSheets, session.tSessionEnd)}
        {...shown}
        trackTimeZone={trackTimeZone}
      />
    </div>
  );
}
