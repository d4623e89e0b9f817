import { memo, useMemo } from 'react';
import { saveValue } from '../../api/edits/edits.ts';
import { valueAt } from '../../api/edits/record-path.ts';
import type { RunSheetVarsForTyrePressureCalculation } from '../../api/generated/types.ts';
import { Coins } from '../../ui/icons.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useVisibleOnce } from '../../ui/useVisibleOnce.ts';
import { PlanTable } from './PlanTable.tsx';
import { useLatestPressureSheet, usePressureSheet } from './PressureSheet.tsx';
import { planPath, planValuePath } from './plan-paths.ts';
import { RunTable } from './RunTable.tsx';
import type { TyreSetupPlan } from './tyre-pressures.ts';

export type PressureRun = RunSheetVarsForTyrePressureCalculation;

/** px above and below the visible area, in which the fields are drawn already: the keyboard must find the next one. */
const NEAR = 600;
/** About how high a plan is, px: the better this is met, the less the page jumps. */
const HEIGHT = 200;

interface TyreSetPressuresProps {
  sessionID: string;
  tyreSetID: string;
  runs: readonly PressureRun[];
}

type Plan = TyreSetupPlan & { tyreSet?: { name: string | null } | null };

/** The plan of a tyre set for a session, and what its runs say. Who doesn't need it folds it, for everybody. */
export const TyreSetPressures = memo(function TyreSetPressures({ sessionID, tyreSetID, runs }: TyreSetPressuresProps) {
  const path = useMemo(() => planPath(sessionID, tyreSetID), [sessionID, tyreSetID]);
  const plan: Plan | undefined = usePressureSheet(({ sheet }) => valueAt(sheet, path));
  const latest = useLatestPressureSheet();
  const [isNear, ref] = useVisibleOnce(NEAR, NEAR);
  if (!plan) return null;
  const isShown = plan.selected ?? false;
  const toggle = () => {
    const id = latest().sheet?._id;
    if (id) saveValue('UpdateTyrePressureSheetMutation', id, planValuePath(path, 'selected'), !isShown).catch(() => {});
  };
  return (
    <section
      aria-label={plan.tyreSet?.name ?? undefined}
      className="break-inside-avoid border-t border-line-soft px-2 py-1"
    >
      <div className="flex h-6 items-center gap-2">
        <Coins size={14} aria-hidden className="text-muted" />
        <h3 className="font-semibold text-strong">{plan.tyreSet?.name}</h3>
        <StyledCheckBox
          label={isShown ? 'Hide plan' : 'Show pressure plan for this tyre'}
          tooltip={
            isShown
              ? 'Click to hide pressure plan for this tyre'
              : 'Click to show pressure plan and runsheet info for this tyre'
          }
          checked={isShown}
          onChange={toggle}
        />
      </div>
      {isShown && (
        <div ref={ref} style={{ minHeight: isNear ? undefined : HEIGHT }}>
          {isNear && (
            <>
              <PlanTable plan={plan} path={path} />
              <RunTable plan={plan} runs={runs} />
            </>
          )}
        </div>
      )}
    </section>
  );
});
