/*
 * Renders a session as a foldable section with the tyre sets planned for it. The contents are
 * mounted only while the section is open, so a closed session does not ask for its run sheets.
 * Once open, the runs are fetched together, grouped by tyre set and handed to the plan they belong
 * to.
 */
import { groupBy } from 'es-toolkit';
import { useMemo } from 'react';
import { useGetRunSheetsForTyrePressureCalculationQuery } from '../../api/generated/operations/GetRunSheetsForTyrePressureCalculation.ts';
import type { TyrePressureSheetSessionVars } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { useFollowedRuns } from '../../runs/data/useFollowedRuns.ts';
import { Empty } from '../../ui/Empty.tsx';
import { FoldButton } from '../../ui/FoldButton.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { usePressureSheet } from './PressureSheet.tsx';
import { type PressureRun, TyreSetPressures } from './TyreSetPressures.tsx';

interface SessionPressuresProps {
  session: TyrePressureSheetSessionVars;
  isOpen: boolean;
  setOpen: (isOpen: boolean) => void;
}

/** The tyre sets of a session, once it is opened. */
export const SessionPressures = ({ session, isOpen, setOpen }: SessionPressuresProps) => (
  <section className="rounded-sm border border-line-soft bg-surface">
    <h2 className="font-semibold text-strong">
      <FoldButton isOpen={isOpen} setOpen={setOpen} className="h-7 w-full px-2">
        {session.session?.name}
      </FoldButton>
    </h2>
    {isOpen && <TyreSets session={session} />}
  </section>
);

/**
 * One shared array, so that a set without runs gets the same runs prop on each render and memoised
 * work that depends on it is not repeated.
 */
const noRuns: readonly PressureRun[] = [];

function TyreSets({ session }: Pick<SessionPressuresProps, 'session'>) {
  const contestantID = usePressureSheet(({ sheet }) => sheet?.contestantID) ?? '';
  const sessionID = session.sessionID ?? '';
  // The same variables go into the query and into the key given to useFollowedRuns; if they
  // differed, the two would no longer speak of the same request.
  const of = { sessionIDs: [sessionID], contestantIDs: [contestantID] };
  const { data, isError } = useGetRunSheetsForTyrePressureCalculationQuery(of);
  useFollowedRuns(sessionID, contestantID, ['GetRunSheetsForTyrePressureCalculation', of]);
  // A run without a tyre set falls under the same fallback key that the lookup below uses, so
  // change both together.
  const runs = useMemo(
    () => groupBy((data?.runSheets?.items ?? []).filter(notNullish), ({ tyreSetID }) => tyreSetID ?? ''),
    [data],
  );
  const nameOf = (plan: { tyreSet: { name: string | null } | null }) => plan.tyreSet?.name ?? '';
  // sort works in place, and filter has already made a new array, so the query's own data keeps
  // its order. Sets without a name come first.
  const plans = (session.tyreSetupData ?? []).filter(notNullish).sort((a, b) => nameOf(a).localeCompare(nameOf(b)));
  if (!plans.length) return <Empty text="No tyre sets defined for this contestant/session combo" />;
  // The warning appears only when there is nothing to show; after a failed refresh the runs read
  // earlier stay. The plans are shown either way.
  return (
    <>
      {isError && !data && <WarningMessage isFixed condensed text="The runs of this session could not be read." />}
      {plans.map(({ tyreSetID }) => (
        <TyreSetPressures
          key={tyreSetID}
          sessionID={sessionID}
          tyreSetID={tyreSetID ?? ''}
          runs={runs[tyreSetID ?? ''] ?? noRuns}
        />
      ))}
    </>
  );
}
