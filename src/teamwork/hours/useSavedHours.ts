import { useEffect } from 'react';
import { watchSaved } from '../../api/edits/edits.ts';
import { queryClient } from '../../api/queryClient.ts';

/** Every query that shows hours. */
export const hoursQueries = [
  'GetTimeSheetEntriesForTimePeriod',
  'GetTimeSheetEntriesOfTimeApproveesForTimePeriod',
  'GetAllTimeSheetEntriesForTimePeriod',
  'GetTimeSheetEntriesForTimePeriodForAllTimeApprovees',
] as const;

export function readHoursAgain() {
  for (const name of hoursQueries) void queryClient.invalidateQueries({ queryKey: [name] });
}

/** Reads the hours on the screen again when the server has taken some. */
export const useSavedHours = () => useEffect(() => watchSaved('UpdateTimeSheetEntryMutation', readHoursAgain), []);
