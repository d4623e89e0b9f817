/*
 * Builds the page about the sessions: a table of their days, times and weather, the best laps and
 * sectors if wanted, and the notes. columnsOf derives the first table's columns from the config
 * and looks up weather in the runs of a session while cells are shown. timingOverview instead
 * collects its rows first, because they decide whether there is a table at all and how many sector
 * columns it has.
 */
import { timeString } from '../../../src/domain/time.ts';
import {
  type SessionInfoField,
  sessionInfoColumnLabels,
  TRACK_ZONE,
} from '../../../src/reports/config/report-columns.ts';
import type { Fields, Stored } from '../../store.ts';
import { html } from '../markup.ts';
import { pageNotes } from '../notes.ts';
import { celsius, dayOf, type Report } from '../report.ts';
import { block, type Column, table } from '../table.ts';

const isFigure = new Set<SessionInfoField>(['airTemperature', 'trackTemperature']);

function columnsOf({ store, sessions, clock, timeZone, config }: Report): Column<Stored>[] {
  const { columns, displayedTimeZones } = config.pageConfigs.sessions;
  /** As it was noted in the first run that has it. */
  const weatherOf = ({ _id }: Stored): Fields =>
    store.where('RunSheet', 'sessionID', _id).find(({ weather }) => weather)?.weather ?? {};
  // A session without noted weather yields an empty object, so these cells pass on undefined
  // instead of failing.
  const show: Record<SessionInfoField, Column<Stored>['show']> = {
    name: ({ name }) => name,
    shortName: ({ shortName }) => shortName,
    airTemperature: (session) => celsius(weatherOf(session).TAir),
    trackTemperature: (session) => celsius(weatherOf(session).TTrack),
    weatherCondition: (session) => {
      const { trackCondition, ambientCondition } = weatherOf(session);
      return [trackCondition, ambientCondition].filter(Boolean).join(', ');
    },
  };
  // Columns with "name" in their key go before the day and the times, the rest after them. Within
  // both halves the configured order stays.
  const names = columns.filter((column) => /name/i.test(column));
  const rest = columns.filter((column) => !names.includes(column));
  const columnOf = (field: SessionInfoField): Column<Stored> => ({
    head: sessionInfoColumnLabels[field],
    kind: isFigure.has(field) ? 'figure' : undefined,
    show: show[field],
  });
  // Without sessions the time columns are left out.
  const times = sessions.length ? displayedTimeZones : [];
  return [
    ...names.map(columnOf),
    { head: 'Day', show: ({ tSessionStart }) => tSessionStart && dayOf(tSessionStart, timeZone) },
    ...times.map((zone) => ({
      head: zone === TRACK_ZONE ? 'Track time' : zone.replaceAll('_', ' '),
      // If one of the two times comes out empty, the other stands alone without a dash.
      show: ({ tSessionStart, tSessionEnd }: Stored) =>
        [clock(tSessionStart, zone), clock(tSessionEnd, zone)].filter(Boolean).join(' – '),
    })),
    ...rest.map(columnOf),
  ];
}

interface Best {
  car: Stored;
  fastestLap?: { time: number; driver?: string };
  /**
   * A null holds the place of a sector without a time, so that the later ones keep their numbers.
   */
  fastestSectors?: ({ time: number } | null)[];
}

/** The best lap and sectors of each car, session by session. */
function timingOverview({ store, sessions, cars }: Report) {
  const groups = sessions.map(({ _id, name }) => ({
    heading: name,
    rows: cars.flatMap((car): Best[] => {
      // A car without a best lap in a session gets no row there, even if it has sector times.
      const best = store.where('BestValues', 'sessionID', _id).find(({ contestantID }) => contestantID === car._id);
      return best?.fastestLap ? [{ car, ...best }] : [];
    }),
  }));
  const bests = groups.flatMap(({ rows }) => rows);
  if (!bests.length) return undefined;
  // The longest list decides: with lists of 3 and 2 sectors there are three columns, and the
  // shorter row has no time in the last. The return above keeps Math.max from getting no values,
  // which would give -Infinity.
  const sectors = Math.max(...bests.map(({ fastestSectors }) => fastestSectors?.length ?? 0));
  const columns: Column<Best>[] = [
    { head: 'Car', show: ({ car }) => `#${car.startNumber}` },
    { head: 'Driver', show: ({ fastestLap }) => fastestLap?.driver },
    { head: 'Best lap', kind: 'figure', show: ({ fastestLap }) => html`<b>${timeString(fastestLap?.time)}</b>` },
    ...Array.from({ length: sectors }, (_, sector) => ({
      head: `Best sector ${sector + 1}`,
      kind: 'figure' as const,
      show: ({ fastestSectors }: Best) => timeString(fastestSectors?.[sector]?.time),
    })),
  ];
  return block('Timing overview', table(columns, groups, 'compact'));
}

export function sessionsPage(report: Report) {
  const { excludedNoteIDs, noteTitle, showTimingOverview } = report.config.pageConfigs.sessions;
  return [
    table(columnsOf(report), [{ rows: report.sessions }]),
    showTimingOverview && timingOverview(report),
    pageNotes(report, 'pageSession', excludedNoteIDs, noteTitle ?? 'Notes'),
  ];
}
