/*
 * Describes the setup sheet and run table of a car whose sheet mixes stored values, chosen
 * specifications and calculated figures. Small helpers turn a corner, an axle or a system's name
 * into cells, and the sheet and the table share several of them, so the two show the same fields.
 * The ride heights are the exception: they are taken once from an empty setup when the module
 * loads, so nothing typed into a setup changes them.
 */
import { setupInputOf } from '../../xe/inputs.ts';
import type { Car, Cell, Row } from '../car.ts';
import { block } from '../parts/block.ts';
import { chassisCalculation } from '../parts/chassisCalculation.ts';
import { chosenAtCorners, ofCorners } from '../parts/table-entries.ts';
import { BrakeCylinders } from '../parts/xe/BrakeCylinders.tsx';
import { Calculation } from '../parts/xe/Calculation.tsx';
import { TotalMassField, WeightDistributionField } from '../parts/xe/MassFields.tsx';
import { tracking } from '../parts/xe/tracking.ts';

/**
 * The corner's letters complete the name of the result: 'FL' asks for `hPlatformFL`. They must
 * match the calculation's own names.
 */
const platform = (corner: string) => chassisCalculation(`hPlatform${corner}`, 0);
/**
 * Two cells, the specification and then the preload. The table uses the list as it is; the sheet
 * spreads two of them into one row, four cells in all.
 */
const differential = (powertrain: string): readonly Cell[] => [
  { specification: `${powertrain}.differentialSpec` },
  `${powertrain}.MDiffPreloadCold`,
];
/**
 * Also handed straight to `map`, which passes an index as well; a second parameter here would
 * receive it.
 */
const system = (name: string) => `systemsConfigValues.${name}`;

/**
 * Each switch is a coloured letter followed by its value, so the order matters: moving one cell
 * alone would put a value beside the wrong letter.
 */
const mapSwitches: readonly Cell[] = [
  ...[{ text: 'Y:', colour: '#fbbf24' }, system('switchYellow')],
  ...[{ text: 'R:', colour: '#ef4444' }, system('switchRed')],
  ...[{ text: 'G:', colour: '#22c55e' }, system('switchGreen')],
];
const steeringSwitches: readonly Cell[] = [
  ...[{ text: 'B:', colour: '#3b82f6' }, system('switchBlue')],
  ...[{ text: 'P:', colour: '#8b5cf6' }, system('switchPurple')],
];

/**
 * The order must match the heading row of 'Mechanical Setup', front left to rear right, because
 * the cells below are placed by position alone.
 */
const corners = ['frontLeft', 'frontRight', 'rearLeft', 'rearRight'];
/**
 * One row with the same value of the four corners: 'Toe' reads `frontLeft.suspension.xToe` first
 * and `rearRight.suspension.xToe` last.
 */
const ofEach = (label: string, value: string): Row => [label, ...corners.map((at) => `${at}.${value}`)];
/**
 * As `ofEach`, but for parts chosen as a specification, which need a cell object instead of a
 * path.
 */
const chosenAtEach = (label: string, element: string): Row => [
  label,
  ...corners.map((at) => ({ specification: `${at}.${element}.specification` })),
];

/**
 * Gives the left and right cell of one axle: 'front' leads to `frontLeft` and `frontRight`. The
 * capitals in the sides matter, since they complete the path.
 */
const dampers = (axle: string): readonly Cell[] =>
  ['Left', 'Right'].map((side) => ({ specification: `${axle}${side}.damper.specification` }));

/** Metres; the car is always calculated with these. */
const { hRide } = setupInputOf({});

/**
 * Most rows of 'Mechanical Setup' have four cells under the first headings; a second heading row
 * then starts the part that is given per axle. The functions for FRH/RRH take no setup and return
 * the fixed heights.
 */
const sheet: Car['sheet'] = [
  [
    [
      {
        title: 'System Config',
        groups: [
          {
            rows: [
              ['Power / Torque F | R', ...['powerMap', 'torqueLimitF', 'torqueLimitR'].map(system)],
              ['BBal', system('brakeBalanceMap')],
              ['PAS', system('pasLevel')],
              ['Map Switches:', ...mapSwitches],
              ['Steering Switches:', ...steeringSwitches],
              ['Brake Cylinder / Balance', 'brakeSystem.masterCylinderFSpec', 'brakeSystem.rBrakeF'],
            ],
          },
          { View: BrakeCylinders },
        ],
      },
      { View: Calculation },
    ],
    [
      block(
        'Mechanical Setup',
        // Their adjusters need the room of two.
        ['Damper Spec Front', ...dampers('front')],
        ['Damper Spec Rear', ...dampers('rear')],
        ['', { text: 'Front left' }, { text: 'Front right' }, { text: 'Rear left' }, { text: 'Rear right' }],
        ofEach('Toe', 'suspension.xToe'),
        ofEach('Camber', 'suspension.aCamber'),
        ofEach('Camber Shim', 'suspension.hCamberShim'),
        chosenAtEach('Spring', 'spring'),
        ofEach('Preload', 'spring.xSpringPreload'),
        ofEach('Crossover', 'spring.xSecondSpringTransition'),
        chosenAtEach('Bump Stop', 'bumpStop'),
        chosenAtEach('Droop Stop', 'droopStop'),
        ['', { text: 'Front' }, { text: 'Rear' }],
        ['FRH/RRH', { calculate: () => hRide.F, unit: 'mm' }, { calculate: () => hRide.R, unit: 'mm' }],
        [
          'External Geo',
          { specification: 'front.kinematicsExternalSpec' },
          { specification: 'rear.kinematicsExternalSpec' },
        ],
        ['Diff / Preload', ...differential('powertrainFront'), ...differential('powertrainRear')],
        ['Mass / WD', { View: TotalMassField }, { View: WeightDistributionField }],
        ['Ballast', 'mBallasts.mainBallast'],
      ),
    ],
  ],
  [[tracking]],
];

/**
 * The table is laid out by `rows`, not `columns`. Rows without a `rear`, such as the switches, use
 * only the front half, and they take the very lists the sheet uses, so a switch added there
 * appears in both.
 */
export const HALVERN_XE: Car = {
  values: {
    // It stays as it was typed.
    'brakeSystem.rBrakeF': { unit: 'text' },
    'systemsConfigValues.powerMap': { unit: 'number' },
  },
  table: {
    rows: [
      {
        title: 'Platform [mm]',
        front: [platform('FL'), platform('FR')],
        rear: [platform('RL'), platform('RR')],
      },
      ofCorners('Crossover', 'spring.xSecondSpringTransition'),
      chosenAtCorners('Damper Spec', 'damper'),
      ofCorners('Toe [mm]', 'suspension.xToe'),
      ofCorners('Camber [°]', 'suspension.aCamber'),
      chosenAtCorners('Spring', 'spring'),
      { title: 'Diff / Preload', front: differential('powertrainFront'), rear: differential('powertrainRear') },
      { title: 'Power/Torque', front: [system('powerMap')], rear: [system('torqueMap')] },
      { title: 'PAS', front: [system('pasLevel')] },
      {
        title: 'Map Switches:',
        front: mapSwitches,
      },
      {
        title: 'Steering Switches:',
        front: steeringSwitches,
      },
    ],
  },
  sheet,
};
