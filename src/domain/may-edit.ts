/** Who wants to change a record, as far as it decides. */
export interface Editor {
  role?: string;
  team?: string;
  /** The contestants to whose records the person is held. An empty list holds to none; a missing one isn't known yet. */
  contestantIDs?: readonly string[];
}

interface Owned {
  contestantID?: string | null;
  teamID?: string | null;
}

const RUN_STAFF = ['CAR_ENGINEER', 'CHIEF_ENGINEER', 'MECHANIC', 'TYRE_ENGINEER', 'WORKSHOP_MANAGEMENT'];

export const mayEditContestant = ({ contestantIDs }: Editor, contestantID?: string | null): boolean =>
  !!contestantIDs && (!contestantIDs.length || contestantIDs.includes(contestantID ?? ''));

/** Whose run sheet is it? Its lock, which holds for everybody, is another question. */
export function mayEditRunSheet(editor: Editor, { contestantID, teamID }: Owned): boolean {
  const { role = '', team } = editor;
  if (role === 'ADMIN') return true;
  if (!mayEditContestant(editor, contestantID)) return false;
  if (teamID && teamID === team && role === 'SETUP_REVIEWER') return true;
  return (!teamID || teamID === team) && RUN_STAFF.includes(role);
}

/** Setups are open to all roles but readers. */
export function mayEditSetup(
  editor: Editor,
  { contestantID, teamID, isLocked }: Owned & { isLocked?: boolean | null },
): boolean {
  if (isLocked || editor.role === 'READ_ONLY') return false;
  if (editor.role === 'ADMIN') return true;
  if (!editor.contestantIDs || (contestantID && !mayEditContestant(editor, contestantID))) return false;
  return !teamID || teamID === editor.team;
}
