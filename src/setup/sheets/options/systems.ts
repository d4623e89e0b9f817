/** A system of the car in a grid of them. Null leaves a place empty. */
export type SystemsGrid = readonly (readonly (System | null)[] | null)[];

export interface System {
  name: string;
  /** Stands after the field. */
  desc?: string;
  color?: string;
  tabIndex?: number;
}

const left = (name: string): System => ({ name, color: 'red', tabIndex: 1 });
const right = (name: string): System => ({ name, color: 'blue', tabIndex: 2 });

/** The settings of the steering wheel, as it is laid out. */
export const steeringWheel: SystemsGrid = [
  ['LTW', 'SC', 'RTW'].map((name) => ({ name, tabIndex: 1 })),
  ...[1, 2, 3, 4, 5].map((row) => [left(`RM${row}`), right(`BM${row}`)]),
  ...[6, 7, 8, 9].map((row) => [left(`RM${row}`), null]),
  [left('RM10'), right('BM10')],
];
