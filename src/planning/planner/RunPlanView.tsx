import { RunPlanSessionTimeline } from '../timeline/RunPlanSessionTimeline.tsx';
import { RunPlanHeader } from './header/RunPlanHeader.tsx';
import { PlannedRunList } from './list/PlannedRunList.tsx';

/** A whole run plan. */
export const RunPlanView = () => (
  <div className="@container flex flex-col gap-2 p-2">
    <RunPlanHeader />
    <RunPlanSessionTimeline />
    <PlannedRunList />
  </div>
);
