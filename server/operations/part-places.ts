import type { Context } from '../context.ts';
import type { Fields, Stored } from '../store.ts';
import { create, find, update } from '../write.ts';
import { allParts, rootOf } from './assemblies.ts';
import { elementsOf, isSameFamily, rootIDOf, rootOfID } from './specification-versions.ts';

/** A part is found in a car by its specification, which the part knows itself. */
export function build(context: Context, parentID: string, record: Fields): Stored {
  const id = record.specificationID ?? (record.partID && find(context, 'Part', record.partID).specificationID);
  const specificationID = id && versionFor(context, parentID, id);
  return create(context, 'PartInstance', { ...record, specificationID, parentID });
}

/** The instance at this place of the assembly, in whatever sub-assembly it is. */
export function partAt(context: Context, assemblyID: string, where: Fields): Stored | undefined {
  return allParts(context, assemblyID).find(({ readingLocation, specificationID }) => {
    const isThere = !where.readingLocation || readingLocation === where.readingLocation;
    return isThere && specificationID && isSameFamily(context.store, specificationID, where.specificationID);
  });
}

/** The same; a new one if there is none. */
export function place(context: Context, assemblyID: string, where: Fields): Stored {
  find(context, 'AnyAssembly', assemblyID);
  const known = partAt(context, assemblyID, where);
  const specificationID = versionFor(context, assemblyID, where.specificationID);
  if (known?.specificationID === specificationID) return known;
  if (known) return update(context, 'PartInstance', known._id, { specificationID });
  return create(context, 'PartInstance', { ...where, specificationID, parentID: assemblyID });
}

/** The iteration of a specification that this car is built by: parts and keys may name an older one. */
function versionFor(context: Context, assemblyID: string, specificationID: string): string {
  const { store } = context;
  const assembly = rootOf(context, assemblyID);
  const [setup] = store.where('CarSetup', 'chassisAssemblyID', assembly?._id);
  const root = rootOfID(store, specificationID);
  const elements = elementsOf(store, setup?.chassisSpecID ?? assembly?.chassisSpecID);
  return elements.find((element) => rootIDOf(element) === root)?._id ?? specificationID;
}

export function measure(
  context: Context,
  { _id, measurements = [] }: Stored,
  idx: number,
  values: Fields | undefined,
): Stored {
  const before = measurements.find((one: Fields) => (one.idx ?? 0) === idx);
  const others = measurements.filter((one: Fields) => one !== before);
  return update(context, 'PartInstance', _id, { measurements: [...others, { ...before, ...values, idx }] });
}
