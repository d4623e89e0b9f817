import { type Fields, lay, type Value } from '../record-path.ts';
import { setupPathOf } from '../setup-path.ts';

/** Values of a setup by their names. Null empties one. */
export type Derived = Readonly<Record<string, number | null>>;

/** What follows from a value that has been typed into a setup. `setup` holds it already. */
export type Rule = (value: Value, setup: Fields) => Derived;
export type Rules = Readonly<Record<string, Rule>>;

export type Length = number | null | undefined;

export const degrees = (angle: number) => (angle * Math.PI) / 180;

/** Of an empty value nothing is made but another empty one. Without the traces of the calculation, as if typed. */
export const from = (value: Length, make: (value: number) => number): number | null =>
  value === null || value === undefined ? null : Math.round(make(value) * 1e12) / 1e12;

export const withValues = (setup: Fields, values: Derived): Fields =>
  Object.entries(values).reduce((state, [name, value]) => lay(state, setupPathOf(name), value), setup);

const corners = [
  { corner: 'frontLeft', partner: 'frontRight', axle: 'front' },
  { corner: 'frontRight', partner: 'frontLeft', axle: 'front' },
  { corner: 'rearLeft', partner: 'rearRight', axle: 'rear' },
  { corner: 'rearRight', partner: 'rearLeft', axle: 'rear' },
] as const;
export type Corner = (typeof corners)[number];
export type Axle = Corner['axle'];

/** The same rule for a value of each corner. */
export const atCorners = (
  value: string,
  rule: (corner: Corner, value: Value, setup: Fields) => Derived,
  axle?: Axle,
): Rules =>
  Object.fromEntries(
    corners
      .filter((one) => !axle || one.axle === axle)
      .map((one): [string, Rule] => [`${one.corner}.${value}`, (typed, setup) => rule(one, typed, setup)]),
  );

export const atAxles = (value: string, rule: (axle: Axle, value: Value, setup: Fields) => Derived): Rules => ({
  [`front.${value}`]: (typed, setup) => rule('front', typed, setup),
  [`rear.${value}`]: (typed, setup) => rule('rear', typed, setup),
});

export const cornersOf = (axle: Axle): readonly Corner[] => corners.filter((one) => one.axle === axle);

/** An axle stands between its corners. Beside an empty one it has the height of the other; clearing one clears it. */
export const meanOfAxle = (typed: Length, partner: Length) => from(typed, (own) => (own + (partner ?? own)) / 2);
