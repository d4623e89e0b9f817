import { jwtDecode } from 'jwt-decode';
import { config_default } from './settings.ts';

interface Claims {
  /** The person's id. */
  sub?: string;
  role?: string;
  team?: string;
}

let last: { token?: string; claims: Claims } = { claims: {} };

/** What the stored token says. The server checks it; the client only reads. */
function claims(): Claims {
  const token = config_default.get('security.jwt') || undefined;
  if (token !== last.token) last = { token, claims: decode(token) };
  return last.claims;
}

function decode(token = ''): Claims {
  try {
    return jwtDecode<Claims>(token);
  } catch {
    return {};
  }
}

export const getUserID = () => claims().sub;
/** The person to whom a token was given. */
export const personOf = (token: string | undefined) => decode(token || undefined).sub;
export const getRole = () => claims().role;
export const getTeamID = () => claims().team;

/** Whose records the signed-in person may change, as `domain/may-edit.ts` asks. */
export function getEditor() {
  const ids = config_default.get('security.editableContestantIDs');
  return { role: getRole(), team: getTeamID(), contestantIDs: Array.isArray(ids) ? (ids as string[]) : undefined };
}

/** No list allows everybody, an empty one nobody. */
export function hasRequiredRoles(roles?: readonly string[] | null): boolean {
  if (!roles) return true;
  const role = getRole();
  return !!role && roles.includes(role);
}

/** What one person made is that person's, and the administrators'. */
export const isOwn = (authorID?: string | null): boolean =>
  hasRequiredRoles(['ADMIN']) || (!!authorID && authorID === getUserID());

/** `fallback` answers for a record that has no team. */
export const hasRequiredTeam = (teamID?: string | null, fallback = true): boolean =>
  teamID ? getTeamID() === teamID : fallback;
