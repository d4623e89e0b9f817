import { hasRequiredRoles } from '../frame/base/loginChecks.ts';
import { rolesThatWrite } from '../frame/menuRules.ts';

/** May the signed-in person change run plans? Drivers and guests read them only. */
export const isRunPlanEditable = () => hasRequiredRoles(rolesThatWrite);
