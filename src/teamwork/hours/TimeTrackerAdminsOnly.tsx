import type { ReactNode } from 'react';
import { useAuth } from '../../frame/AuthContext.tsx';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Empty } from '../../ui/Empty.tsx';

/** Who keeps projects, beside the time-tracker admins. */
export const projectRoles = ['ADMIN', 'CHIEF_ENGINEER', 'MANAGEMENT'];

interface TimeTrackerAdminsOnlyProps {
  /** Others who may come in. */
  orRoles?: readonly string[];
  children: ReactNode;
}

/** For pages that the menu offers to time-tracker admins: by their address everybody would get there. */
export function TimeTrackerAdminsOnly({ orRoles = [], children }: TimeTrackerAdminsOnlyProps) {
  const { restrictions, isLoading } = useAuth();
  if (restrictions.person?.isTimeTrackerAdmin || hasRequiredRoles(orRoles)) return children;
  return (
    <>
      <HiddenHeading />
      {isLoading ? (
        <DataState data={undefined} isError={false} />
      ) : (
        <Empty text="This page is for time-tracker admins." hint="An administrator can make you one." />
      )}
    </>
  );
}
