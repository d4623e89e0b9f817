import type { Group } from '../car.ts';

/** The bump stop of a corner, chosen from the chassis specification. */
export const bumpStop: Group = {
  label: 'Bump Stop',
  rows: [
    ['', { specification: 'bumpStop.specification' }],
    ['Packer / Gap', 'suspension.hBumpStopPacker', 'suspension.xBumpStopGap'],
  ],
};
