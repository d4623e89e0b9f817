/*
 * Fills the shared Zelt sheet with this car's aero block and with ride height rows that also work
 * out the drop.
 */
import type { Car, Row } from '../car.ts';
import { options, wingPositions } from '../options/options.ts';
import { block } from '../parts/block.ts';
import { damperAdjusters } from '../parts/damperAdjusters.tsx';
import { measuredRideHeights } from '../parts/measuredRideHeights.ts';
import { chosenAntiRollBars, chosenAtCorners, ofCorners } from '../parts/table-entries.ts';
import { zeltSheet, zeltValues } from '../parts/zelt.ts';

/** The drop is measured from this height, in metres. */
const reference = { front: 0.153, rear: 0.331 };
/**
 * The second cell is computed from the stored height and has no path of its own. A front height of
 * 0.12 gives 0.153 - 0.12 = 0.033, which is 33 mm.
 */
const height = (end: 'front' | 'rear'): Row => [
  'Ride/Drop Height',
  `${end}.hRide`,
  {
    calculate(setup) {
      const stored = setup?.[end]?.hRide;
      // A missing height gives null instead of a false drop, while a stored 0 still counts as a
      // number.
      return typeof stored === 'number' ? reference[end] - stored : null;
    },
    unit: 'mm',
  },
];

const aero = block('Aero', ['aFlapF', 'aero.aFlapF', { text: 'Gurney' }, 'aero.hGurneyF']);

/**
 * Here the rear wing stores the name of the hole, and the angle is just part of the label,
 * starting at 2° for the first one.
 */
export const ZELT421: Car = {
  values: {
    ...zeltValues,
    'axle.hRide': { decimals: 1 },
    'aero.aFlapF': { options: options(3, 5, 7) },
    'aero.hGurneyF': { unit: 'number', options: options(['Off', 0], ['On', 1]) },
    'aero.NFlapR': {
      options: options(...wingPositions.map((hole, index) => [`${hole} - ${index + 2}°`, hole] as const)),
    },
  },
  table: {
    columns: [
      { title: 'WING / Gurney', front: ['aero.aFlapF', 'aero.hGurneyF'], rear: ['aero.NFlapR'] },
      chosenAntiRollBars('ARB'),
      measuredRideHeights('RH'),
      chosenAtCorners('Spring', 'spring'),
      ofCorners('Camber', 'suspension.aCamber'),
      ofCorners('Toe', 'suspension.xToe'),
      { title: 'Damper L B/R', front: [damperAdjusters('frontLeft')], rear: [damperAdjusters('rearLeft')] },
      { title: 'Damper R B/R', front: [damperAdjusters('frontRight')], rear: [damperAdjusters('rearRight')] },
    ],
  },
  sheet: zeltSheet(aero, height('front'), height('rear')),
};
