/*
 * Offers a button that, once confirmed, has the server write the session's run sheets from the
 * plan. A confirmation first waits for the plan's open edits, then drafts, selects the first run
 * that has a run sheet, closes the dialog and at last fetches the run sheets to report what is
 * left. A counter shared by opening, closing and confirming tells a confirmation after each wait
 * whether its dialog still stands.
 */
import { useRef, useState } from 'react';
import { useProtocolDashboardContext } from '../../../analysis/data/contexts.tsx';
import { whenSaved } from '../../../api/edits/edits.ts';
import { fetcher } from '../../../api/fetcher.ts';
import { useDraftRunSheetsMutation } from '../../../api/generated/operations/DraftRunSheets.ts';
import { GetRunSheetsForEventTyreMileageContextDocument } from '../../../api/generated/operations/GetRunSheetsForEventTyreMileageContext.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { runSheetsLeft } from '../../../domain/draft-outcome.ts';
import { getTeamID } from '../../../frame/base/loginChecks.ts';
import { showPrimaryNotification } from '../../../frame/base/notifications.tsx';
import { isRunSheetEditableByPermission } from '../../../runs/data/run-sheet-rights.ts';
import { Button } from '../../../ui/Button.tsx';
import { ModalConfirm } from '../../../ui/dialog/ModalConfirm.tsx';
import { sincePress } from '../../../ui/sincePress.ts';
import { LockedRuns } from '../../LockedRuns.tsx';
import { runsNotEditable } from '../../runsNotEditable.ts';
import { useLatestRunPlanner, useRunPlannerContext } from '../RunPlannerContext.tsx';

/** Turns the plan into the run sheets of the session. */
export function RunPlanDraftButton() {
  const hasRuns = useRunPlannerContext(({ runs }) => runs.length > 0);
  const runSheets = useRunPlannerContext(({ runSheets }) => runSheets);
  const contestantID = useRunPlannerContext(({ runPlan }) => runPlan?.contestantID);
  // It may start runs, which are then the own team's.
  const mayDraft = isRunSheetEditableByPermission({ contestantID, teamID: getTeamID() });
  const latest = useLatestRunPlanner();
  const setSelection = useProtocolDashboardContext((data) => data.setPrimarySelection);
  const [isAsking, setAsking] = useState(false);
  /** Each answer counts only while its question stands. */
  const question = useRef(0);
  // Opening and closing both raise the counter, so a confirmation from a closed dialog doesn't
  // come back to life with the next one: confirmed at 1, closed at 2 and opened again at 3, it
  // still holds 1.
  const ask = (isOpen: boolean) => {
    question.current++;
    setAsking(isOpen);
  };
  const draft = useWrite({
    useMutation: useDraftRunSheetsMutation,
    failed: 'Unable to draft the run plan',
    refresh: [
      'GetRunSheetsForEventTyreMileageContext',
      'GetRunPlannerWithSessionEventData',
      'GetTyreMileagesAtSessionStartForEventTyreMileageContext',
    ],
  });
  // The dialog opens in spite of these runs, but lists them and can't be confirmed.
  const refused = runsNotEditable(runSheets);

  async function confirm() {
    // Contestant and session are read before the wait, so the query at the end asks about the plan
    // that was confirmed.
    const { _id: runPlanID = '', contestantID, sessionID } = latest().runPlan ?? {};
    const asked = question.current;
    const isWaiting = sincePress();
    // What was typed a moment ago belongs to the plan. Without a connection that may take longer than the person's patience.
    await whenSaved(runPlanID);
    // Closing the dialog calls the draft off only up to here. Once the mutation is sent, it runs
    // to its end.
    if (question.current !== asked) return;
    // The run sheets are read anew, since they may have changed during the wait.
    const answer = await draft({ runPlanID, runSheetIDS: latest().runSheets.map(({ _id }) => _id) });
    // Without a result the selection stays as it was and the dialog stays open.
    if (!answer.draftRunSheets) return;
    const first = answer.draftRunSheets.runs?.find((run) => run?.runSheetID);
    if (isWaiting()) setSelection({ runSheetID: first?.runSheetID ?? null });
    // A dialog opened again in the meantime belongs to another question and must not be closed.
    if (question.current === asked) ask(false);
    const ofPlan = { contestantID: contestantID ?? '', sessionIDs: [sessionID ?? null] };
    const { runSheets } = await fetcher(GetRunSheetsForEventTyreMileageContextDocument, ofPlan)();
    const left = runSheetsLeft(runSheets?.items, answer.draftRunSheets.runs);
    if (left) showPrimaryNotification(left);
  }
  return (
    <>
      <Button
        condensed
        toolTip="Use this plan to overwrite the runs for this session/contestant"
        disabled={!mayDraft || !hasRuns || runSheets.some(({ isLocked }) => isLocked)}
        onClick={() => ask(!isAsking)}
      >
        Draft plan
      </Button>
      <ModalConfirm
        open={isAsking}
        setOpen={ask}
        title="Overwrite warning"
        disableSaveButton={refused.length > 0}
        onConfirm={() => confirm().catch(() => {})}
      >
        Drafting this run plan will overwrite the run sheet
        <LockedRuns runs={refused} />
      </ModalConfirm>
    </>
  );
}
