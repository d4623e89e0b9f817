import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { useClaimRunsheetMutation } from '../../api/generated/operations/ClaimRunsheet.ts';
import { useWrite } from '../../api/useWrite.ts';
import { getTeamID, hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { Button } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { isAddedRun } from '../runs/added-run.ts';
import { cardBeside } from './cardBeside.ts';

export const RunSheetCard = ({ hideHeader = false, children }: { hideHeader?: boolean; children: ReactNode }) => (
  <Frame>
    <TitleBar isHidden={hideHeader} />
    <ClaimNotice />
    {children}
  </Frame>
);

const useRunNumber = () => useRunSheetContext(({ runSheet }) => runSheet?.NRunTiming || runSheet?.NRun);

function Frame({ children }: { children: ReactNode }) {
  const frame = useRef<HTMLDivElement>(null);
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const name = `Run ${useRunNumber() ?? ''}`.trim();
  const welcome = useEffectEvent((id: string) => {
    if (!isAddedRun(id)) return;
    frame.current?.focus({ preventScroll: true });
    showSuccessNotification(`${name} added`);
  });
  useEffect(() => {
    if (id) welcome(id);
  }, [id]);
  useLayoutEffect(() => {
    const card = frame.current;
    return () => {
      // Its dialogs, such as the question that the run is deleted after, stand elsewhere on the page.
      const isInside = card?.contains(document.activeElement) || document.activeElement?.closest('[role=dialog]');
      if (!id || !card || !isInside) return;
      const beside = cardBeside(id);
      // Somebody else may have deleted the run. On a change of page the one beside it goes, too.
      setTimeout(() => {
        const next = card.isConnected ? card : beside;
        if (next?.isConnected && document.activeElement === document.body) next.focus({ preventScroll: true });
      });
    };
  }, [id]);
  return (
    // biome-ignore lint/a11y/useSemanticElements: it holds a run, not the fields of a form
    <div ref={frame} role="group" tabIndex={-1} aria-label={name} className="border border-line bg-page">
      {children}
    </div>
  );
}

/** Where the page shows the run's name elsewhere, it is only read out. */
function TitleBar({ isHidden }: { isHidden: boolean }) {
  const isLoading = useRunSheetContext(({ runSheet, loading }) => loading && !runSheet);
  const number = useRunNumber();
  return (
    <h2
      className={cn(
        'bg-runbar text-center text-xs leading-6 font-semibold text-white print:bg-transparent print:text-black',
        isHidden && 'sr-only',
      )}
    >
      {isLoading ? 'Loading Run...' : `Run ${number ?? ''}`}
    </h2>
  );
}

/** A run that was recorded without a team belongs to whoever says so first. */
function ClaimNotice() {
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const isUnclaimed = useRunSheetContext(({ runSheet }) => !!runSheet && !runSheet.teamID);
  const claim = useWrite({
    useMutation: useClaimRunsheetMutation,
    failed: 'Unable to claim the run sheet',
    refresh: [['GetRunSheetByID', { id: runSheetID }]],
  });
  if (!runSheetID || !isUnclaimed || !getTeamID() || !hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER'])) return null;
  return (
    <p className="flex items-center justify-center gap-3 border-b border-line-soft bg-accent-soft p-1 print:hidden">
      This runSheet has no team assigned. If this belongs to your team, you can claim it.
      <Button
        condensed
        isLoading={claim.isPending}
        disabled={claim.isPending}
        onClick={() => claim.start({ runSheetID })}
      >
        Claim RunSheet
      </Button>
    </p>
  );
}
