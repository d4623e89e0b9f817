import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import {
  type Block,
  type CarValues,
  type Cell,
  chiefs,
  engineers,
  type Group,
  type Row,
  type SheetRow,
} from '../car.ts';
import { dampers, twoWay } from '../options/dampers.ts';
import { options } from '../options/options.ts';
import { copiedValues } from './copiedValues.ts';
import { DamperGroup } from './DamperGroup.tsx';
import { massesWithTargetOf } from './masses.tsx';
import { heightOf, isTooLow } from './measuredRideHeights.ts';

type Axle = 'front' | 'rear';
type Corner = `${Axle}${'Left' | 'Right'}`;

/** Typed by chief engineers only, or by engineers; the others read it. */
export const chief = (value: string) => ({ value, roles: chiefs });
export const engineer = (value: string) => ({ value, roles: engineers });

const koni = [dampers('Koni', twoWay, '0086')];
export const tatuusDampers = { front: koni, rear: koni, roles: chiefs };

export const tatuusValues: CarValues = {
  'axle.hRide': { decimals: 1 },
  'frontLeft.suspension.prouBracket': { options: options('FWD', 'RWD') },
  'frontLeft.suspension.prouPosition': { options: options(['Front', 'front'], ['Rear', 'rear']) },
};

const toeDirection = (at: Corner) => (setup: CarSetup | null | undefined) => {
  const toe = setup?.[at]?.suspension?.xToeMeasurement;
  return typeof toe === 'number' ? `mm ${toe > 0 ? 'OUT' : 'IN'}` : 'mm';
};

/** A corner, whose first and third row differ from car to car. */
export const tatuusCorner =
  (camber: Row, caster: Row, ...groups: readonly Group[]) =>
  (at: Corner, title: string, to?: Corner): Block => ({
    at,
    title,
    copies: to && { to, values: copiedValues.filter((value) => !/^hRide|Measurement$/.test(value)) },
    groups: [
      {
        rows: [
          camber,
          [
            'Toe / build',
            chief('suspension.xToe'),
            { ...engineer('suspension.xToeMeasurement'), suffix: toeDirection(at) },
          ],
          caster,
          ['Shims camber / pushrod', 'suspension.hCamberShim', 'suspension.hPushRodShim'],
        ],
      },
      { View: DamperGroup },
      ...groups,
    ],
  });

const calculated = (axle: Axle, value: 'hRideRegulation' | 'hRideMeasurement'): Cell => ({
  // A height and its drop are as far from the reference, whichever way one looks.
  calculate(setup) {
    const stored = setup?.[axle]?.[value];
    if (typeof stored !== 'number') return stored;
    return value === 'hRideMeasurement' || axle === 'rear' ? heightOf[axle](stored) : stored + 0.079;
  },
  unit: 'mm',
  decimals: 1,
  warns: value === 'hRideMeasurement' ? isTooLow(axle) : undefined,
});

/** Ride heights and what is measured for them, and the spring. */
export const axleRows = (axle: Axle): readonly Row[] => [
  ['Min. Ride/Drop Height', chief(`${axle}.hRideRegulation`), calculated(axle, 'hRideRegulation')],
  ['Ride/Drop height', calculated(axle, 'hRideMeasurement'), `${axle}.hRideMeasurement`],
  ['Spring / Preload', `${axle}.spring.kSpring`, `${axle}.spring.xSpringPreload`],
];

export const undertray: Row = [
  'UMP Bracket/Position',
  chief('frontLeft.suspension.prouBracket'),
  chief('frontLeft.suspension.prouPosition'),
];

/** The last row of the sheet: powertrain and weighings. */
export const lastRow = (powertrain: Block): SheetRow => [
  [powertrain],
  [massesWithTargetOf(chiefs, 'massSetup', 'Complete Car Setup Mass')],
  [massesWithTargetOf(chiefs, 'massOutOfGarage', 'Car & Driver (no fuel)')],
];
