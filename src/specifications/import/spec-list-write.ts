import { fetcher } from '../../api/fetcher.ts';
import { AddSpecificationDocument } from '../../api/generated/operations/AddSpecification.ts';
import { GetAllSpecificationsForChassisDocument } from '../../api/generated/operations/GetAllSpecificationsForChassis.ts';
import { UpdateSpecificationDocument } from '../../api/generated/operations/UpdateSpecification.ts';
import type { CreateOneSpecificationInput, GetAllSpecificationsForChassisQuery } from '../../api/generated/types.ts';
import type { ListedSpec } from './read-spec-list.ts';

/** The elements of a version by their names, of which the first counts. */
export function idsByName({ specifications }: GetAllSpecificationsForChassisQuery): ReadonlyMap<string, string> {
  const ids = new Map<string, string>();
  for (const spec of specifications?.items ?? [])
    if (spec && '_id' in spec && spec.name && !ids.has(spec.name)) ids.set(spec.name, spec._id);
  return ids;
}

export const readIdsByName = async (chassisSpecID: string) =>
  idsByName(await fetcher(GetAllSpecificationsForChassisDocument, { chassisSpecID })());

export interface ImportedSpec extends ListedSpec {
  /** What an elastic element is, which no file says. */
  elasticType?: CreateOneSpecificationInput['elasticType'];
}

/** Without what the file leaves open: an update must not empty that. */
const said = <T extends object>(spec: T) =>
  Object.fromEntries(Object.entries(spec).filter(([, value]) => value !== undefined && value !== '')) as Partial<T>;

/** Adds the element to the version, or updates the one that has its name. */
export async function storeSpec(chassisSpecID: string, ids: ReadonlyMap<string, string>, spec: ImportedSpec) {
  const { type, elasticType, ...record } = said(spec);
  const id = ids.get(spec.name);
  if (id) {
    // A setup takes the older sockets for the answer as long as there are any.
    const places = record.readingsAllowable && { allowableSockets: [] };
    const variables = { id, currentChassisSpecID: chassisSpecID, record: { ...record, ...places } };
    await fetcher(UpdateSpecificationDocument, variables)();
    return;
  }
  // Setups offer only what is known to be in use and says where it fits.
  const inUse = { decommissioned: false, ...(type === 'ELASTIC' && { elasticType, allowableSockets: [] }) };
  const ofChassis = { type: type ?? 'CUSTOM', chassisSpecID, allowableParentSpecIDs: [chassisSpecID] };
  await fetcher(AddSpecificationDocument, { record: { ...inUse, ...record, ...ofChassis } })();
}
