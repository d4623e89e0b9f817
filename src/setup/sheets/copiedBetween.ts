import { uniq } from 'es-toolkit';
import { type Path, type Value, valueAt } from '../../api/edits/record-path.ts';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import type { Car } from './car.ts';
import { describeValue } from './describeValue.ts';

/** What a corner gives to another one. */
export interface Copying {
  /** Both name a corner, and the values stand below them. */
  from: string;
  to: string;
  values: readonly string[];
}

const CLICKS = 'damper.NDamper';

/** The clicks of all dampers that fit the axle. */
const clicksOf = ({ dampers }: Car, corner: string) =>
  uniq(
    (dampers?.[corner.startsWith('front') ? 'front' : 'rear'] ?? [])
      .flatMap(({ models }) => models.flatMap(({ adjusters }) => adjusters))
      .map((adjuster) => CLICKS + adjuster),
  );

/** All that goes along, as far as the signed-in person may change it. */
export function copiedValuesOf(car: Car, { from, to, values }: Copying): readonly string[] {
  const all = values.includes('damper.spec') ? [...values, ...clicksOf(car, from)] : values;
  return all.filter((value) => hasRequiredRoles(describeValue(car, `${to}.${value}`).roles));
}

/** The values of one corner at their places in the other one. Clicks that its damper doesn't have are empty there. */
export function copiedBetween(car: Car, copying: Copying, setup: object): (readonly [Path, Value])[] {
  const { from, to } = copying;
  const stored = (value: string): Value => valueAt(setup, setupPathOf(`${from}.${value}`)) ?? null;
  const dampers = car.dampers?.[from.startsWith('front') ? 'front' : 'rear'];
  const models = dampers?.find(({ maker }) => maker === stored('damper.manufacturer'))?.models;
  const adjusters = models?.find(({ name }) => name === stored('damper.spec'))?.adjusters;
  const isLacking = (value: string) =>
    !!adjusters && value.startsWith(CLICKS) && !adjusters.includes(value.slice(CLICKS.length));
  return copiedValuesOf(car, copying).map((value) => [
    setupPathOf(`${to}.${value}`),
    isLacking(value) ? null : stored(value),
  ]);
}
