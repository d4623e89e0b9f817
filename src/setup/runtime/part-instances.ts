import { getSpecFromChassisSpec, type SearchedChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import type { FlexSetup } from './SetupContext.tsx';

/** The reference of a part that nobody has named yet: the server keeps there what is set at its place. */
export const VIRTUAL_PART = '_dummyPartVLM';

/** The parts that the setup's car has, also those in sub-assemblies. */
export function partInstancesOf(setup: Pick<FlexSetup, 'chassisAssembly'> | null | undefined) {
  const assembly = setup?.chassisAssembly;
  return assembly && 'nestedPartInstances' in assembly ? (assembly.nestedPartInstances ?? []).filter(notNullish) : [];
}

export type PartInstance = ReturnType<typeof partInstancesOf>[number];

interface Place {
  /** Of any iteration: the parts stay when the car moves to the next one. */
  specificationID: string;
  /** Without it any place will do. */
  readingLocation?: string;
  /** The first iteration of the specification, where the caller knows it. */
  rootID?: string;
}

/** The part that the setup's car has for a specification at a place. */
export function findPartInstance(
  setup: (Pick<FlexSetup, 'chassisAssembly'> & { chassisSpec?: SearchedChassisSpec | null }) | null | undefined,
  { specificationID, readingLocation, rootID }: Place,
): PartInstance | undefined {
  const spec = rootID ? undefined : getSpecFromChassisSpec(specificationID, setup?.chassisSpec);
  const root = rootID ?? spec?.rootSpecificationID ?? specificationID;
  return partInstancesOf(setup).find((one) => {
    if (readingLocation && one.readingLocation !== readingLocation) return false;
    return one.specificationID === specificationID || rootOf(one) === root;
  });
}

const rootOf = ({ specification, specificationID }: PartInstance) =>
  (specification && 'rootSpecificationID' in specification && specification.rootSpecificationID) || specificationID;
