/*
 * Fills a store with connected demo records, in an order where the ids made by one step feed the
 * next. Master data and persons come first, then what both championships share, then the
 * championships one after the other, and last what builds on the GT events. The steps work through
 * one `Demo` object, whose context carries the store and the person who counts as the writer, and
 * run inside a single store transaction. Where only sign-ins are needed, a shorter way adds the
 * persons alone.
 */
import type { Context } from '../context.ts';
import { update } from '../write.ts';
import { type Demo, startDemo } from './add.ts';
import { addBopLayout } from './bop-layout.ts';
import { addCarModels } from './car-models.ts';
import { addEvents, addSeries, type Car, seriesTable } from './championship.ts';
import { addChassisSpec } from './chassis.ts';
import { addDisagreements } from './disagreements.ts';
import { addIssues } from './issues.ts';
import { addJobs } from './jobs.ts';
import { addLayouts } from './layouts.ts';
import { addMasterData, type MasterData } from './master-data.ts';
import { addNewCar } from './new-car.ts';
import { addNoteTemplates } from './notes.ts';
import { addAssembly } from './parts.ts';
import { addDrivers, addPersons, type DemoPerson, demoPersons } from './persons.ts';
import { addDriveFiles, addLapSequences, addRunPlans } from './planning.ts';
import { addBop, addPointsSystems } from './regulations.ts';
import { addReports } from './reports.ts';
import { addRunSheetStyles } from './run-sheet-styles.ts';
import { addRunSheets } from './run-sheets.ts';
import { addServices } from './services.ts';
import { addPackages, addSetup, addSetupOverview, addSetupSheetStyle } from './setups.ts';
import { addSimulationLayouts } from './simulation-layout.ts';
import { addLogLines, addSimResults } from './simulations.ts';
import { addStandings } from './standings.ts';
import { writeTimingFile } from './timing-file.ts';
import { addTracks, type Tracks } from './tracks.ts';
import { addTyres } from './tyres.ts';
import { addWeather } from './weather.ts';
import { addConversations, addJobLists, addTimeSheets } from './work.ts';

/** `files` is the folder of uploaded files. */
type Server = Pick<Context, 'schema' | 'store'> & { files?: string };
type Persons = Record<DemoPerson, string>;

/** What both championships use. */
interface Shared {
  master: MasterData;
  persons: Persons;
  tracks: Tracks;
  points: object;
  files?: string;
}

/**
 * Makes a new object, so that the claims set later do not end up on the server object passed in.
 */
const contextOf = (server: Server): Context => ({ ...server, claims: null, address: '' });

/** Somebody to sign in as, and nothing else. */
export function addDemoPersons(server: Server) {
  server.store.transaction(() => addPersons(startDemo(contextOf(server), new Date())));
}

/** Fills an empty store with two championships whose events go on around `now`. */
export function addDemoData(server: Server, now = new Date()) {
  server.store.transaction(() => {
    const demo = startDemo(contextOf(server), now);
    const master = addMasterData(demo.add);
    // The persons take the id of their team, so the master data must be there before them.
    const persons = addPersons(demo, master.teams.gt);
    // From here on records are written by somebody.
    demo.context.claims = { sub: persons.tom };
    giveStyles(demo, persons);
    addNoteTemplates(demo);
    addSetupOverview(demo);
    addJobLists(demo, persons);
    addTimeSheets(demo, persons, master);
    addConversations(demo, persons);
    const tracks = addTracks(demo.add);
    const shared = { master, persons, tracks, points: addPointsSystems(demo), files: server.files };
    // The first event serves as the past one and the second as the one going on. Only the events
    // of the GT series are used further down.
    const [past, event] = addChampionship(demo, 'gt', shared);
    addChampionship(demo, 'formula', shared);
    addLayouts(demo, event);
    addSimulationLayouts(demo);
    addBopLayout(demo);
    addLogLines(demo, persons.tom);
    // Takes the second session of the event, so the event needs at least two.
    writeTimingFile(demo, event.sessions[1].id, server.files);
    addReports(demo, { event: past, persons, master, files: server.files });
    addNewCar(demo, { tracks, persons, master });
  });
}

function giveStyles(demo: Demo, persons: Persons) {
  const styles = addRunSheetStyles(demo);
  // Roles without an entry here fall back on the race engineer's style below.
  const byRole: Partial<Record<string, string>> = {
    TYRE_ENGINEER: styles['Tyre engineer'],
    MECHANIC: styles.Mechanic,
    WORKSHOP_MANAGEMENT: styles.Mechanic,
    DRIVER: styles['Laps only'],
  };
  for (const [username, { role }] of Object.entries(demoPersons)) {
    update(demo.context, 'Person', persons[username as DemoPerson], {
      defaultRunSheetStyleID: byRole[role] ?? styles['Race engineer'],
      defaultRunSheetCompareStyleID: styles['Laps only'],
    });
  }
}

/**
 * Builds one championship from its series down to the runs of its cars, and returns its events.
 * The steps depend on each other: events take the cars, run sheets take the events, and simulation
 * results take the runs and the drive files.
 */
function addChampionship(demo: Demo, key: 'gt' | 'formula', shared: Shared) {
  const { master, persons, tracks, points, files } = shared;
  const series = seriesTable[key];
  const { raceSeriesID, seasonID } = addSeries(demo, series, points);
  const cars = addCars(demo, key, seasonID, shared);
  const events = addEvents(demo, tracks, series, seasonID, cars);
  const [, event] = events;
  addStandings(demo, key, cars, events);
  addWeather(demo, events, `${series.shortName.toLowerCase()}-1`);
  addServices(demo, event, { id: raceSeriesID, shortName: series.shortName });
  if (!series.isElectric) addBop(demo, event);
  addLapSequences(demo, raceSeriesID, series.isElectric);
  const driveFileIDs = addDriveFiles(demo, event, master);

  const chassis = addChassisSpec(demo, key === 'gt' ? 'Halden H24 GT' : 'Halden HE3', series.shortName, master);
  addSetupSheetStyle(demo, chassis, persons.marta);
  addPackages(demo, chassis, master.teams[key]);
  // Adds the records car by car and keeps the last run of each for the issues below.
  const lastRuns = cars.map((car) => {
    const chassisAssemblyID = addAssembly(demo, car, series.cars[car.place].chassisNumber, chassis, master);
    // A setup is made for a run, so it comes from a callback while the run sheets are being added.
    // The assembly must exist by then, as the setup takes its id.
    const runs = addRunSheets(demo, car, events, (run) => addSetup(demo, { car, chassis, chassisAssemblyID, run }));
    runs.forEach(({ id }, index) => {
      // The last two runs do not count as old: of ten runs, 0 to 7 have their jobs done, while 8
      // and 9 can keep open ones.
      addJobs(demo, id, persons, index, index < runs.length - 2);
    });
    // Only the second GT car gets contradicting links; the issues below use the first car.
    if (key === 'gt' && car.place === 1) addDisagreements(demo, runs);
    const last = runs[runs.length - 1];
    addSimResults(demo, event, runs, { driveFileIDs, requesterID: persons.tom });
    addRunPlans(demo, car, event, master);
    return last;
  });
  if (key !== 'gt') return events;
  const [{ contestantID }] = cars;
  const where = { raceSeriesID, seasonID, eventID: event.id, runSheetID: lastRuns[0].id, contestantID };
  addIssues(demo, where, persons, master, files);
  const [chassisID] = demo.context.store.get('Contestant', contestantID)?.chassisIDs ?? [];
  addCarModels(demo, persons.tom, { chassisID, chassisSpecID: chassis.id });
  return events;
}

function addCars(demo: Demo, key: 'gt' | 'formula', seasonID: string, { master, persons }: Shared): Car[] {
  const { cars, isElectric } = seriesTable[key];
  const teamID = master.teams[key];
  // The demo driver goes in front and so ends up in the first car.
  const drivers = [...(key === 'gt' ? [persons.luca] : []), ...addDrivers(demo, key, teamID)];
  const perCar = drivers.length / cars.length;
  return cars.map((record, place) => {
    // `slice` cuts fractions off, so an uneven number leaves nobody out: five drivers for two cars
    // make 2.5 per car, and the first gets two, the second three.
    const driverIDs = drivers.slice(perCar * place, perCar * (place + 1));
    // The worn-out set is listed on the contestant but left out of the returned car, so later
    // steps are handed only the other sets.
    const { tyreSets, spares, wornOut } = addTyres(demo, record.startNumber, master);
    const contestantID = demo.add('Contestant', {
      ...record,
      seasonID,
      driverIDs,
      tyreSetIDs: [...tyreSets, wornOut].map(({ id }) => id),
      tyreIDs: [...[...tyreSets, wornOut].flatMap(({ tyreIDs }) => tyreIDs), ...spares],
      teamID,
      manufacturerID: master.manufacturers.Halden,
      eligibleForPoints: true,
    });
    // The demo persons belong to the other team, and would be locked out of this one's runs.
    const runTeamID = isElectric ? undefined : teamID;
    return { place, isElectric, contestantID, runTeamID, driverIDs, engineerID: persons.tom, tyreSets, spares };
  });
}
