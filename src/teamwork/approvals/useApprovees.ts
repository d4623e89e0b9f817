import { useGetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery } from '../../api/generated/operations/GetTimeSheetEntriesOfTimeApproveesForTimePeriod.ts';
import type { GetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery } from '../../api/generated/types.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { present } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import type { TimesheetNavigation } from '../hours/useTimesheetNavigation.ts';

const approveesOf = ({ person }: GetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery) =>
  present(person?.timeApprovees);

/** The persons whose hours the signed-in person approves, with those of a week. */
export const useApprovees = ({ timeFrameToRenderUtc: { firstDay, lastDay } }: TimesheetNavigation) =>
  useGetTimeSheetEntriesOfTimeApproveesForTimePeriodQuery(
    { id: getUserID() ?? '', tStartAfter: firstDay, tStartBefore: lastDay },
    // Thousands of entries: read anew, they are here sooner than this machine could store them.
    { select: approveesOf, meta: { isNotStored: true }, gcTime: 60_000, ...whileInSight },
  );
