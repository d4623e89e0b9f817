/*
 * Adds one more car from its specification to the laps it has driven. The specification comes
 * first, then what is tracked on it, the parts in their assembly and a setup sheet style; after
 * that an event with one session and two runs. Ids are handed from step to step, so the order
 * matters, and where two records point at each other the second link is set by update. Season,
 * tracks, persons and master data must exist before.
 */
import { copyAssembly } from '../operations/assemblies.ts';
import { update } from '../write.ts';
import type { Demo } from './add.ts';
import type { MasterData } from './master-data.ts';
import type { DemoPerson } from './persons.ts';
import type { Tracks } from './tracks.ts';

/**
 * Front before rear: addLayout cuts this list in the middle to get its two rows.
 */
const CORNERS = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];

/**
 * In milliseconds, as Date.UTC counts.
 */
const HOUR = 3_600_000;

interface NewCar {
  tracks: Tracks;
  persons: Record<DemoPerson, string>;
  master: MasterData;
}

/**
 * A car as its people make it by the screens, with what they fill in and no more: what it tracks has no unit but that of its
 * source, and nobody has timed its runs.
 */
export function addNewCar(demo: Demo, { tracks, persons, master }: NewCar) {
  const { add, context, now } = demo;
  const teamID = master.teams.gt;
  const name = 'Halden H25 GT';
  const reference = 'H25-001';
  // Added without its custom specifications, since these need its id first; they are filled in
  // further down.
  const chassisSpecID = add('AnySpecification', {
    type: 'CHASSIS',
    name,
    version: '0.1',
    decommissioned: false,
    simulationAvailable: false,
    measurements: { angles: 'DEGREES', lengths: 'MILLIMETRES', masses: 'KILOGRAMS', pressures: 'BAR' },
  });
  // The aliases are added while the record is being put together, so their ids exist when the
  // source is stored.
  const source = (record: object, aliases: object[]) =>
    add('TrackingSource', {
      ...record,
      chassisSpecID,
      sourceIDs: aliases.map((alias) => add('TrackingSourceAlias', alias)),
    });
  const distanceID = source({ name: 'RunDistance', displayUnit: 'KILOMETRES', NDecimals: 1 }, [
    { aliasType: 'Manual', aliasString: 'odometer' },
    { aliasType: 'RunDistance', aliasString: 'mileage' },
  ]);
  const timeID = source({ name: 'RunTime', displayUnit: 'HOURS' }, [{ aliasType: 'RunTime', aliasString: 'laps' }]);

  // The item is spread last and may replace any of the defaults.
  const tracked = (specificationID: string, item: object) =>
    add('TrackingItem', {
      specificationID,
      active: true,
      resettable: true,
      cumulativeCalculation: true,
      operator: 'GREATER_THAN',
      ...item,
    });
  // The critical value is twice the warning: 4,000,000 for an upright warned about at 2,000,000.
  // Answers both ids, because the setup sheet needs the pair to address a mileage.
  const custom = (record: object, warning: number) => {
    const id = add('AnySpecification', { type: 'CUSTOM', chassisSpecID, decommissioned: false, ...record });
    const limits = { warningCumulativeValue: warning, criticalCumulativeValue: 2 * warning };
    return { id, itemID: tracked(id, { name: 'RunDistance', trackingSourceID: distanceID, ...limits }) };
  };
  const upright = custom({ name: 'Upright', readingsRequired: 'CORNERS' }, 2_000_000);
  const gearbox = custom({ name: 'Gearbox', readingsRequired: 'SINGLE' }, 50_000);
  // A second item on the gearbox, in seconds: 20 hours are 72,000. It has no critical value, and
  // its id is not kept.
  tracked(gearbox.id, { name: 'Running time', trackingSourceID: timeID, warningCumulativeValue: 20 * 3600 });
  // Closes the circle between the chassis specification and the two that refer to it.
  update(context, 'AnySpecification', chassisSpecID, { customSpecIDs: [upright.id, gearbox.id] });

  const chassisID = add('Chassis', { reference, type: 'Car', setupSheetStyle: 'FLEX' });
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS', name: reference, reference, chassisSpecID });
  // Each entry is specification, place and a short sign for the reference.
  const parts = [...CORNERS.map((place) => [upright.id, place, 'UP']), [gearbox.id, 'SINGLE', 'GB']];
  // The index runs on over both kinds, so the references go from H25-001-UP-0 to H25-001-UP-3 and
  // end with H25-001-GB-4.
  parts.forEach(([specificationID, readingLocation, kind], index) => {
    const part = { reference: `${reference}-${kind}-${index}`, specificationID, eligibleEventTypes: 'ALL' };
    const partStatus = { userEnumPartStatusID: master.userEnums.USER_ENUM_PART_STATUS['In use'] };
    const partID = add('Part', { ...part, partStatus, teamIDs: [teamID] });
    add('PartInstance', { parentID: assemblyID, partID, specificationID, readingLocation });
  });
  addLayout(demo, { name, chassisSpecID, authorID: persons.marta, upright, gearbox });

  // It was tried out at the end of last season, away from the cars that race.
  const [season] = context.store.all('Season');
  // Months count from 0, so 10 is November: the 20th, 9:00 UTC, in the year before now.
  const start = Date.UTC(now.getUTCFullYear() - 1, 10, 20, 9);
  // Hours from the start of the session; at(-1) is 8:00 and at(9) is 18:00, so the event encloses
  // the session from 9:00 to 17:00.
  const at = (hours: number) => new Date(start + hours * HOUR).toISOString();
  const contestantID = add('Contestant', {
    startNumber: '25',
    color: '#64748b',
    class: 'TEST',
    seasonID: season._id,
    teamID,
    driverIDs: [persons.luca],
    chassisIDs: [chassisID],
  });
  const { id: trackID, layoutIDs } = tracks.sereno;
  const eventID = add('Event', {
    name: 'Winter test',
    eventType: 'Test',
    seasonID: season._id,
    trackID,
    trackLayoutIDs: layoutIDs,
    tEventStart: at(-1),
    tEventEnd: at(9),
    contestants: [{ _id: contestantID, driverIDs: [persons.luca] }],
  });
  const sessionID = add('Session', {
    name: 'Test',
    shortName: 'T',
    sessionType: 'Test',
    eventID,
    tSessionStart: at(0),
    tSessionEnd: at(8),
  });
  // Spread into both the setup and the run sheet, so that the two agree on who drove and who
  // engineered.
  const crew = { contestantID, teamID, driverID: persons.luca, engineerID: persons.tom };
  let prevRunSheetID: string | undefined;
  // The index starts at 0 and picks the title; the stored run numbers are one higher. This gives a
  // Shakedown of 3 laps and a Long run of 8.
  for (const [NRun, laps] of [3, 8].entries()) {
    const title = ['Shakedown', 'Long run'][NRun];
    const setup = { title, chassisSpecID, chassisID, setupSheetStyle: 'FLEX' };
    const setupID = add('CarSetup', { ...setup, ...crew });
    // The setup refers to a copy made for it, not to the assembly the car was built as.
    const { _id: chassisAssemblyID } = copyAssembly(context, assemblyID, { carSetupID: setupID });
    const run = { info: title, sessionID, setupID, prevRunSheetID, NRun: NRun + 1, NRunTiming: NRun + 1 };
    const runSheetID = add('RunSheet', { ...run, ...crew });
    // The run sheet needs the setup id and the other way round, so the setup is completed
    // afterwards.
    update(context, 'CarSetup', setupID, { runSheetID, chassisAssemblyID });
    // Links the runs forward as well; the first run has none before it and skips this.
    if (prevRunSheetID) update(context, 'RunSheet', prevRunSheetID, { nextRunSheetID: runSheetID });
    prevRunSheetID = runSheetID;
    for (let NLapRun = 1; NLapRun <= laps; NLapRun++) {
      // Half a second faster with each lap: 118.9 on the first, 115.4 on the eighth.
      const lap = { NLapRun, lapType: NLapRun === 1 ? 'OUT' : 'PUSH', tLapManual: 119.4 - NLapRun / 2 };
      add('Lap', { ...lap, runSheetID });
    }
  }
}

/**
 * The item is the one for the distance, as made by custom.
 */
interface TrackedSpec {
  id: string;
  itemID: string;
}

interface Layout {
  name: string;
  chassisSpecID: string;
  authorID: string;
  upright: TrackedSpec;
  gearbox: TrackedSpec;
}

/** What its parts have run stands on the setup sheet, too. */
function addLayout({ add }: Demo, { name, chassisSpecID, authorID, upright, gearbox }: Layout) {
  // A label followed by one input for each place. The key has to name the specification, the item
  // and the place in this order, like the tracking paths of the setup comparison.
  const row = (label: string, { id, itemID }: TrackedSpec, places: string[]) => ({
    items: [
      { type: 'LABEL', label, colSpan: 1 },
      ...places.map((place) => ({ type: 'INPUT', fieldKey: `tracking.${id}.${itemID}.${place}`, colSpan: 1 })),
    ],
  });
  const rows = [
    row('Uprights front', upright, CORNERS.slice(0, 2)),
    row('Uprights rear', upright, CORNERS.slice(2)),
    row('Gearbox', gearbox, ['SINGLE']),
  ];
  // Becomes the first block, at x 0; the mileage below stands beside it at x 3, each 3 wide.
  const life = { title: 'Parts', type: 'CUSTOM', groups: [{ header: 'Mileage', rows }] };
  const mileage = { title: 'Mileage', type: 'MILEAGE', mileageConfig: { showManualInput: true } };
  add('SetupSheetStyle', {
    name: `${name} test`,
    type: 'FULL',
    chassisSpecID,
    authorID,
    isPublic: true,
    targetEventType: 'ANY',
    targetRoles: [],
    targetUserIDs: [],
    blocks: [life, mileage].map((tab, index) => ({ tabs: [tab], x: 3 * index, y: 0, width: 3, height: 1 })),
  });
}
