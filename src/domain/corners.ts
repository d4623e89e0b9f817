/** The car's corners as fields name them, in the order in which they are shown. */
export const corners = ['FL', 'FR', 'RL', 'RR'] as const;
export type Corner = (typeof corners)[number];

export const isLeft = (corner: Corner) => corner.endsWith('L');
