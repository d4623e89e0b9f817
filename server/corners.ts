/** The car's corners as fields name them. */
export const corners = ['FL', 'FR', 'RL', 'RR'] as const;

/** The same field for each corner: tyreFL, tyreFR ... */
export const perCorner = (name: string, value: (corner: (typeof corners)[number], index: number) => unknown) =>
  Object.fromEntries(corners.map((corner, index) => [name + corner, value(corner, index)]));
