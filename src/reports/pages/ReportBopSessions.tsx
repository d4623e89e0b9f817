import { type ReactNode, useMemo } from 'react';
import { BopTrackerContextProvider } from '../../bop/tracker/BopTrackerContext.tsx';
import { chosenSessions } from './bop-sessions.ts';
import type { ReportPageProps } from './page-props.ts';

type Props = Pick<ReportPageProps, 'event' | 'reportConfig'> & { children: ReactNode };

/** Tracker tables compare the sessions that the BoP page of the report has, on whichever page they stand. */
export function ReportBopSessions({ event, reportConfig, children }: Props) {
  const { selectedSessions } = reportConfig.pageConfigs.bop;
  const entries = useMemo(
    () => chosenSessions(event, selectedSessions).map((id) => ({ value: id, label: id })),
    [event, selectedSessions],
  );
  return (
    <BopTrackerContextProvider key={event._id} persistSelection={false} selectedSessions={entries}>
      {children}
    </BopTrackerContextProvider>
  );
}
