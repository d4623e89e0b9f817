import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { watchSaved } from '../../api/edits/edits.ts';

/** Every query that shows hours. */
export const hoursQueries = [
  'GetTimeSheetEntriesForTimePeriod',
  'GetTimeSheetEntriesOfTimeApproveesForTimePeriod',
  'GetAllTimeSheetEntriesForTimePeriod',
  'GetTimeSheetEntriesForTimePeriodForAllTimeApprovees',
] as const;

/** Reads the hours on the screen again when the server has taken some. */
export function useSavedHours() {
  const client = useQueryClient();
  useEffect(
    () =>
      watchSaved('UpdateTimeSheetEntryMutation', () => {
        for (const name of hoursQueries) void client.invalidateQueries({ queryKey: [name] });
      }),
    [client],
  );
}
