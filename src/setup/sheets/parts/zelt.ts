import type { CarSetup } from '../../runtime/SetupContextProvider.tsx';
import type { Block, CarValues, Row, SheetRow } from '../car.ts';
import { options } from '../options/options.ts';
import { block } from './block.ts';
import { bumpStop } from './bumpStop.ts';
import { ballasts } from './named-blocks.tsx';
import { usualWeighings } from './weighings.ts';

type Setup = CarSetup | null | undefined;

export const zeltValues: CarValues = {
  'corner.suspension.xToe': { decimals: 2 },
  // The build of the caster is a length on these cars, and droop stops are counted in turns.
  'corner.suspension.aCasterMeasurement': { unit: 'mm' },
  'corner.suspension.xDroopStopGap': { unit: 'number' },
  'powertrain.rDropGear': { unit: 'number', options: options(['Short', '1'], ['Long', '2']) },
};

const corner = (at: string, title: string): Block => ({
  at,
  title,
  groups: [
    {
      rows: [
        ['Camber / shim', 'suspension.aCamber', 'suspension.hCamberShim'],
        ['Toe / shim', 'suspension.xToe', 'suspension.hToeShim'],
        ['Caster / build', 'suspension.aCaster', 'suspension.aCasterMeasurement'],
        ['Spring (Preload)', { specification: 'spring.specification' }],
        ['Droop Stop', { value: 'suspension.xDroopStopGap', suffix: 'turns' }],
      ],
    },
    { rows: [['Damper', { specification: 'damper.specification' }]] },
    bumpStop,
  ],
});

/** Metres by which the rear stands higher. A height of 0 is one that nobody has measured. */
function rakeOf(setup: Setup): number | null {
  const [front, rear] = [setup?.front?.hRide, setup?.rear?.hRide];
  if (typeof front !== 'number') return null;
  if (!front || !rear) return front && typeof rear !== 'number' ? null : 0;
  return rear - front;
}

/** Metres between the points at which the rake is measured. */
const WHEELBASE = 2.8;

const rearAero = block(
  'Rear Aero',
  ['aFlapR', 'aero.NFlapR'],
  [
    'Rake',
    { calculate: rakeOf, unit: 'mm' },
    { calculate: (setup) => Math.atan((rakeOf(setup) ?? 0) / WHEELBASE), unit: '°' },
  ],
);

const axle = (end: 'front' | 'rear', title: string, labels: readonly [string, string], height: Row): Block =>
  block(
    title,
    height,
    [labels[0], { specification: `${end}.antiRollBar.specification` }],
    [labels[1], { specification: `${end}.kinematicsExternalSpec` }],
  );

const powertrain = block(
  'Powertrain',
  ['Preload Cold / Hot', 'powertrain.MDiffPreloadCold', 'powertrain.MDiffPreloadHot'],
  ['Ramp Drive / Coast', 'powertrain.aDiffRampDrive', 'powertrain.aDiffRampCoast'],
  ['Diff Faces', 'powertrain.NFrictionFaces', { text: 'Gear Ratios' }, 'powertrain.rDropGear'],
);

/** These cars differ in their front wing, and in what stands beside the ride heights. */
export const zeltSheet = (aero: Block, frontHeight: Row, rearHeight: Row): readonly SheetRow[] => [
  [
    [corner('frontLeft', 'Front Left'), corner('rearLeft', 'Rear Left')],
    [
      aero,
      axle('front', 'Front', ['FARB', 'UMP'], frontHeight),
      ballasts(['Pedals', 'Seat', 'Engine']),
      axle('rear', 'Rear', ['RARB', 'Kinematics'], rearHeight),
      rearAero,
    ],
    [corner('frontRight', 'Front Right'), corner('rearRight', 'Rear Right')],
  ],
  [[powertrain], ...usualWeighings],
];
