/*
 * Lists the sleeves to choose from for the toe links of both axles, keyed by the path of the value
 * that each list belongs to.
 */
import type { CarValues } from '../car.ts';
import { options } from './options.ts';

/** The sleeves of the toe links in mm, with the ride heights that they are for. */
const front = {
  top: options(['9 (<55)', 9], ['7 (55-65)', 7], ['6 (>65)', 6]),
  bottom: options(['15.5 (<55)', 15.5], ['17.5 (55-65)', 17.5], ['18.5 (>65)', 18.5]),
};
/**
 * Matched to the sleeves by position, so a rear list needs eight sizes in this order: the first,
 * 15, shows as "15 (65-70)" and is stored as 15.
 */
const rearHeights = ['65-70', '70-75', '75-80', '80-85', '85-90', '90-95', '95-100', '>100'];
const rearSleeves = (...sleeves: readonly number[]) =>
  options(...sleeves.map((sleeve, index) => [`${sleeve} (${rearHeights[index]})`, sleeve] as const));
/**
 * Top and bottom at the same height add up to 20, as 15 + 5 or 7.5 + 12.5. In front they add up to
 * 24.5.
 */
const rear = {
  top: rearSleeves(15, 14, 13, 12, 11, 10, 8.5, 7.5),
  bottom: rearSleeves(5, 6, 7, 8, 9, 10, 11.5, 12.5),
};

export const toeLinkSleeves: CarValues = {
  'frontCorner.suspension.hToeLinkSleeveTop': { options: front.top },
  'frontCorner.suspension.hToeLinkSleeveBottom': { options: front.bottom },
  'rearCorner.suspension.hToeLinkSleeveTop': { options: rear.top },
  'rearCorner.suspension.hToeLinkSleeveBottom': { options: rear.bottom },
};
