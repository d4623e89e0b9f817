/*
 * Finds the kind of element for a field key, by a pattern for gears and otherwise by the word
 * before its ending.
 */
import { type SpecificationKind, specificationKinds } from './specification-kinds.ts';

const kinds: Partial<Record<string, SpecificationKind>> = {
  ...specificationKinds,
  bumpStop: specificationKinds.stop,
  droopStop: specificationKinds.stop,
  externalBumpStop: specificationKinds.stop,
};

/** What a key chooses: "frontLeft.spring.specification", "front.kinematicsExternalSpec", "powertrainCentral.gears.3". */
export function specificationKindOf(fieldKey: string): SpecificationKind | undefined {
  if (/^powertrain\w*\.gears\./.test(fieldKey)) return specificationKinds.gear;
  const name = /(\w+?)(?:\.specification|Spec)$/.exec(fieldKey)?.[1] ?? '';
  // The own-key check keeps inherited names such as "constructor" from passing as kinds.
  return Object.hasOwn(kinds, name) ? kinds[name] : undefined;
}
