import { useQueryClient } from '@tanstack/react-query';
import { isEqual } from 'es-toolkit';
import { useCallback, useLayoutEffect, useMemo, useRef } from 'react';
import { useOpenValues } from '../../api/edits/edits.ts';
import type { TimesheetNavigation } from '../hours/useTimesheetNavigation.ts';
import { type Extent, hoursWithin, sheetsOf } from './approvals-view.ts';
import { readApprovees, useApprovees } from './useApprovees.ts';

/**
 * The hours of all approvees. `checkSeen` fails when the server has others by now than the approver sees at the press: the
 * next week may show before the answer comes.
 */
export function useApproveeSheets(navigation: TimesheetNavigation) {
  const { data: approvees, isError } = useApprovees(navigation);
  const open = useOpenValues('UpdateTimeSheetEntryMutation');
  const sheets = useMemo(() => approvees && sheetsOf(approvees, open), [approvees, open]);
  const cache = useQueryClient();
  const latest = useRef({ sheets, open, navigation });
  useLayoutEffect(() => {
    latest.current = { sheets, open, navigation };
  });
  const checkSeen = useCallback(
    async (extent: Extent) => {
      const { sheets: seen = new Map(), navigation: week } = latest.current;
      const now = sheetsOf(await readApprovees(cache, week), latest.current.open);
      if (!isEqual(hoursWithin(seen, extent), hoursWithin(now, extent)))
        throw new Error('Somebody has changed these hours since you have read them. Please look at them again.');
    },
    [cache],
  );
  return { approvees, sheets, isError, checkSeen };
}
