import { useQueryClient } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useClaimRunsheetMutation } from '../../api/generated/operations/ClaimRunsheet.ts';
import { getTeamID, hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { Button } from '../../ui/Button.tsx';
import { useRunSheetContext } from '../data/RunSheetContext.tsx';

export const RunSheetCard = ({ hideHeader = false, children }: { hideHeader?: boolean; children: ReactNode }) => (
  <div className="border border-line bg-page">
    {!hideHeader && <TitleBar />}
    <ClaimNotice />
    {children}
  </div>
);

function TitleBar() {
  const isLoading = useRunSheetContext(({ runSheet, loading }) => loading && !runSheet);
  const number = useRunSheetContext(({ runSheet }) => runSheet?.NRunTiming || runSheet?.NRun);
  return (
    <h2 className="bg-runbar text-center text-xs leading-6 font-semibold text-white print:text-black">
      {isLoading ? 'Loading Run...' : `Run ${number ?? ''}`}
    </h2>
  );
}

/** A run that was recorded without a team belongs to whoever says so first. */
function ClaimNotice() {
  const client = useQueryClient();
  const runSheetID = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const isUnclaimed = useRunSheetContext(({ runSheet }) => !!runSheet && !runSheet.teamID);
  const { mutate, isPending } = useClaimRunsheetMutation({
    onSuccess: () => client.invalidateQueries({ queryKey: ['GetRunSheetByID', { id: runSheetID }] }),
  });
  if (!runSheetID || !isUnclaimed || !getTeamID() || !hasRequiredRoles(['ADMIN', 'CHIEF_ENGINEER'])) return null;
  return (
    <p className="flex items-center justify-center gap-3 border-b border-line-soft bg-accent-soft p-1 print:hidden">
      This runSheet has no team assigned. If this belongs to your team, you can claim it.
      <Button condensed isLoading={isPending} disabled={isPending} onClick={() => mutate({ runSheetID })}>
        Claim RunSheet
      </Button>
    </p>
  );
}
