/*
 * Lays out the report's runs in one table, with a group of rows for each session. The config names
 * the columns and their order; heading, unit, kind and cell content are each looked up by field.
 * The runs are first narrowed to the chosen ones and then divided among the sessions.
 */
import { driverName } from '../../../src/domain/names.ts';
import { timeString } from '../../../src/domain/time.ts';
import { type RunInfoField, runInfoColumnLabels } from '../../../src/reports/config/report-columns.ts';
import { drivenCount } from '../../operations/driven-runs.ts';
import type { Stored } from '../../store.ts';
import { html } from '../markup.ts';
import { celsius, dayOf, kilograms, kilometres, only, type Report } from '../report.ts';
import { type Column, empty, table, trackTimes } from '../table.ts';

/** From here on the letters are narrower. */
const MANY = 12;

/**
 * Fields without an entry get undefined as their kind, and likewise as their unit below.
 */
const kinds: Partial<Record<RunInfoField, Column<Stored>['kind']>> = {
  NRunTiming: 'figure',
  lapcount: 'figure',
  fastestLap: 'figure',
  mFuelRunStart: 'figure',
  mileage: 'figure',
  TAmbient: 'figure',
  TTrack: 'figure',
  NRunData: 'figure',
  runDescription: 'sentence',
  driverComments: 'sentence',
  engineerComments: 'sentence',
  info: 'sentence',
  systemsComments: 'sentence',
};
const units: Partial<Record<RunInfoField, string>> = {
  mFuelRunStart: 'kg',
  TAmbient: '°C',
  TTrack: '°C',
  mileage: 'km',
};

/**
 * The runs are renamed because the finished table takes that name further down.
 */
export function runsPage({ store, sessions, runs: all, name, clock, config, timeZone }: Report) {
  const { columns, onlyRunSheetIds } = config.pageConfigs.runInfo;
  const show: Record<RunInfoField, Column<Stored>['show']> = {
    // The number from timing comes first, with the run's own number in its place if there is none.
    // NRunData shows the run's own number in either case.
    NRunTiming: ({ NRunTiming, NRun }) => NRunTiming ?? NRun,
    startNumber: ({ contestantID }) => name('Contestant', contestantID, 'startNumber'),
    driverAcronym: ({ driverID }) => driverName(store.get('Person', driverID)),
    // Those of its plan that nobody has driven don't count.
    lapcount: drivenCount,
    fastestLap: ({ fastestLap }) => timeString(fastestLap),
    mFuelRunStart: ({ mFuelRunStart }) => kilograms(mFuelRunStart),
    // The air temperature is preferred. As only null and undefined fall through, a reading of 0 °C
    // is kept.
    TAmbient: ({ weather }) => celsius(weather?.TAir ?? weather?.TAmbient),
    TTrack: ({ weather }) => celsius(weather?.TTrack),
    runDescription: ({ runDescription }) => runDescription,
    driverComments: ({ driverComments }) => driverComments,
    engineerComments: ({ engineerComments }) => engineerComments,
    NRunData: ({ NRun }) => NRun,
    startTime: ({ startTime }) => clock(startTime),
    endTime: ({ endTime }) => clock(endTime),
    info: ({ info }) => info,
    systemsComments: ({ systemsComments }) => systemsComments,
    tyreSetName: ({ tyreSetID }) => name('TyreSet', tyreSetID),
    mileage: ({ mileage }) => kilometres(mileage),
  };
  const shown = columns.map(
    (field): Column<Stored> => ({
      head: runInfoColumnLabels[field],
      unit: units[field],
      kind: kinds[field],
      show: show[field],
    }),
  );
  const chosen = only(all, onlyRunSheetIds);
  // Inside this callback, name is that of the session and hides the lookup function. A run whose
  // session isn't in the report lands in no group, while a session without runs still passes on an
  // empty one.
  const groups = sessions.map(({ _id, name, tSessionStart }) => ({
    heading: html`${name}${tSessionStart && html` <small>· ${dayOf(tSessionStart, timeZone)}</small>`}`,
    rows: chosen.filter(({ sessionID }) => sessionID === _id),
  }));
  // Twelve columns still have the usual letters; the thirteenth makes the table dense.
  const runs = table(shown, groups, columns.length > MANY ? 'dense' : undefined);
  const hasTimes = columns.includes('startTime') || columns.includes('endTime');
  // This compares identity, not content: it relies on table returning the shared empty value
  // itself when there is nothing to show.
  return hasTimes && runs !== empty ? [trackTimes, runs] : [runs];
}
