import { isEqual } from 'es-toolkit';
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { useOpenValues } from '../../api/edits/edits.ts';
import type { TimesheetNavigation } from '../hours/useTimesheetNavigation.ts';
import { type Extent, hoursWithin, sheetsOf } from './approvals-view.ts';
import { useApprovees } from './useApprovees.ts';

/** The hours of all approvees. `checkSeen` fails when the server has others by now than the approver sees. */
export function useApproveeSheets(navigation: TimesheetNavigation) {
  const { data: approvees, isError, refetch } = useApprovees(navigation);
  const open = useOpenValues('UpdateTimeSheetEntryMutation');
  const sheets = useMemo(() => approvees && sheetsOf(approvees, open), [approvees, open]);
  const latest = useRef({ sheets, open, refetch });
  useLayoutEffect(() => {
    latest.current = { sheets, open, refetch };
  });
  const checkSeen = useCallback(async (extent: Extent) => {
    const { sheets: seen = new Map(), refetch } = latest.current;
    const { data = [] } = await refetch({ throwOnError: true });
    const now = sheetsOf(data, latest.current.open);
    if (!isEqual(hoursWithin(seen, extent), hoursWithin(now, extent)))
      throw new Error('Somebody has changed these hours since you have read them. Please look at them again.');
  }, []);
  return { approvees, sheets, isError, checkSeen };
}
