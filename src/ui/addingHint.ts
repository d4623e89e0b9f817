import { hasRequiredRoles } from '../frame/base/loginChecks.ts';

/** What an empty list says below its "none yet", to those who may add something. */
export const addingHint = (button: string | undefined) =>
  button && !hasRequiredRoles(['READ_ONLY']) ? `Add the first one with "${button}".` : undefined;
