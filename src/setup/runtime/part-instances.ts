import type { SearchedChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { findPart, type PartPlace } from '../../domain/setup-parts.ts';
import type { FlexSetup } from './SetupContext.tsx';

/** The reference of a part that nobody has named yet: the server keeps there what is set at its place. */
export const VIRTUAL_PART = '_dummyPartVLM';

/** The parts that the setup's car has, also those in sub-assemblies. */
export function partInstancesOf(setup: Pick<FlexSetup, 'chassisAssembly'> | null | undefined) {
  const assembly = setup?.chassisAssembly;
  return assembly && 'nestedPartInstances' in assembly ? (assembly.nestedPartInstances ?? []).filter(notNullish) : [];
}

export type PartInstance = ReturnType<typeof partInstancesOf>[number];

/** The part that the setup's car has for a specification at a place. */
export const findPartInstance = (
  setup: (Pick<FlexSetup, 'chassisAssembly'> & { chassisSpec?: SearchedChassisSpec | null }) | null | undefined,
  place: PartPlace,
): PartInstance | undefined => findPart(partInstancesOf(setup), place, setup?.chassisSpec);
