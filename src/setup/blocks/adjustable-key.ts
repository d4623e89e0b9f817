import { idInChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { versionIn } from '../../domain/specification-versions.ts';
import { findPartInstance, type PartInstance } from '../runtime/part-instances.ts';
import type { ChassisSpec, FlexSetup } from '../runtime/SetupContext.tsx';

type Inner<List> = NonNullable<NonNullable<List> extends readonly (infer One)[] ? One : never>;
export type AdjustableProperty = Inner<Inner<ChassisSpec['customSpecs']>['adjustableProperties']>;

/** spec.<specification>.adjustables.<index>.<location>, or the same of a group: specGroup.<group>.adjustables... */
export function readAdjustableKey(fieldKey: string) {
  const steps = fieldKey.split('.');
  return {
    isOfGroup: steps[0] === 'specGroup',
    id: steps[1],
    index: Number.parseInt(steps.at(-2) || '0', 10),
    readingLocation: (steps.at(-1) ?? '').toUpperCase(),
  };
}

/** The part of the car on which the value of a key is set, once there is one. */
export function partOfKey(fieldKey: string, setup: FlexSetup | null | undefined): PartInstance | undefined {
  const { isOfGroup, id, readingLocation } = readAdjustableKey(fieldKey);
  return findPartInstance(setup, { [isOfGroup ? 'specificationGroupID' : 'specificationID']: id, readingLocation });
}

/** The specification whose property a key means: that of a group is the one that was chosen there. */
export function specificationOfKey(fieldKey: string, setup: FlexSetup | null | undefined): string | undefined {
  const { isOfGroup, id } = readAdjustableKey(fieldKey);
  const specificationID = isOfGroup ? partOfKey(fieldKey, setup)?.specificationID : id;
  return idInChassisSpec(specificationID ?? undefined, setup?.chassisSpec);
}

/** Lists of properties may have gaps, so their own number tells which one is meant. */
export const propertyOf = (
  specificationID: string | undefined,
  index: number,
  chassisSpec: ChassisSpec | null | undefined,
): AdjustableProperty | undefined =>
  versionIn(chassisSpec?.customSpecs, specificationID)
    ?.adjustableProperties?.filter(notNullish)
    .find((property) => property.index === index);
