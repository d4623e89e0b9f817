/*
 * Lays out the plan's summary: a title bar with the draft button, and below it the tables, which
 * can be folded away. The tables get no props but read their figures from the planner's contexts,
 * so the header has to be rendered inside those.
 */
import { useLocalStorage } from '../../../frame/base/storage.ts';
import { IconButton } from '../../../ui/Button.tsx';
import { ChevronDown, ChevronRight } from '../../../ui/icons.ts';
import { RunPlanDraftButton } from './RunPlanDraftButton.tsx';
import { RunPlanDriverInfoTable } from './RunPlanDriverInfoTable.tsx';
import { RunPlanLapInfoTable } from './RunPlanLapInfoTable.tsx';
import { RunPlanTyreInfo } from './RunPlanTyreInfo.tsx';
import { RunPlanSessionInfoTable, RunPlanTimingTable } from './SessionTables.tsx';

/** The plan in figures, against the session. */
export function RunPlanHeader() {
  // Stored under one key for all plans. Folding unmounts the tables, so their own state, such as
  // which drivers are unfolded, starts afresh afterwards. The draft button stands outside the
  // folded part and keeps its state.
  const [isShown, setShown] = useLocalStorage('runPlan.showHeader', true);
  return (
    <section aria-label="Run Plan" className="rounded-sm border border-line">
      <div className="flex h-8 items-center gap-1 bg-surface px-2">
        <h2 className="font-semibold text-strong">Run Plan</h2>
        <IconButton
          icon={isShown ? ChevronDown : ChevronRight}
          label={isShown ? 'Hide header' : 'Show header'}
          aria-expanded={isShown}
          onClick={() => setShown(!isShown)}
        />
        <span className="ml-auto">
          <RunPlanDraftButton />
        </span>
      </div>
      {isShown && (
        <div className="flex flex-wrap items-start gap-3 p-2">
          <div className="flex max-w-110 min-w-72 flex-1 flex-col gap-2">
            <RunPlanTimingTable />
            <RunPlanSessionInfoTable />
            <RunPlanDriverInfoTable />
          </div>
          <RunPlanLapInfoTable />
          <div className="min-w-[min(27.5rem,100%)] flex-1">
            <RunPlanTyreInfo />
          </div>
        </div>
      )}
    </section>
  );
}
