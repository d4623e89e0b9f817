/*
 * Shows its children to time-tracker admins, or when `hasRequiredRoles` accepts the roles a page
 * passes in; AllowedOnly gets the text and hint for others.
 */
import type { ReactNode } from 'react';
import { AllowedOnly } from '../../frame/AllowedOnly.tsx';
import { useAuth } from '../../frame/AuthContext.tsx';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';

/** Who keeps projects, beside the time-tracker admins. */
export const projectRoles = ['ADMIN', 'CHIEF_ENGINEER', 'MANAGEMENT'];

interface TimeTrackerAdminsOnlyProps {
  /** Others who may come in. */
  orRoles?: readonly string[];
  children: ReactNode;
}

/**
 * A missing person counts as no admin. `useAuth` stands first, so the hook runs on each render.
 */
export const TimeTrackerAdminsOnly = ({ orRoles = [], children }: TimeTrackerAdminsOnlyProps) => (
  <AllowedOnly
    isAllowed={!!useAuth().restrictions.person?.isTimeTrackerAdmin || hasRequiredRoles(orRoles)}
    text="This page is for time-tracker admins."
    hint="An administrator can make you one."
  >
    {children}
  </AllowedOnly>
);
