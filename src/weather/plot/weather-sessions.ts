/*
 * Finds the sessions that belong to the given weather documents and turns them into bands behind
 * the plot. Their ends go through the same clock as the traces, built from the same documents, so
 * bands and readings line up.
 */
import { uniqBy } from 'es-toolkit';
import { present } from '../../domain/guards.ts';
import type { ConstantLine } from '../../domain/plot/plot-config.ts';
import { startOfSession } from '../../domain/session-times.ts';
import { plotClock } from './plotClock.ts';
import { earliestOf, type WeatherDocument } from './weather-documents.ts';

const hour = 3_600_000;

type Options = { timeZone: string; isDarkMode: boolean };

/** A band for each session during which there may be readings: it began at most an hour before the first of them. */
export function weatherSessionRanges(
  documents: readonly WeatherDocument[],
  { isDarkMode, timeZone }: Options,
): ConstantLine[] {
  // For a document without readings the earliest time is infinity, so none of its sessions pass. A
  // session without an end is left out, as a band needs both.
  const sessions = documents.flatMap((document) =>
    present(document.events)
      .flatMap(({ sessions }) => present(sessions))
      .filter((session) => session.tSessionEnd && startOfSession(session) > earliestOf(document) - hour),
  );
  const clockOf = plotClock(documents, timeZone);
  // Documents of the same event bring the same sessions, and each should give one band.
  return uniqBy(sessions, ({ _id }) => _id).map(({ _id, tSessionEnd, tSessionStart }) => ({
    id: _id,
    color: isDarkMode ? '#888888' : '#EEEEEE',
    value: [tSessionStart, tSessionEnd].map(clockOf),
    orientation: 'X',
    lineWidth: 0,
    lineStyle: 'dash',
    limit: 'RANGE',
  }));
}
