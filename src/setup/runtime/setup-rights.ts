import { mayEditContestant, mayEditSetup } from '../../domain/may-edit.ts';
import { getEditor, hasRequiredRoles, hasRequiredTeam } from '../../frame/base/loginChecks.ts';

interface OwnedSetup {
  isLocked?: boolean | null;
  teamID?: string | null;
  contestantID?: string | null;
  runSheetID?: string | null;
  runSheet?: { contestantID?: string | null; teamID?: string | null; sessionID?: string | null } | null;
}

interface Restricted {
  type?: string | null;
  fieldKey?: string | null;
  restrictedToRoles?: readonly (string | null)[] | null;
}

/** What belongs to the chosen specification is changed there, for all cars that have it. */
const isOfSpecification = (key: string) => key === 'kSpring' || /\.specification\./.test(key);

/**
 * May the signed-in person change this field of the setup? Without a field: the setup at all, as its header, its tabs
 * and the server decide.
 */
export function canEditLayoutItem(item?: Restricted | null, setup?: OwnedSetup | null): boolean {
  if (!mayEditSetup(getEditor(), setup ?? {}) || item?.type === 'READONLY_FIELD') return false;
  if (isOfSpecification(item?.fieldKey ?? '')) return false;
  const roles = item?.restrictedToRoles?.filter((role) => role !== null);
  return hasRequiredRoles(roles?.length ? ['ADMIN', ...roles] : null);
}

/** The lock is open to everybody who works with the setup; mechanics close it, and others open it again. */
export function canSwitchLock(setup?: OwnedSetup | null): boolean {
  if (hasRequiredRoles(['READ_ONLY'])) return false;
  if (setup?.isLocked && hasRequiredRoles(['MECHANIC'])) return false;
  return hasRequiredRoles(['ADMIN']) || hasRequiredTeam(setup?.teamID);
}

/** The sheets and tables of the fixed car models are for engineers only. */
export function isSetupSheetEditable(setup?: OwnedSetup | null): boolean {
  if (setup?.isLocked) return false;
  if (hasRequiredRoles(['ADMIN'])) return true;
  const { contestantID, teamID } = setup?.runSheet ?? {};
  if (contestantID && !mayEditContestant(getEditor(), contestantID)) return false;
  if (hasRequiredTeam(setup?.teamID || teamID, false) && hasRequiredRoles(['SETUP_REVIEWER'])) return true;
  return hasRequiredTeam(setup?.teamID) && hasRequiredRoles(['CHIEF_ENGINEER', 'CAR_ENGINEER']);
}

/** Does a change go on to the setups of the runs that follow? */
export const shouldForwardPropagate = (
  setup: OwnedSetup | null | undefined,
  person: { carUpdateMethod?: string | null } | null | undefined,
): boolean =>
  !!setup?.runSheetID &&
  !!setup.runSheet?.sessionID &&
  !!person?.carUpdateMethod &&
  person.carUpdateMethod !== 'STANDARD';
