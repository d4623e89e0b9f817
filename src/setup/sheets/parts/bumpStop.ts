import type { Group, Roles } from '../car.ts';

/** The bump stop of a corner, chosen from the chassis specification. Its packer and gap may be for some people only. */
export const bumpStopOf = (roles?: Roles): Group => ({
  label: 'Bump Stop',
  rows: [
    ['', { specification: 'bumpStop.specification' }],
    ['Packer / Gap', { value: 'suspension.hBumpStopPacker', roles }, { value: 'suspension.xBumpStopGap', roles }],
  ],
});

export const bumpStop = bumpStopOf();
