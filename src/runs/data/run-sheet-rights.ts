import { mayEditRunSheet } from '../../domain/may-edit.ts';
import { getEditor } from '../../frame/base/loginChecks.ts';

interface OwnedRunSheet {
  isLocked?: boolean | null;
  contestantID?: string | null;
  teamID?: string | null;
}

/** May the signed-in person change this run sheet? Not while it is locked, whoever it is. */
export const isRunSheetEditable = (runSheet?: OwnedRunSheet | null): boolean =>
  runSheet?.isLocked !== true && isRunSheetEditableByPermission(runSheet);

/** The same without the lock, for what hangs on the run sheet, like its setup. */
export const isRunSheetEditableByPermission = (runSheet?: OwnedRunSheet | null): boolean =>
  mayEditRunSheet(getEditor(), runSheet ?? {});
