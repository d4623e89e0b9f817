/** The dampers that fit an axle of a car: makers, their models, and what can be adjusted on each ("BumpLS"). */
export type Dampers = readonly { maker: string; models: readonly { name: string; adjusters: readonly string[] }[] }[];

/** Low and high speed, in both directions. */
export const fourWay = ['BumpLS', 'BumpHS', 'ReboundLS', 'ReboundHS'];
export const twoWay = ['BumpLS', 'ReboundLS'];

/** A maker whose models are all adjusted in the same way. */
export const dampers = (maker: string, adjusters: readonly string[], ...models: readonly string[]) => ({
  maker,
  models: models.map((name) => ({ name, adjusters })),
});
