import type { QueryClient } from '@tanstack/react-query';
import { useGetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery } from '../../api/generated/operations/GetTimeSheetEntriesOfTimeApproveesForTimePeriod.ts';
import type { GetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery } from '../../api/generated/types.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { present } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import type { TimesheetNavigation } from '../hours/useTimesheetNavigation.ts';

const approveesOf = ({ person }: GetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery) =>
  present(person?.timeApprovees);

const variablesOf = ({ timeFrameToRenderUtc: { firstDay, lastDay } }: TimesheetNavigation) => ({
  id: getUserID() ?? '',
  tStartAfter: firstDay,
  tStartBefore: lastDay,
});

/** What the server has now, for the screen, too: also when that shows another week by then. */
export async function readApprovees(cache: QueryClient, week: TimesheetNavigation) {
  const queryKey = ['GetTimeSheetEntriesOfTimeApproveesForTimePeriod', variablesOf(week)];
  await cache.refetchQueries({ queryKey, exact: true }, { throwOnError: true });
  const answer = cache.getQueryData<GetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery>(queryKey);
  return answer ? approveesOf(answer) : [];
}

/** The persons whose hours the signed-in person approves, with those of a week. */
export const useApprovees = (week: TimesheetNavigation) =>
  useGetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery(
    variablesOf(week),
    // Thousands of entries: read anew, they are here sooner than this machine could store them.
    { select: approveesOf, meta: { isNotStored: true }, gcTime: 60_000, ...whileInSight },
  );
