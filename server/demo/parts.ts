/*
 * Builds a car out of its assemblies and fills them with parts, adding spares that belong to no
 * assembly. The chassis assembly comes first, then addSuspension hangs axles and corners under it
 * and answers a lookup, by which each fitted part finds its parent. The table of kinds drives the
 * rest and is matched to the specifications of the chassis by position alone. Contestant, chassis
 * specification and master data must exist before.
 */
import { update } from '../write.ts';
import { type Demo, mm } from './add.ts';
import type { Car } from './championship.ts';
import type { ChassisSpec } from './chassis.ts';
import { addFindings } from './inspections.ts';
import type { MasterData } from './master-data.ts';

const CORNERS = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];

/**
 * One entry stands for a whole set of parts: one for each location, and the spare.
 */
interface Kind {
  /** A part type. */
  type: string;
  /**
   * Goes into names and references, and into the keys of OLDER.
   */
  partNumber: string;
  /**
   * Reading locations. Apart from SINGLE, LEFT and RIGHT they begin with the corner, from which
   * addSuspension finds the assembly.
   */
  locations: string[];
  /** What it has run before this season (m). */
  before: number;
  /**
   * Must be one of the manufacturer names in the master data, as the id is looked up by it.
   */
  manufacturer: string;
  /** How it is adjusted. */
  adjusted?: object;
}

/** In the order of their specifications. */
const kinds: Kind[] = [
  {
    type: 'Brake disc',
    partNumber: 'BD-380',
    locations: CORNERS,
    before: 0,
    manufacturer: 'Corvane Brakes',
    adjusted: { value: mm(31.6) },
  },
  {
    type: 'Upright',
    partNumber: 'UP-112',
    locations: CORNERS,
    before: 1_450_000,
    manufacturer: 'Halden',
    adjusted: { value: 3 },
  },
  {
    type: 'Gearbox',
    partNumber: 'GB-06',
    locations: ['SINGLE'],
    before: 2_310_000,
    manufacturer: 'Halden',
    adjusted: { stringValue: '75W-90' },
  },
  {
    type: 'Wishbone',
    partNumber: 'WB-31',
    before: 1_180_000,
    manufacturer: 'Halden',
    locations: CORNERS.flatMap((corner) => [`${corner}_LOWER`, `${corner}_UPPER`]),
  },
  {
    type: 'Driveshaft',
    partNumber: 'DS-09',
    locations: ['LEFT', 'RIGHT'],
    before: 640_000,
    manufacturer: 'Halden',
  },
  { type: 'Damper', partNumber: 'N4', locations: CORNERS, before: 870_000, manufacturer: 'Norvik Dampers' },
];

/** Some parts have run longer than others of their kind, one of them too long. */
const OLDER: Record<string, number> = { 'DS-09 RIGHT': 1_620_000, 'WB-31 REAR_LEFT_LOWER': 2_140_000 };

/** What a car is complete with, beside its suspension. */
export const addAssemblyTemplate = ({ add }: Demo, name: string, { userEnums }: MasterData) =>
  add('AssemblyTemplate', {
    name: `${name}, ready to run`,
    description: 'Checked before the car leaves the workshop',
    requiredParts: kinds
      .slice(0, 3)
      .flatMap(({ type, locations }) =>
        locations.map((location) => ({ location, userEnumPartTypeID: userEnums.USER_ENUM_PART_TYPE[type] })),
      ),
  });

/** The car as it is built: its parts with their mileage, and one spare of each kind on the truck. */
export function addAssembly(demo: Demo, car: Car, name: string, chassis: ChassisSpec, master: MasterData) {
  const { add, now, context } = demo;
  const { userEnums, manufacturers, locations } = master;
  const chassisID = add('Chassis', {
    reference: name,
    specificationID: chassis.id,
    setupSheetStyle: 'FLEX',
    ballastPositions: ['floor', 'nose', 'seat'],
    decommissioned: false,
    type: 'Car',
  });
  // The contestant was added earlier without this chassis, so it is set now.
  update(context, 'Contestant', car.contestantID, { chassisIDs: [chassisID] });
  const assemblyID = add('AnyAssembly', {
    type: 'CHASSIS',
    name,
    reference: name,
    chassisSpecID: chassis.id,
    assemblyTemplateID: chassis.assemblyTemplateID,
    current: true,
    decommissioned: false,
    userEnumAssemblyTypeID: userEnums.USER_ENUM_ASSEMBLY_TYPE.Chassis,
    locationID: locations['Race truck 1'],
    // The rest is measured at the track.
    chassisMeasurements: [
      {
        chassisSpecMeasurementID: chassis.chassisMeasurementIDs[0],
        location: { coordinates: { x: 0.62, y: 0, z: 0.058 } },
      },
    ],
  });
  // Needs the id of the car's assembly, as the axles are hung under it.
  const parentOf = addSuspension(demo, assemblyID, name, chassis, master);
  // Has to line up with kinds: five custom specifications for disc, upright, gearbox, wishbone and
  // driveshaft, then the first damper. A new kind in the middle needs its specification at the
  // same position.
  const specificationIDs = [...chassis.customSpecIDs, chassis.damperSpecIDs[0]];
  // 60 days before now, in milliseconds.
  const beforeSeason = new Date(now.getTime() - 60 * 86_400_000).toISOString();

  // The locations of a kind are renamed to places, because locations already means the ids of
  // workshop and trucks.
  kinds.forEach(({ type, partNumber, before, manufacturer, adjusted, locations: places }, kind) => {
    const specificationID = specificationIDs[kind];
    // The places come first, so an index below their number means fitted. Only the first kind, the
    // brake discs, gets a scrapped one too: 0 to 3 are fitted, 4 is the spare, 5 is scrapped.
    [...places, 'SPARE', ...(kind ? [] : ['SCRAPPED'])].forEach((readingLocation, index) => {
      const isFitted = index < places.length;
      // Places on the car are not in this little table and fall through to In use.
      const status = { SPARE: 'Spare', SCRAPPED: 'Scrapped' }[readingLocation] ?? 'In use';
      // The number joins car and index: the spare disc of the car at place 0 is BD-380-14.
      const partID = add('Part', {
        displayName: `${type} ${partNumber}-${car.place + 1}${index}`,
        reference: `${name}-${partNumber}-${index}`,
        partNumber,
        description: type,
        specificationID,
        // Both teams race from the same truck.
        teamIDs: Object.values(master.teams),
        eligibleEventTypes: 'ALL',
        manufacturerID: manufacturers[manufacturer],
        manufacturerSerialNumber: `${kind + 1}${car.place + 1}0${index}`,
        userEnumPartTypeID: userEnums.USER_ENUM_PART_TYPE[type],
        partStatus: { userEnumPartStatusID: userEnums.USER_ENUM_PART_STATUS[status] },
        locationID: locations[status === 'Scrapped' ? 'Workshop' : 'Race truck 1'],
        currentlyInUse: isFitted,
        ...(status === 'Scrapped' && { notes: 'Cracked at the bell. **Not to be used any more.**' }),
      });
      // Keyed by part number and place: the right driveshaft starts with 1,620,000 m, the left
      // with the usual 640,000.
      const cumulativeValue = OLDER[`${partNumber} ${readingLocation}`] ?? before;
      // Written for fitted parts with some distance behind them. Brake discs start at 0 and get no
      // record.
      const record = { partID, trackingItemID: chassis.trackingItemID, notes: 'Run before this season' };
      if (isFitted && cumulativeValue)
        add('TrackingRecord', { ...record, type: 'OVERRIDE', date: beforeSeason, cumulativeValue, active: true });
      // Spare and scrapped parts end here: they exist as parts, without findings and without a
      // place in an assembly.
      if (!isFitted) return;
      addFindings(demo, partID, specificationID, index);
      const place = { parentID: parentOf(type, readingLocation), specificationID, readingLocation };
      // The measurement is added just for kinds that can be adjusted; spreading undefined adds
      // nothing.
      add('PartInstance', { ...place, partID, ...(adjusted && { measurements: [{ idx: 0, ...adjusted }] }) });
    });
  });
  return assemblyID;
}

/** The suspension is built on the bench, corner by corner. Answers in which assembly a part is. */
function addSuspension({ add }: Demo, carID: string, car: string, chassis: ChassisSpec, { userEnums }: MasterData) {
  const types = userEnums.USER_ENUM_ASSEMBLY_TYPE;
  // Without a parentID the assembly stands by itself, as the spare corner does.
  const build = (name: string, userEnumAssemblyTypeID: string, parentID?: string) =>
    add('AnyAssembly', {
      type: 'SUB_ASSEMBLY',
      name,
      reference: car,
      chassisSpecID: chassis.id,
      userEnumAssemblyTypeID,
      parentID,
      current: true,
      decommissioned: false,
    });
  // The keys are the beginnings of the reading locations, the words are for names and for the
  // assembly types.
  const axles = { FRONT: 'Front', REAR: 'Rear' };
  // Ids by FRONT, REAR and the four corners such as FRONT_LEFT. The spare corner is left out, so
  // no part can land in it.
  const built = new Map<string, string>();
  for (const [axle, words] of Object.entries(axles)) {
    // The axle goes first, because its two corners take it as their parent.
    const axleID = build(`${words} suspension`, types[`${words} corner`], carID);
    built.set(axle, axleID);
    for (const side of ['LEFT', 'RIGHT'])
      built.set(`${axle}_${side}`, build(`${words} ${side.toLowerCase()} corner`, types[`${words} corner`], axleID));
  }
  // A corner that waits on the bench.
  build('Spare front corner', types['Front corner']);
  return (type: string, place: string) => {
    // The places of a driveshaft are LEFT and RIGHT and name no corner, so both go to the rear
    // axle.
    if (type === 'Driveshaft') return built.get('REAR');
    // The first two words give the corner: REAR_LEFT_LOWER belongs to REAR_LEFT. Discs, uprights
    // and the gearbox hang directly on the car, which is also the answer if no corner matches.
    return (['Damper', 'Wishbone'].includes(type) && built.get(place.split('_').slice(0, 2).join('_'))) || carID;
  };
}
