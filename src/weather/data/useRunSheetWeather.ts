/*
 * Two queries in a row: the events give their sessions, and the ids of these give the run sheets.
 * The second waits until the first has brought at least one id.
 */
import { keepPreviousData } from '@tanstack/react-query';
import { useGetRunSheetWeatherForWeatherPageQuery } from '../../api/generated/operations/GetRunSheetWeatherForWeatherPage.ts';
import { useGetSessionsFromEventsForWeatherPageQuery } from '../../api/generated/operations/GetSessionsFromEventsForWeatherPage.ts';
import type { GetRunSheetWeatherForWeatherPageQuery } from '../../api/generated/types.ts';
import { present } from '../../domain/guards.ts';
import type { RunSheetWeather } from '../plot/run-sheet-markers.ts';

const runSheetsOf = ({ runSheets }: GetRunSheetWeatherForWeatherPageQuery): RunSheetWeather[] =>
  present(runSheets?.items);

/** What the run sheets of these events have noted of the weather; nothing unless it is to be shown. */
export function useRunSheetWeather(eventIDs: readonly string[], isShown: boolean) {
  const isAsked = isShown && eventIDs.length > 0;
  const { data } = useGetSessionsFromEventsForWeatherPageQuery({ eventIDs: [...eventIDs] }, { enabled: isAsked });
  const sessionIDs = present(data?.sessions?.items).map(({ _id }) => _id);
  // Without this the second query would run with an empty list while the sessions are still on
  // their way, or where the events have none.
  const isKnown = isAsked && sessionIDs.length > 0;
  const { data: runSheets } = useGetRunSheetWeatherForWeatherPageQuery(
    { sessionIDs },
    { enabled: isKnown, select: runSheetsOf, placeholderData: keepPreviousData },
  );
  // The previous run sheets stay as placeholder data while other sessions load, and the query
  // would still give them once it is switched off. So they are held back here.
  return isKnown ? runSheets : undefined;
}
