import type { GetCarSetupForSetupSheetFlexQuery } from '../../api/generated/types.ts';
import type { SearchedChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { findPart, type PartPlace } from '../../domain/setup-parts.ts';

type CarOfSetup = Pick<NonNullable<GetCarSetupForSetupSheetFlexQuery['carSetup']>, 'chassisAssembly'>;

/** The reference of a part that nobody has named yet: the server keeps there what is set at its place. */
export const VIRTUAL_PART = '_dummyPartVLM';

/** The parts that the setup's car has, also those in sub-assemblies. */
export function partInstancesOf(setup: CarOfSetup | null | undefined) {
  const assembly = setup?.chassisAssembly;
  return assembly && 'nestedPartInstances' in assembly ? (assembly.nestedPartInstances ?? []).filter(notNullish) : [];
}

export type PartInstance = ReturnType<typeof partInstancesOf>[number];

/** The part that the setup's car has for a specification at a place. */
export const findPartInstance = (
  setup: (CarOfSetup & { chassisSpec?: SearchedChassisSpec | null }) | null | undefined,
  place: PartPlace,
): PartInstance | undefined => findPart(partInstancesOf(setup), place, setup?.chassisSpec);
