/*
 * From a chassis specification this builds the trees of keys that a user can pick from: adjustable
 * properties, fields of parts, whole parts and counted items. Each tree has labelled entries whose
 * leaves hold a dotted path, such as spec.A.adjustables.0.FRONT_LEFT, with the positions filled in
 * by the helpers for reading positions. The tree of whole parts is derived from the tree of part
 * fields by cutting the fields off, so both have the same branches. Nothing is kept between calls,
 * and the specification is only read. The paths must stay as they are, because the code that looks
 * up values takes them apart again.
 */
import type { EnumCustomSpecReadingsRequired } from '../api/generated/enumerations/EnumCustomSpecReadingsRequired.ts';
import { present } from './guards.ts';
import { mapAdjustableProperties, mapReadingPositions, type TreeEntry } from './reading-positions.ts';

/**
 * The list and its entries may both be null. An entry that has not gone through present must be
 * checked before use, as groupEntry does.
 */
type List<T> = readonly (T | null)[] | null;
type AdjustableProperty = { name?: string | null; index?: number | null };
type Readings = { readingsRequired?: EnumCustomSpecReadingsRequired | null };
type Adjustable = Readings & { adjustableProperties?: List<AdjustableProperty> };
type CustomSpec = Adjustable & {
  _id?: string | null;
  name?: string | null;
  rootSpecificationID?: string | null;
  specificationGroupID?: string | null;
  trackingItemIDs?: List<string>;
};
type SpecificationGroup = { _id?: string | null; name?: string | null; specifications?: List<Adjustable> };
type ElasticSpecs = List<{ readingsAllowable?: List<string> }>;

/** What the trees read of a chassis specification. */
export type KeyTreeSpec = {
  customSpecs?: List<CustomSpec>;
  specificationGroups?: List<SpecificationGroup>;
  /**
   * For this list and those below, partKeys asks whether the list is there, not whether it has
   * entries: null gives no branch, an empty list gives a branch without children.
   */
  aeroPackageSpecs?: List<{ aeroElementSpecs?: List<{ _id?: string | null; name?: string | null }> }>;
  antiRollBarSpecs?: List<{ antiRollBarDisplayLocation?: string | null }>;
  bumpRubberSpecs?: ElasticSpecs;
  damperSpecs?: ElasticSpecs;
  helperSpringSpecs?: ElasticSpecs;
  reboundSpringSpecs?: ElasticSpecs;
  springSpecs?: ElasticSpecs;
};

/**
 * Compares code units, so B comes before a. The custom parts are sorted by localeCompare instead,
 * and the same names may stand in another order there.
 */
const byCharacterCode = (a: TreeEntry, b: TreeEntry) => (a.label < b.label ? -1 : a.label > b.label ? 1 : 0);

/** The specifications of a group may name the same property differently: each index has all its names. */
export function adjustableNamesByIndex(group: Pick<SpecificationGroup, 'specifications'>): string[] {
  const specifications = present(group.specifications);
  if (specifications.length === 0) return [];
  const properties = specifications.flatMap((spec) => present(spec.adjustableProperties));
  // The length follows the highest index, not the number of properties: indices 0 and 2 give three
  // places. The 0 in Math.max keeps the length at 1 when no property exists, where the maximum of
  // nothing would be minus infinity and Array would throw.
  const names = Array<string>(Math.max(0, ...properties.map(({ index }) => index ?? 0)) + 1).fill('');
  for (const { name, index } of properties) {
    // Index 0 is valid, so the index is compared with null and undefined and not tested for being
    // truthy.
    if (!name || index === null || index === undefined) continue;
    // The first name takes the place and others are appended after a comma. The check looks for a
    // part of the text, so the outcome depends on order: Gap then Gap Front gives both, Gap Front
    // then Gap gives Gap Front alone.
    if (!names[index]) names[index] = name;
    else if (!names[index].includes(name)) names[index] += `,${name}`;
  }
  return names;
}

/**
 * A null group becomes an entry with an empty label, which sorts to the front.
 */
function groupEntry(group: SpecificationGroup | null): TreeEntry {
  if (!group) return { label: '', value: '' };
  const name = group.name ?? '';
  const path = `specGroup.${group._id}`;
  // The first specification decides the positions for the whole group; what the others require is
  // not looked at.
  const readingsRequired = present(group.specifications)[0]?.readingsRequired;
  // An index without a name belonged to a property that is gone.
  const properties = adjustableNamesByIndex(group).flatMap((property, index) =>
    property
      ? mapAdjustableProperties({ readingsRequired, name: property, location: `${path}.adjustables.${index}` })
      : [],
  );
  // The group's own value holds its name, while the keys below it hold its id. The choice of a
  // specification comes before the properties.
  return {
    label: name,
    value: `specGroup.${name}`,
    children: [{ label: `Select ${name}`, value: `${path}.specification` }, ...properties],
  };
}

/**
 * Each property becomes one entry per position, hence flatMap. The key takes the index stored with
 * the property, so gaps in the numbering survive: a second property with index 2 gets
 * adjustables.2.
 */
const specEntry = (spec: CustomSpec): TreeEntry => ({
  label: spec.name ?? '',
  value: `spec.${spec._id}`,
  children: present(spec.adjustableProperties).flatMap(({ name, index }) =>
    mapAdjustableProperties({
      readingsRequired: spec.readingsRequired,
      name,
      location: `spec.${spec._id}.adjustables.${index}`,
    }),
  ),
});

/** The adjustable properties that a setup of this chassis can hold. */
export function customSpecKeys({ spec }: { spec: KeyTreeSpec }): TreeEntry[] {
  // Specifications of a group are offered through the group entry, so they are left out here to
  // avoid offering them twice.
  const ungrouped = present(spec.customSpecs).filter(
    (one) => !one.specificationGroupID && present(one.adjustableProperties).length > 0,
  );
  // Groups and single specifications are sorted together. The spread makes a new array, so sorting
  // in place leaves the specification alone.
  return [...(spec.specificationGroups ?? []).map(groupEntry), ...ungrouped.map(specEntry)].sort(byCharacterCode);
}

/**
 * The children of a part follow this order, and withoutFields recognises a part by the first key.
 * Both read it from here, so they stay in step.
 */
export const partFieldKeys = [
  'select',
  'description',
  'manufacturerID',
  'manufacturerPartID',
  'manufacturerSerialNumber',
  'notes',
  'partNumber',
  'properties',
  'reference',
  'trackingItemReferenceDate',
  'updatedAt',
] as const;

const partFields = (path: string): TreeEntry[] =>
  partFieldKeys.map((field) => ({ label: field, value: `${path}.${field}` }));

/**
 * Several specifications may allow the same place, and the Set keeps the first of each:
 * FRONT_LEFT, FRONT_RIGHT, FRONT_LEFT gives two children. Null and empty places are dropped.
 */
const branch = (label: string, kind: string, places: Iterable<string | null | undefined>): TreeEntry => ({
  label,
  value: `part.${kind}`,
  children: [...new Set(places)]
    .filter((place): place is string => !!place)
    .map((place) => ({
      label: place,
      value: `part.${kind}.${place}`,
      children: partFields(`part.${kind}.${place}`),
    })),
});

/**
 * Maps each list of the specification to the label and key segment of its branches. The bump
 * rubbers serve three kinds of part, which share their places but have separate keys.
 */
const elasticKinds = {
  bumpRubberSpecs: [
    ['Bump Stops', 'bumpStopSpecs'],
    ['Droop Stop', 'droopStopSpecs'],
    ['External Bump Stop', 'externalBumpStopSpecs'],
  ],
  damperSpecs: [['Damper', 'damperSpecs']],
  helperSpringSpecs: [['Helper Springs', 'helperSpringSpecs']],
  reboundSpringSpecs: [['Rebound Springs', 'reboundSpringSpecs']],
  springSpecs: [['Springs', 'springSpecs']],
} as const;

const elasticBranches = (spec: KeyTreeSpec, list: keyof typeof elasticKinds): TreeEntry[] => {
  const specs = spec[list];
  if (!specs) return [];
  // The places of all specifications in the list are pooled, with repeats left for branch to
  // remove.
  const places = present(specs).flatMap((one) => present(one.readingsAllowable));
  return elasticKinds[list].map(([label, kind]) => branch(label, kind, places));
};

/**
 * Aero elements are told apart by id and have no position, so their fields hang directly below
 * them. One without an id or a name is left out, as it could not be addressed or labelled.
 */
const aeroBranch = (specs: NonNullable<KeyTreeSpec['aeroPackageSpecs']>): TreeEntry => ({
  label: 'Aero',
  value: 'part.aero',
  children: present(specs)
    .flatMap((aeroPackage) => present(aeroPackage.aeroElementSpecs))
    .filter(({ _id, name }) => _id && name)
    .map(({ _id, name }) => ({
      label: name ?? '',
      value: `part.aero.${_id}`,
      children: partFields(`part.aero.${_id}`),
    })),
});

/**
 * Unlike customSpecKeys, this keeps specifications without adjustable properties, since their
 * parts still have fields. The keys hold the root id: part.custom.R.REAR_RIGHT.select for a
 * specification whose own keys begin with spec.A. The helper for properties is used here just to
 * spread the name over the positions.
 */
const customBranch = (specs: NonNullable<KeyTreeSpec['customSpecs']>): TreeEntry => ({
  label: 'Custom',
  value: 'part.customSpecs',
  children: present(specs)
    .filter((one) => !one.specificationGroupID)
    .map(({ name, readingsRequired, rootSpecificationID }) => ({
      label: name ?? '',
      value: name ?? '',
      children: mapAdjustableProperties({
        readingsRequired,
        name,
        location: `part.custom.${rootSpecificationID}`,
      }).map((entry) => ({ ...entry, children: partFields(entry.value) })),
    }))
    .sort((a, b) => a.label.localeCompare(b.label)),
});

/** The fields of the parts that a car of this chassis can carry. */
export function partKeys({ spec }: { spec: KeyTreeSpec }): TreeEntry[] {
  const { aeroPackageSpecs, antiRollBarSpecs, customSpecs } = spec;
  const bars = present(antiRollBarSpecs).map((one) => one.antiRollBarDisplayLocation);
  // The branches stay in the order written here, as no sort follows.
  return [
    ...(aeroPackageSpecs ? [aeroBranch(aeroPackageSpecs)] : []),
    ...(antiRollBarSpecs ? [branch('Anti Roll Bar', 'antiRollBarSpecs', bars)] : []),
    ...elasticBranches(spec, 'bumpRubberSpecs'),
    ...(customSpecs ? [customBranch(customSpecs)] : []),
    ...elasticBranches(spec, 'damperSpecs'),
    ...elasticBranches(spec, 'helperSpringSpecs'),
    ...elasticBranches(spec, 'reboundSpringSpecs'),
    ...elasticBranches(spec, 'springSpecs'),
  ];
}

/**
 * A part is an entry whose first child is its own value plus .select, and it loses its children.
 * Other entries keep theirs and are searched further down: part.droopStopSpecs stays a branch,
 * part.droopStopSpecs.FRONT_LEFT becomes a leaf. An empty branch keeps its empty list.
 */
const withoutFields = ({ children, ...entry }: TreeEntry): TreeEntry => {
  const isPart = children?.[0]?.value === `${entry.value}.${partFieldKeys[0]}`;
  return isPart || !children ? entry : { ...entry, children: children.map(withoutFields) };
};

/** The parts themselves, as a package names them. */
export const partIdKeys = (keys: { spec: KeyTreeSpec }): TreeEntry[] => partKeys(keys).map(withoutFields);

type TrackingKeys = {
  spec: KeyTreeSpec;
  trackingItems?: List<{ _id?: string | null; name?: string | null }>;
};

/** What is counted for the parts of this chassis, at each position. */
export const trackingItemKeys = ({ spec, trackingItems }: TrackingKeys): TreeEntry[] =>
  present(spec.customSpecs)
    .map(({ _id, name, readingsRequired, trackingItemIDs }) => {
      // A Set made from null or undefined is empty, so a specification without ids matches no item
      // that has an id.
      const ids = new Set(trackingItemIDs);
      const items = trackingItems && present(trackingItems).filter((item) => ids.has(item._id ?? null));
      const children = items?.map((item) => ({
        label: item.name ?? '',
        value: item._id ?? '',
        children: mapReadingPositions({ readingsRequired, path: `tracking.${_id}.${item._id}` }),
      }));
      // The children are left out when no items were given, but are an empty list when items were
      // given and none matches.
      return { label: name ?? '', value: _id ?? '', ...(children && { children }) };
    })
    .sort(byCharacterCode);
