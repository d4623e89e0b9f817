/*
 * Turns an event and a report's configuration into plain sections: a title, texts, and tables
 * whose cells are finished strings. The exported function loads the event's sessions, runs and
 * notes once, then walks the pages in a fixed order and builds those that the configuration marks
 * as active. The column sets map a configured column id to a heading and a function that reads the
 * cell from a record. A small set of tools carries the store, the lookup of names and the track's
 * clock to those functions, so the column sets can stand at module level and hold no state.
 */
import type { Context } from '../context.ts';
import { inOrder } from '../list.ts';
import { partsInEvent } from '../operations/parts.ts';
import { distanceAt } from '../operations/tracking.ts';
import type { Fields, Store, Stored, Value } from '../store.ts';

/**
 * Cells come with units and rounding applied, so whoever shows a section needs neither the store
 * nor the time zone. Each row has as many cells as there are headings, in the same order.
 */
export interface Section {
  title: string;
  texts: string[];
  tables: { title?: string; head: string[]; rows: string[][] }[];
}

/** A column of a table: its heading, and what it shows of a record. */
type Columns = Record<string, [heading: string, show: (record: Stored, tools: Tools) => Value]>;

/**
 * What a column may use beyond its own record. A record that isn't found and an instant that is
 * missing both give an empty string, so the columns pass on optional ids and times without
 * checking them.
 */
interface Tools {
  store: Store;
  name(collection: string, id: string | undefined, field?: string): string;
  time(instant: string | undefined): string;
}

/**
 * Temperatures are stored in kelvin: 293.15 becomes "20.0 °C". The loose comparison with null
 * catches undefined too but lets 0 through, so a real zero is still shown; the formatters below do
 * the same.
 */
const celsius = (kelvin: number | undefined) => (kelvin == null ? '' : `${(kelvin - 273.15).toFixed(1)} °C`);
const kilograms = (value: number | undefined) => (value == null ? '' : `${value.toFixed(1)} kg`);
const kilometres = (metres: number | undefined) => (metres == null ? '' : `${(metres / 1000).toFixed(1)} km`);

/**
 * Seconds become minutes and seconds. 65.2 gives 1 minute and a rest of 5.2, which toFixed makes
 * "5.200" and the padding "05.200", so the result is "1:05.200". The width of 6 is two digits, the
 * point and three decimals.
 */
function lapTime(seconds: number | undefined): string {
  if (seconds == null) return '';
  const minutes = Math.floor(seconds / 60);
  return `${minutes}:${(seconds - minutes * 60).toFixed(3).padStart(6, '0')}`;
}

/**
 * The keys are the column ids that a configuration may name, and their order is the order of the
 * columns when it names none. The functions run only when a table is built, so they may use
 * weatherOf although it is defined further down.
 */
const SESSION: Columns = {
  name: ['Name', ({ name }) => name],
  shortName: ['Short Name', ({ shortName }) => shortName],
  start: ['Start', ({ tSessionStart }, { time }) => time(tSessionStart)],
  end: ['End', ({ tSessionEnd }, { time }) => time(tSessionEnd)],
  airTemperature: ['Air [C]', (session, tools) => celsius(weatherOf(session, tools).TAir)],
  trackTemperature: ['Track [C]', (session, tools) => celsius(weatherOf(session, tools).TTrack)],
  weatherCondition: [
    'Track and Weather',
    (session, tools) => {
      const { trackCondition, ambientCondition } = weatherOf(session, tools);
      // Either condition may be missing; filtering first keeps a lone comma from appearing beside
      // the one that is there.
      return [trackCondition, ambientCondition].filter(Boolean).join(', ');
    },
  ],
};

/**
 * A session's weather is taken from the first of its run sheets that has any. With no such run
 * sheet the result is an empty object, so callers can read fields from it without a check and get
 * empty cells.
 */
const weatherOf = ({ _id }: Stored, { store }: Tools): Fields =>
  store.where('RunSheet', 'sessionID', _id).find(({ weather }) => weather)?.weather ?? {};

/**
 * A key needn't be the name of the field it shows: TAmbient reads TAir from the run's weather, and
 * NRunData reads NRun, while NRunTiming is the run's number in the table. Renaming a key breaks
 * the configurations that name it, not the reading of the record.
 */
const RUN: Columns = {
  session: ['Session', ({ sessionID }, { name }) => name('Session', sessionID, 'shortName')],
  NRunTiming: ['Run', ({ NRunTiming }) => NRunTiming],
  startNumber: ['Car #', ({ contestantID }, { name }) => name('Contestant', contestantID, 'startNumber')],
  driverAcronym: ['Driver', ({ driverID }, { name }) => name('Person', driverID, 'acronym')],
  lapcount: ['Laps', ({ lapCount }) => lapCount],
  fastestLap: ['Best Lap', ({ fastestLap }) => lapTime(fastestLap)],
  mFuelRunStart: ['Fuel', ({ mFuelRunStart }) => kilograms(mFuelRunStart)],
  TAmbient: ['TAir', ({ weather }) => celsius(weather?.TAir)],
  TTrack: ['TTrack', ({ weather }) => celsius(weather?.TTrack)],
  runDescription: ['Run Description', ({ runDescription }) => runDescription],
  driverComments: ['Driver Comment', ({ driverComments }) => driverComments],
  engineerComments: ['Engineer Comment', ({ engineerComments }) => engineerComments],
  NRunData: ['Run number data', ({ NRun }) => NRun],
  startTime: ['Run start time', ({ startTime }, { time }) => time(startTime)],
  endTime: ['Run End time', ({ endTime }, { time }) => time(endTime)],
  info: ['Run info', ({ info }) => info],
  systemsComments: ['System comments', ({ systemsComments }) => systemsComments],
  tyreSetName: ['Tyre set name', ({ tyreSetID }, { name }) => name('TyreSet', tyreSetID)],
  mileage: ['Run Mileage', ({ mileage }) => kilometres(mileage)],
};

const names = (collection: string, ids: string[] | undefined, { name }: Tools, field?: string) =>
  (ids ?? []).map((id) => name(collection, id, field)).join(', ');

const ISSUE: Columns = {
  number: ['Number', ({ number }) => number],
  priority: ['CAT', ({ priority }) => priority],
  description: ['Title', ({ description }) => description],
  createdBy: ['Created By', ({ createdByID }, { name }) => name('Person', createdByID)],
  assignees: ['Responsible', ({ assigneeIDs }, tools) => names('Person', assigneeIDs, tools)],
  issueStatus: ['Status', ({ userEnumIssueStatusID }, { name }) => name('AnyUserEnum', userEnumIssueStatusID)],
  createdAt: ['Created At', ({ createdAt }, { time }) => time(createdAt)],
  updatedAt: ['Updated At', ({ updatedAt }, { time }) => time(updatedAt)],
  department: ['Department', ({ departmentID }, { name }) => name('Department', departmentID)],
  area: ['Area', ({ area }) => area],
  teams: ['Customer', ({ teamIDs }, tools) => names('Team', teamIDs, tools)],
  descriptionDetails: ['Details', ({ descriptionDetails }) => descriptionDetails],
  tags: ['Tags', ({ tagIDs }, tools) => names('Tag', tagIDs, tools, 'label')],
  session: ['Session', ({ sessionID }, { name }) => name('Session', sessionID)],
};

/**
 * These records aren't stored ones: the parts page below puts them together from a part, its
 * distance in the event and its total at the event's end, all in metres. With an end of 12000 and
 * a runDistance of 2500 the cells read 9.5, 12.0 and 2.5 km. Without an end, the start stays empty
 * too.
 */
const PART: Columns = {
  'Display name': ['Display name', ({ part }) => part.displayName],
  'Spec name': ['Spec name', ({ part }, { name }) => name('AnySpecification', part.specificationID)],
  Reference: ['Reference', ({ part }) => part.reference],
  'Part number': ['Part number', ({ part }) => part.partNumber],
  'Manufacturer part ID': ['Manufacturer part ID', ({ part }) => part.manufacturerPartID],
  'Manufacturer serial number': ['Manufacturer serial number', ({ part }) => part.manufacturerSerialNumber],
  'Start km': ['Start km', ({ end, runDistance }) => kilometres(end == null ? undefined : end - runDistance)],
  'End km': ['End km', ({ end }) => kilometres(end)],
  'Difference km': ['Difference km', ({ runDistance }) => kilometres(runDistance)],
};

const PLANNED_RUN: Columns = {
  NRun: ['Run', ({ NRun }) => NRun],
  driver: ['Driver', ({ selectedDriverID }, { name }) => name('Person', selectedDriverID, 'acronym')],
  description: ['Description', ({ description }) => description],
  laps: ['Laps', ({ lapSequence }) => lapSequence?.map(({ lapType }: Fields) => lapType).join(', ')],
  fuel: ['Fuel added', ({ mFuelRefuel }) => kilograms(mFuelRefuel)],
  tyreSet: ['Tyre set', ({ tyreSetID }, { name }) => name('TyreSet', tyreSetID)],
  setupChanges: ['Setup changes', ({ setupChanges }) => setupChanges],
};

/**
 * The factors show the stored units: a humidity of 0.45 becomes "45 %", a pressure of 101325 Pa
 * "1013 hPa", and a wind of 10 m/s "36 km/h".
 */
const WEATHER: Columns = {
  time: ['Time', ({ time: instant }, { time }) => time(instant)],
  TAir: ['Air', ({ TAir, TAmbient }) => celsius(TAir ?? TAmbient)],
  TTrack: ['Track', ({ TTrack }) => celsius(TTrack)],
  rHumidity: ['Humidity', ({ rHumidity }) => (rHumidity == null ? '' : `${Math.round(rHumidity * 100)} %`)],
  pAmbient: ['Pressure', ({ pAmbient }) => (pAmbient == null ? '' : `${(pAmbient / 100).toFixed(0)} hPa`)],
  vWind: ['Wind', ({ vWind }) => (vWind == null ? '' : `${(vWind * 3.6).toFixed(0)} km/h`)],
};

/** What the report of an event holds, as its configuration asks. Plots are the client's; they are left out. */
export function sectionsOf(context: Context, event: Stored, config: Fields): Section[] {
  const { store } = context;
  // Times are shown on the clock of the track, not of the server; an event whose track or time
  // zone is unknown falls back to UTC.
  const timeZone = store.get('Track', event.trackID)?.timeZone ?? 'UTC';
  const format = new Intl.DateTimeFormat('en-GB', { dateStyle: 'short', timeStyle: 'short', timeZone });
  const tools: Tools = {
    store,
    name: (collection, id, field = 'name') => store.get(collection, id ?? '')?.[field] ?? '',
    time: (instant) => (instant ? format.format(new Date(instant)) : ''),
  };
  // Without a choice of columns all are shown, in the order they are declared. A choice sets both
  // which columns appear and their order, and an empty choice leaves none.
  const table = (columns: Columns, records: Stored[], chosen?: string[], title?: string) => {
    // Ids that the set doesn't know are dropped rather than failing. Object.hasOwn also keeps
    // inherited names such as "constructor" from passing as columns.
    const shown = (chosen ?? Object.keys(columns)).flatMap((id) => (Object.hasOwn(columns, id) ? [columns[id]] : []));
    // A missing value becomes an empty cell, whereas 0 and false are kept as text.
    const rows = records.map((record) => shown.map(([, show]) => String(show(record, tools) ?? '')));
    return { title, head: shown.map(([heading]) => heading), rows };
  };

  const pages: Record<string, Fields | undefined> = config.pageConfigs ?? {};
  const sessions = inOrder(store.where('Session', 'eventID', event._id), 'tSessionStart');
  const chosenCars: string[] = config.selectedContestants ?? [];
  // Runs follow the order of their sessions and, within a session, their number. An empty
  // selection of cars means all cars.
  const runs = sessions
    .flatMap(({ _id }) => inOrder(store.where('RunSheet', 'sessionID', _id), 'NRunTiming'))
    .filter(({ contestantID }) => !chosenCars.length || chosenCars.includes(contestantID));
  // No list means no restriction, but an empty list leaves nothing. The records keep their own
  // order, whatever the order of the ids.
  const only = (records: Stored[], ids: string[] | null | undefined) =>
    ids ? records.filter(({ _id }) => ids.includes(_id)) : records;
  const [notes] = store.where('ReportNote', 'eventID', event._id);
  // The heading for the notes is added only if at least one note is left after the exclusions, so
  // it never stands alone.
  const notesOf = (page: string, { excludedNoteIDs = [], noteTitle }: Fields): string[] => {
    const shown = inOrder(notes?.[page]?.notes ?? [], 'index').filter(({ _id }) => !excludedNoteIDs.includes(_id));
    const texts = shown.map(({ title, text }) => [title, text].filter(Boolean).join('\n'));
    return texts.length && noteTitle ? [noteTitle, ...texts] : texts;
  };
  const debriefs = [event, ...sessions].filter(({ debriefNotes }) => debriefNotes);

  // The order here is the order of the report, and each key must match the one in pageConfigs. The
  // contents are functions, so a page that isn't asked for costs no queries.
  const build: Record<string, [title: string, content: (page: Fields) => Partial<Section>]> = {
    overview: [
      'Overview',
      (page) => ({
        texts: [
          ...debriefs.map(({ name, debriefNotes }) => `${name}\n${debriefNotes}`),
          ...notesOf('pageOverview', page),
        ],
      }),
    ],
    sessions: [
      'Sessions',
      (page) => ({
        tables: [table(SESSION, sessions, page.columns && ['start', 'end', ...page.columns])],
        texts: notesOf('pageSession', page),
      }),
    ],
    runInfo: [
      'Runs',
      (page) => ({
        tables: [table(RUN, only(runs, page.onlyRunSheetIds), page.columns && ['session', ...page.columns])],
      }),
    ],
    runPlan: [
      'Run Plan',
      (page) => {
        const plans = only(
          sessions.flatMap(({ _id }) => store.where('RunPlan', 'sessionID', _id)),
          page.selectedRunPlanIDs,
        );
        return {
          tables: plans.map(({ title, runs }) => table(PLANNED_RUN, runs ?? [], undefined, title)),
          texts: notesOf('pageRunPlan', page),
        };
      },
    ],
    issues: [
      'Issues',
      (page) => ({ tables: [table(ISSUE, store.where('IssueQuery', 'eventID', event._id), page.columns)] }),
    ],
    parts: [
      'Parts',
      (page) => {
        const parts = partsInEvent(context, event._id).map(({ part, runDistance }): Stored => {
          return { _id: part._id, part, runDistance, end: distanceAt(store, part, event.tEventEnd) };
        });
        // Here an empty list counts as no choice and shows all columns, unlike in the table
        // function itself.
        const columns = page.tableColumns?.length ? page.tableColumns : undefined;
        return { tables: [table(PART, parts, columns)], texts: notesOf('pageParts', page) };
      },
    ],
    weather: [
      'Weather',
      (page) => {
        // A weather document can belong to several events, so it is matched by its list of events;
        // each one gets a table of its own, headed by its source.
        const documents = store.all('Weather').filter(({ eventIDs }) => eventIDs?.includes(event._id));
        return {
          tables: only(documents, page.onlyWeatherIds).map(({ data, source }) =>
            table(WEATHER, data ?? [], undefined, source),
          ),
        };
      },
    ],
    appendix: ['Appendix', (page) => ({ texts: notesOf('pageAppendix', page) })],
  };
  return Object.entries(build).flatMap(([name, [title, content]]) => {
    const page = pages[name];
    // The empty lists come before the content, so a page that gives only texts or only tables
    // still makes a complete section.
    return page?.active ? [{ title, texts: [], tables: [], ...content(page) }] : [];
  });
}
