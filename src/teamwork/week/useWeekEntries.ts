/*
 * Loads a week's entries with one request per day and joins the answers into one, from which
 * entriesOf takes the list.
 */
import { fetcher } from '../../api/fetcher.ts';
import { GetTimeSheetEntriesForTimePeriodDocument } from '../../api/generated/operations/GetTimeSheetEntriesForTimePeriod.ts';
import type { GetTimeSheetEntriesForTimePeriodQuery } from '../../api/generated/types.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { present } from '../../domain/guards.ts';
import type { HoursEntry } from '../hours/sheet.ts';
import type { TimesheetNavigation } from '../hours/useTimesheetNavigation.ts';

const entriesOf = ({ timeSheetEntries }: GetTimeSheetEntriesForTimePeriodQuery): HoursEntry[] =>
  present(timeSheetEntries?.items);

/** A person's hours of a week. One answer ends at 200 entries, fewer than a week may have, so each day is read by itself. */
export function useWeekEntries({ days, timeFrameToRenderUtc }: TimesheetNavigation, personID: string) {
  const { firstDay: tStart, lastDay: tEnd } = timeFrameToRenderUtc;
  // The key names the period and the person but not the days, so the days have to follow from that
  // period.
  return useApiQuery(
    ['GetTimeSheetEntriesForTimePeriod', { tStart, tEnd, personID }],
    async (): Promise<GetTimeSheetEntriesForTimePeriodQuery> => {
      // Promise.all keeps the order of the days and fails if one request does, so a week never
      // lacks a day unnoticed.
      const answers = await Promise.all(
        days.map((day) => fetcher(GetTimeSheetEntriesForTimePeriodDocument, { tStart: day, tEnd: day, personID })()),
      );
      // Shaped like a single answer for entriesOf; a day without a list adds nothing.
      return { timeSheetEntries: { items: answers.flatMap(({ timeSheetEntries }) => timeSheetEntries?.items ?? []) } };
    },
    { select: entriesOf, ...whileInSight },
  );
}
