import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import {
  type Block,
  type CarValues,
  type Cell,
  chiefs,
  engineers,
  type Group,
  type Roles,
  type Row,
  type SheetRow,
} from '../car.ts';
import { dampers, twoWay } from '../options/dampers.ts';
import { options } from '../options/options.ts';
import { copiedValues } from './copiedValues.ts';
import { DamperGroup } from './DamperGroup.tsx';
import { masses } from './masses.tsx';
import { heightOf, isTooLow } from './measuredRideHeights.ts';

type Axle = 'front' | 'rear';
type Corner = `${Axle}${'Left' | 'Right'}`;

const koni = [dampers('Koni', twoWay, '0086')];
export const tatuusDampers = { front: koni, rear: koni };

const heldBy = (roles: Roles, at: string, ...values: readonly string[]): CarValues =>
  Object.fromEntries(values.map((value) => [`${at}.${value}`, { roles }]));

/** Chief engineers decide how the car is meant to be, and engineers measure how it is. */
export const tatuusValues: CarValues = {
  'axle.hRide': { decimals: 1 },
  ...heldBy(chiefs, 'axle', 'hRideRegulation'),
  ...heldBy(chiefs, 'corner.suspension', 'aCamber', 'aToe', 'xToe', 'aCaster', 'hBumpStopPacker', 'xBumpStopGap'),
  ...heldBy(engineers, 'corner.suspension', 'aCamberMeasurement', 'xCamberMeasurement'),
  ...heldBy(engineers, 'corner.suspension', 'xToeMeasurement', 'aCasterMeasurement'),
  ...heldBy(chiefs, 'corner.damper', 'manufacturer', 'spec', 'xDamperMax', 'NDamperBumpLS', 'NDamperReboundLS'),
  ...heldBy(chiefs, 'powertrain', 'MDiffPreloadCold', 'MDiffPreloadHot', 'aDiffRampDrive', 'aDiffRampCoast'),
  ...heldBy(chiefs, 'powertrain', 'NFrictionFaces'),
  ...heldBy(chiefs, 'massSetup', 'rWeightFTarget'),
  ...heldBy(chiefs, 'massOutOfGarage', 'rWeightFTarget'),
  'frontLeft.suspension.prouBracket': { options: options('FWD', 'RWD'), roles: chiefs },
  'frontLeft.suspension.prouPosition': { options: options(['Front', 'front'], ['Rear', 'rear']), roles: chiefs },
};

const toeDirection = (at: Corner) => (setup: CarSetup | null | undefined) => {
  const toe = setup?.[at]?.suspension?.xToeMeasurement;
  return typeof toe === 'number' ? `mm ${toe > 0 ? 'OUT' : 'IN'}` : 'mm';
};

/** A model without bump stops on its sheet copies none. */
const copied = copiedValues.filter((value) => !/^hRide|Measurement$/.test(value));

/** A corner, whose first and third row differ from car to car. */
export const tatuusCorner =
  (camber: Row, caster: Row, ...groups: readonly Group[]) =>
  (at: Corner, title: string, to?: Corner): Block => ({
    at,
    title,
    copies: to && { to, values: groups.length ? copied : copied.filter((value) => !value.startsWith('bumpStop')) },
    groups: [
      {
        rows: [
          camber,
          ['Toe / build', 'suspension.xToe', { value: 'suspension.xToeMeasurement', suffix: toeDirection(at) }],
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
    // At 0 nobody has measured yet.
    if (!stored) return stored;
    return value === 'hRideMeasurement' || axle === 'rear' ? heightOf[axle](stored) : stored + 0.079;
  },
  unit: 'mm',
  decimals: 1,
  warns: value === 'hRideMeasurement' ? isTooLow(axle) : undefined,
});

/** Ride heights and what is measured for them, and the spring. */
export const axleRows = (axle: Axle): readonly Row[] => [
  ['Min. Ride/Drop Height', `${axle}.hRideRegulation`, calculated(axle, 'hRideRegulation')],
  ['Ride/Drop height', calculated(axle, 'hRideMeasurement'), `${axle}.hRideMeasurement`],
  ['Spring / Preload', `${axle}.spring.kSpring`, `${axle}.spring.xSpringPreload`],
];

export const undertray: Row = [
  'UMP Bracket/Position',
  'frontLeft.suspension.prouBracket',
  'frontLeft.suspension.prouPosition',
];

/** The last row of the sheet: powertrain and weighings. */
export const lastRow = (powertrain: Block): SheetRow => [
  [powertrain],
  [masses('massSetup', 'Complete Car Setup Mass')],
  [masses('massOutOfGarage', 'Car & Driver (no fuel)')],
];
