import type { Cell, TableEntry } from '../car.ts';

/** A value of each corner. */
export const ofCorners = (title: string, value: string): TableEntry => ({
  title,
  front: [`frontLeft.${value}`, `frontRight.${value}`],
  rear: [`rearLeft.${value}`, `rearRight.${value}`],
});

/** Values of each axle. */
export const ofAxles = (title: string, ...values: readonly string[]): TableEntry => ({
  title,
  front: values.map((value) => `front.${value}`),
  rear: values.map((value) => `rear.${value}`),
});

/** One value for an axle, which stands at its left corner. */
export const ofLeftCorners = (title: string, ...values: readonly string[]): TableEntry => ({
  title,
  front: values.map((value) => `frontLeft.${value}`),
  rear: values.map((value) => `rearLeft.${value}`),
});

/** Something of the front only. The rear stays empty. */
export const ofFront = (title: string, ...front: readonly Cell[]): TableEntry => ({ title, front, rear: [] });

const chosen = (specification: string): Cell => ({ specification });

/** Elements that are chosen from the chassis specification, at the corners or the axles. */
export const chosenAtCorners = (title: string, element: string): TableEntry => ({
  title,
  front: [chosen(`frontLeft.${element}.specification`), chosen(`frontRight.${element}.specification`)],
  rear: [chosen(`rearLeft.${element}.specification`), chosen(`rearRight.${element}.specification`)],
});
export const chosenAntiRollBars = (title: string): TableEntry => ({
  title,
  front: [chosen('front.antiRollBar.specification')],
  rear: [chosen('rear.antiRollBar.specification')],
});
