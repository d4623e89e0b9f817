import { update } from '../write.ts';
import { type Demo, mm } from './add.ts';
import type { Car } from './championship.ts';
import type { ChassisSpec } from './chassis.ts';
import type { MasterData } from './master-data.ts';

const CORNERS = ['FRONT_LEFT', 'FRONT_RIGHT', 'REAR_LEFT', 'REAR_RIGHT'];

/** Part type, number, where it sits, how it is adjusted, and what it has run before this season (m). */
const parts = [
  {
    ...{ type: 'Brake disc', partNumber: 'BD-380', locations: CORNERS, before: 0, manufacturer: 'Corvane Brakes' },
    adjusted: { value: mm(31.6) },
  },
  {
    ...{ type: 'Upright', partNumber: 'UP-112', locations: CORNERS, before: 1_450_000, manufacturer: 'Halden' },
    adjusted: { value: 3 },
  },
  {
    ...{ type: 'Gearbox', partNumber: 'GB-06', locations: ['SINGLE'], before: 2_310_000, manufacturer: 'Halden' },
    adjusted: { stringValue: '75W-90' },
  },
];

/** What a car is complete with. */
export const addAssemblyTemplate = ({ add }: Demo, name: string, { userEnums }: MasterData) =>
  add('AssemblyTemplate', {
    name: `${name}, ready to run`,
    description: 'Checked before the car leaves the workshop',
    requiredParts: parts.flatMap(({ type, locations }) =>
      locations.map((location) => ({ location, userEnumPartTypeID: userEnums.USER_ENUM_PART_TYPE[type] })),
    ),
  });

/** The car as it is built: its parts with their mileage, and one spare of each kind on the truck. */
export function addAssembly(
  { add, now, context }: Demo,
  car: Car,
  name: string,
  chassis: ChassisSpec,
  master: MasterData,
) {
  const { userEnums, manufacturers, locations } = master;
  const chassisID = add('Chassis', {
    reference: name,
    specificationID: chassis.id,
    setupSheetStyle: 'FLEX',
    ballastPositions: ['floor', 'nose', 'seat'],
    decommissioned: false,
    type: 'Car',
  });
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
  parts.forEach(({ type, partNumber, before, manufacturer, adjusted, locations: places }, kind) => {
    const specificationID = chassis.customSpecIDs[kind];
    [...places, 'SPARE'].forEach((readingLocation, index) => {
      const isSpare = readingLocation === 'SPARE';
      const status = isSpare ? 'Spare' : 'In use';
      const mileage = isSpare ? 0 : before + 940_000;
      const partID = add('Part', {
        displayName: `${type} ${partNumber}-${car.place + 1}${index}`,
        reference: `${name}-${partNumber}-${index}`,
        partNumber,
        description: type,
        specificationID,
        // Both teams race from the same truck.
        teamIDs: Object.values(master.teams),
        manufacturerID: manufacturers[manufacturer],
        manufacturerSerialNumber: `${kind + 1}${car.place + 1}0${index}`,
        userEnumPartTypeID: userEnums.USER_ENUM_PART_TYPE[type],
        partStatus: { active: true, userEnumPartStatusID: userEnums.USER_ENUM_PART_STATUS[status] },
        locationID: locations['Race truck 1'],
        lifetimeMileage: mileage,
        currentlyInUse: !isSpare,
      });
      if (isSpare) return;
      add('TrackingRecord', {
        partID,
        trackingItemID: chassis.trackingItemID,
        chassisAssemblyID: assemblyID,
        type: 'VALUE',
        date: now.toISOString(),
        value: 940_000,
        cumulativeValue: mileage,
        active: true,
      });
      const place = { parentID: assemblyID, superParentID: assemblyID };
      const measurements = [{ idx: 0, ...adjusted }];
      add('PartInstance', { ...place, partID, specificationID, readingLocation, measurements });
    });
  });
  return assemblyID;
}
