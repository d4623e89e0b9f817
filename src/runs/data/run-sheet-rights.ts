import { hasRequiredRoles, hasRequiredTeam, mayEditContestant } from '../../frame/base/loginChecks.ts';

interface OwnedRunSheet {
  isLocked?: boolean | null;
  contestantID?: string | null;
  teamID?: string | null;
}

const EDITORS = ['CAR_ENGINEER', 'CHIEF_ENGINEER', 'MECHANIC', 'TYRE_ENGINEER', 'WORKSHOP_MANAGEMENT'];

/** May the signed-in person change this run sheet? Not while it is locked, whoever it is. */
export const isRunSheetEditable = (runSheet?: OwnedRunSheet | null): boolean =>
  runSheet?.isLocked !== true && isRunSheetEditableByPermission(runSheet);

/** The same without the lock, for what hangs on the run sheet, like its setup. */
export function isRunSheetEditableByPermission(runSheet?: OwnedRunSheet | null): boolean {
  const { contestantID, teamID } = runSheet ?? {};
  if (hasRequiredRoles(['ADMIN'])) return true;
  if (!mayEditContestant(contestantID)) return false;
  if (hasRequiredTeam(teamID, false) && hasRequiredRoles(['SETUP_REVIEWER'])) return true;
  return hasRequiredTeam(teamID) && hasRequiredRoles(EDITORS);
}
