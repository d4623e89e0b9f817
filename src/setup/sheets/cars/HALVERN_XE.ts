import type { Car, Cell } from '../car.ts';
import { chassisCalculation } from '../parts/chassisCalculation.ts';
import { chosenAtCorners, ofCorners } from '../parts/table-entries.ts';

const platform = (corner: string) => chassisCalculation(`hPlatform${corner}`, 0);
const differential = (powertrain: string): readonly Cell[] => [
  { specification: `${powertrain}.differentialSpec` },
  `${powertrain}.MDiffPreloadCold`,
];
const system = (name: string) => `systemsConfigValues.${name}`;

export const HALVERN_XE: Car = {
  values: {},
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
        front: [
          ...[{ text: 'Y:', colour: '#fbbf24' }, system('switchYellow')],
          ...[{ text: 'R:', colour: '#ef4444' }, system('switchRed')],
          ...[{ text: 'G:', colour: '#22c55e' }, system('switchGreen')],
        ],
      },
      {
        title: 'Steering Switches:',
        front: [
          ...[{ text: 'B:', colour: '#3b82f6' }, system('switchBlue')],
          ...[{ text: 'P:', colour: '#8b5cf6' }, system('switchPurple')],
        ],
      },
    ],
  },
};
