import type { EnumReadingLocation } from '../../api/generated/enumerations/EnumReadingLocation.ts';
import { present } from '../../domain/guards.ts';

type IDs = readonly (string | null)[] | null;

/** A part at its place in an assembly. */
export interface PartInstance {
  _id: string;
  partID: string | null;
  part: {
    _id: string;
    reference: string | null;
    specification: { name: string | null } | null;
    userEnumPartTypeID: string | null;
  } | null;
  readingLocation: EnumReadingLocation | null;
  specificationID: string | null;
  specification: { name: string | null } | null;
}

/** What is built into an assembly, as that one lists it. */
export interface SubAssembly {
  _id: string;
  name: string | null;
  partInstanceIDs: IDs;
  subAssemblyIDs: IDs;
}

/** An assembly as its page reads it: a car, or something that is built into one. */
export interface Assembly {
  __typename: string;
  _id: string;
  name: string | null;
  reference: string | null;
  assemblyTemplateID: string | null;
  chassisSpecID: string | null;
  userEnumAssemblyTypeID: string | null;
  /** Of a car. */
  carSetupID?: string | null;
  carSetup: { chassisSpecID: string | null; runSheet: { _id: string; endTime: string | null } | null } | null;
  /** Of what is built into something. */
  parentID?: string | null;
  partInstances: readonly (PartInstance | null)[] | null;
  nestedPartInstances: readonly ({ partID: string | null } | null)[] | null;
  subAssemblies: readonly (SubAssembly | object | null)[] | null;
  subAssemblyIDs: IDs;
}

export interface AssemblySection {
  assembly: Assembly;
  /** Why nothing can be built in or taken out. */
  obstacle?: string;
}

/** Nothing for an id that is none of an assembly. */
export const assemblyOf = (answer: object | null | undefined): Assembly | undefined =>
  answer && '_id' in answer ? (answer as Assembly) : undefined;

export const isChassis = ({ __typename }: Pick<Assembly, '__typename'>) => __typename === 'ChassisAssembly';

export const instancesOf = (assembly: Pick<Assembly, 'partInstances'> | undefined): PartInstance[] =>
  present(assembly?.partInstances);

export const subAssembliesOf = (assembly: Pick<Assembly, 'subAssemblies'> | undefined): SubAssembly[] =>
  present(assembly?.subAssemblies).filter((one): one is SubAssembly => '_id' in one);

export const hasContent = ({ partInstanceIDs, subAssemblyIDs }: SubAssembly) =>
  !!(partInstanceIDs?.length || subAssemblyIDs?.length);
