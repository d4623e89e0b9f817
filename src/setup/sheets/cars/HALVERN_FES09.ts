/*
 * Describes the setup sheet and run table of an electric car as data. Values, table rows and the
 * last row that such cars have in common come from `electricCar.ts`, and this car adds its own to
 * them. Many parts are chosen as a specification, so their cells hold an object with its path
 * instead of a plain path.
 */
import type { Block, Car, Group, Row } from '../car.ts';
import { steeringWheel } from '../options/systems.ts';
import { block } from '../parts/block.ts';
import { bumpStop } from '../parts/bumpStop.ts';
import { electricCarRows, electricCarValues, lastRow, pedals } from '../parts/electricCar.ts';
import { ballasts } from '../parts/named-blocks.tsx';

const corner = (at: string, title: string): Block => {
  // Tells the axle by the start of the path, so `at` must be a corner's path such as `frontLeft`;
  // the title plays no part.
  const isFront = at.startsWith('front');
  // Only the rear has a shim for the toe, so the front row leaves that cell out.
  const rows: readonly Row[] = [
    ['Camber / shim', 'suspension.aCamber', 'suspension.hCamberShim'],
    isFront ? ['Toe', 'suspension.xToe'] : ['Toe / shim', 'suspension.xToe', 'suspension.hToeShim'],
    ['Caster / build', 'suspension.aCaster', 'suspension.aCasterMeasurement'],
  ];
  // Made for each corner but placed only at the front; see the spread at the end of the groups.
  const ducts: Group = {
    rows: [['Brake Ducts / Blanking', 'brake.BBrakeDuctEnabled', 'brake.rBrakeDiscBlanking']],
  };
  // Spreading an empty list adds nothing, so a rear corner ends with its spring and has no empty
  // group.
  return {
    at,
    title,
    groups: [
      { rows },
      { rows: [['Damper', { specification: 'damper.specification' }]] },
      bumpStop,
      { rows: [['Spring', { specification: 'spring.specification' }]] },
      ...(isFront ? [ducts] : []),
    ],
  };
};

/**
 * Ride height is kept per axle, so it stands in the middle column and not in the corners.
 */
const sheet: Car['sheet'] = [
  [
    [corner('frontLeft', 'Front Left'), corner('rearLeft', 'Rear Left')],
    [
      block(
        'Front',
        ['Ride Height', 'front.hRide'],
        ['FARB', { specification: 'front.antiRollBar.specification' }],
        ['Int. Kinematics', { specification: 'front.kinematicsInternalSpec' }],
        ['Ext. Kinematics', 'front.kinematics.name'],
      ),
      pedals('Pedals'),
      block(
        'Rear',
        ['Ride Height', 'rear.hRide'],
        ['RARB', { specification: 'rear.antiRollBar.specification' }],
        ['Kinematics', { specification: 'rear.kinematicsExternalSpec' }],
      ),
      ballasts([
        ...['Front', 'Rear', 'Driver', 'Seatshell+Insert', 'Seat', 'Bib'],
        ...['Casing Front', 'Casing Side', 'Casing Mid', 'Casing Rear'],
      ]),
    ],
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  lastRow('Blanking RESS / PU', ['Diff', { specification: 'powertrain.differentialSpec' }]),
];

/**
 * The toe entry comes after the spread and so wins over a shared one for the same path. In the two
 * spring rows `front` and `rear` serve as the two halves of the row and hold the left and the
 * right spring of one axle.
 */
export const HALVERN_FES09: Car = {
  values: {
    ...electricCarValues,
    'corner.suspension.xToe': { decimals: 2 },
  },
  systems: steeringWheel,
  table: {
    rows: electricCarRows([
      {
        title: 'FSPR',
        front: [{ specification: 'frontLeft.spring.specification' }],
        rear: [{ specification: 'frontRight.spring.specification' }],
      },
      {
        title: 'RSPR',
        front: [{ specification: 'rearLeft.spring.specification' }],
        rear: [{ specification: 'rearRight.spring.specification' }],
      },
      {
        title: 'ARB F',
        front: [
          { specification: 'front.antiRollBar.specification' },
          { specification: 'front.kinematicsInternalSpec' },
        ],
      },
      { title: 'ARB R', front: [{ specification: 'rear.antiRollBar.specification' }] },
    ]),
  },
  sheet,
};
