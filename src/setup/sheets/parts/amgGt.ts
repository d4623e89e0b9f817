/*
 * Describes blocks of a setup sheet as data: a row is a label followed by paths into the setup,
 * fixed texts or functions of the setup. `middle` puts together what stands between the corners,
 * takes the label of the rear spring's row from its caller, and ends with `aeroPackage` and
 * `files`. `powertrain` and `carInfo` are not part of it, so a sheet places them itself.
 */
import type { Block, Row } from '../car.ts';
import { block } from './block.ts';
import { systems } from './named-blocks.tsx';
import { brakePressures } from './rearBrakePressure.ts';

/**
 * A constant has to be set before it is called, so this stands above `files` and `carInfo`, which
 * use it while the module loads.
 */
const system = (name: string) => `systemsConfigValues.${name}`;

/**
 * A name is both the label of its row and the start of its paths: "ECU" leads to
 * `systemsConfigValues.ECUPST`, `ECUID` and `ECUFileName`. Changing a label here would point its
 * fields at other values.
 */
const files: Block = {
  ...block(
    'Systems',
    ['', { text: 'PST' }, { text: 'ID' }, { text: 'File' }],
    ...['ECU', 'PowerBox', 'VCU', 'ABS', 'Gearbox', 'Clutch'].map(
      (name): Row => [name, system(`${name}PST`), system(`${name}ID`), system(`${name}FileName`)],
    ),
    // Their first field is a label of people's own.
    ...['misc1', 'misc2', 'misc3'].map(
      (name): Row => ['', ...['Label', 'PST', 'ID', 'FileName'].map((part) => system(`${name}${part}`))],
    ),
  ),
  isClosed: true,
};

/**
 * Already part of `middle`; a sheet that places it as well would show it twice.
 */
export const aeroPackage = block('Aero', ['Aero Package / Wing', 'aero.aeroPackage', 'aero.aFlapR']);

/** What stands between the corners of these cars. */
export const middle = (rearSpring: string): readonly Block[] => [
  block('Aero', ['Splitter Height / Angle', 'aero.hSplitterF', 'aero.aSplitterF']),
  block(
    'Front',
    ['Minimum Ride Height', 'front.hRide'],
    ['Front Spring / Helper', 'front.spring.kSpring', 'front.spring.kHelperSpring'],
    ['FARB', 'front.antiRollBar.name', 'front.antiRollBar.position'],
    ['Kinematics', 'front.kinematics.name'],
  ),
  block(
    'Brake System',
    ['', { text: 'Front' }, { text: 'Rear' }],
    ['Master Cylinder', 'brakeSystem.masterCylinderFSpec', 'brakeSystem.masterCylinderRSpec'],
    ['Brake Pad Spec', 'brakeSystem.brakePadFSpec', 'brakeSystem.brakePadRSpec'],
    ['Brake Disc Spec', 'brakeSystem.brakePadFManufacturer', 'brakeSystem.brakePadRManufacturer'],
    ['Brake Balance', 'brakeSystem.rBrakeF', { text: brakePressures }],
  ),
  systems(['ABS', 'TC', 'EngineMapping']),
  block(
    'Rear',
    ['Minimum Ride Height', 'rear.hRide'],
    [rearSpring, 'rear.spring.kSpring', 'rear.spring.kHelperSpring'],
    ['RARB', 'rear.antiRollBar.name', 'rear.antiRollBar.position'],
  ),
  aeroPackage,
  files,
];

/**
 * The rows of the caller come before the fixed ones; without any, the block begins with the
 * blanking.
 */
export const powertrain = (...first: readonly Row[]): Block =>
  block(
    'Powertrain',
    ...first,
    ['Blanking Engine / Gearbox', 'powertrain.hEngineBlanking.main', 'powertrain.hGearboxBlanking.main'],
    ['Diff Ramps drive / coast', 'powertrain.aDiffRampDrive', 'powertrain.aDiffRampCoast'],
    ['Diff Preload Cold / Hot', 'powertrain.MDiffPreloadCold', 'powertrain.MDiffPreloadHot'],
    ['Diff Faces', 'powertrain.NFrictionFaces'],
  );

export const carInfo = block(
  'Car Info',
  ['Engine ID', 'info.engineID'],
  ['Gearbox ID', 'info.gearboxID'],
  ['RaceCon Version', system('raceConVersion')],
  ['Darab Version', system('darabVersion')],
  ['ABS Version', system('absVersion')],
);
