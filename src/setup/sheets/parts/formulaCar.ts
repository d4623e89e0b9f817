/*
 * Describes the corners, the middle and the last row of a sheet as data, for cars that share most
 * of their layout. What differs comes in as arguments: the label of the tyre pressure, the rows of
 * the brakes, the path of the steering arm, further rows for the rear and the row of the blanking.
 * Paths in `cornerGroups` lack the corner, as in 'suspension.aCamber', while those in `middle` and
 * `lastRow` are complete, so rows can't be moved between them as they are.
 */
import type { Block, Group, Row, SheetRow } from '../car.ts';
import { block } from './block.ts';
import { DamperGroup } from './DamperGroup.tsx';
import { ballasts } from './named-blocks.tsx';
import { weighings } from './weighings.ts';

/**
 * Marks a cell as read. Of each pair in a corner just one is marked: the caster but not its
 * measurement, and the measured height but not `hRide`. For the axles both heights are.
 */
const read = (value: string) => ({ value, isRead: true });

/** The groups of a corner of these cars. Caster and drop follow from what is measured. */
export const cornerGroups = (
  pressure: string,
  brakes: readonly Row[],
): readonly (Group | { View: typeof DamperGroup })[] => [
  {
    rows: [
      ['aCamberSetup', 'suspension.aCamber'],
      ['aToeSetup', 'suspension.xToe'],
      ['Caster / build', read('suspension.aCaster'), 'suspension.aCasterMeasurement'],
      ['RH / -drop', 'hRide', read('hRideMeasurement')],
    ],
  },
  { View: DamperGroup },
  {
    label: 'BumpStop',
    rows: [
      ['Spec / Gap', 'bumpStop.name', 'suspension.xBumpStopGap'],
      ['Droop Travel', 'suspension.xDroopStopGap'],
    ],
  },
  { rows: [[pressure, 'pTyreTarget']] },
  { label: 'Brakes', rows: [...brakes, ['Blanking Style', 'brake.brakeBlankingStyle']] },
];

/** What stands between the corners. The cars differ in how their steering and their rear are built. */
export const middle = (steeringArm: string, ...rear: readonly Row[]): readonly Block[] => [
  block('Aero', ['FiF', 'aero.frontFlapType'], ['aFlapFL', 'aero.aFlapFL', { text: 'aFlapFR' }, 'aero.aFlapFR']),
  block(
    'Front',
    ['Ride height', read('front.hRide'), { text: 'Drop height' }, read('front.hRideMeasurement')],
    ['Spring / Preload', 'front.spring.dSpring', 'front.spring.xSpringPreload'],
    ['FARB / Position', 'front.antiRollBar.name', 'front.antiRollBar.position'],
    ['Steering Arm', steeringArm],
    ['Steering Pinion', 'steering.steeringPinion'],
    ['Steering Ratio', read('steering.rSteerF')],
  ),
  block(
    'Brake System',
    ['', { text: 'Front' }, { text: 'Rear' }],
    ['Master Cylinder', 'brakeSystem.masterCylinderFSpec', 'brakeSystem.masterCylinderRSpec'],
  ),
  block(
    'Rear',
    ['Ride height', read('rear.hRide'), { text: 'Drop height' }, read('rear.hRideMeasurement')],
    ['Spring / Preload', 'rear.spring.kSpring', 'rear.spring.xSpringPreload'],
    ['RARB / Position', 'rear.antiRollBar.name', 'rear.antiRollBar.position'],
    ...rear,
  ),
  ballasts(['A', 'B', 'C (Tunnel)', 'D (Keel)']),
  block('Rear Aero', ['aFlapR', 'aero.aFlapR']),
];

/**
 * Puts two gears on one line: `gears(1, 4)` gives the label "Gear 1", its field, the text "Gear 4"
 * and its field. Called with 1 and 4, 2 and 5, 3 and 6, the gears read downwards, first on the
 * left and then on the right. The numbers also end the paths, as in
 * `powertrain.rGearRatios.gear4`.
 */
const gears = (left: number, right: number): Row => [
  `Gear ${left}`,
  `powertrain.rGearRatios.gear${left}`,
  { text: `Gear ${right}` },
  `powertrain.rGearRatios.gear${right}`,
];

/** The last row of the sheet: powertrain and weighings. */
export const lastRow = (blanking: Row): SheetRow => [
  [
    block(
      'Powertrain',
      ['EngineID', 'info.engineID', { text: 'GearboxID' }, 'info.gearboxID'],
      blanking,
      ['', { text: 'Diff' }],
      ['aDiffRampDrive', 'powertrain.aDiffRampDrive', { text: 'aDiffRampCoast' }, 'powertrain.aDiffRampCoast'],
      ['Friction Faces', 'powertrain.NFrictionFaces', { text: 'Diff Preload Cold' }, 'powertrain.MDiffPreloadCold'],
      ['', { text: 'Gears' }],
      gears(1, 4),
      gears(2, 5),
      gears(3, 6),
    ),
  ],
  ...weighings('FIA Mass', 'Back To Garage Mass'),
];
