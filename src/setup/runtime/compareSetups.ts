import { isEqual, uniqBy, uniqWith } from 'es-toolkit';
import { getSpecFromChassisSpec, idInChassisSpec, type SearchedChassisSpec } from '../../domain/chassis-spec-search.ts';
import { notNullish } from '../../domain/guards.ts';
import { type Measurement, returnValueForProp } from '../../domain/measurements.ts';
import { specificationOfPart } from '../../domain/setup-parts.ts';
import { isVersionOf, type SpecificationVersion } from '../../domain/specification-versions.ts';
import { VIRTUAL_PART } from './part-instances.ts';
import { locationEnumToCamelCase, placeInChanges } from './reading-locations.ts';

/** One difference between the setup on the screen and the one that it is compared with. */
export interface SetupChange {
  /** Readable: "frontLeft.suspension.aCamber", "rear.Brake duct.Opening". Fields and lists find their changes by it. */
  key: string;
  /** Under which a field edits the value. */
  fieldKey?: string;
  prev?: unknown;
  current?: unknown;
  /** The kind of an adjustable property ("AdjustableLengthProperty"). */
  unit?: string;
}

interface ComparedInstance {
  specificationID?: string | null;
  specification?: { rootSpecificationID?: string | null } | null;
  readingLocation?: string | null;
  partID?: string | null;
  part?: { reference?: string | null } | null;
  measurements?: readonly (Measurement | null)[] | null;
}

export interface ComparedSetup {
  _id?: string | null;
  chassisAssembly?: { nestedPartInstances?: readonly (ComparedInstance | null)[] | null } | null;
}

/** What belongs to the record and not to the car. */
const ignored: ReadonlySet<string> = new Set([
  ...['__typename', '_id', 'calculations', 'canopy', 'chassisAssembly', 'chassisAssemblyID', 'chassisID'],
  ...['customSimulationPayload', 'customSimulationPayloadEnabled', 'differentialSpecID', 'driverID', 'engineerID'],
  ...['flattened', 'isLocked', 'kinematicsExternalSpecID', 'kinematicsInternalSpecID', 'runSheet', 'runSheetID'],
  ...['createdAt', 'lastModifiedBy', 'setupComments', 'teamID', 'time', 'title', 'updatedAt'],
  // How the versions of a specification hang together.
  ...['iterationIDs', 'iterations', 'nextIterationID', 'prevIterationID', 'rootSpecificationID'],
]);

type Spec = SearchedChassisSpec | null | undefined;

const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null;

interface Choice {
  specificationID?: string | null;
  specification?: SpecificationVersion | null;
}

/** Another version of a specification is the same spring. The chassis tells it, or else what was read with the choice. */
function isSameSpecification(shown: Choice, compared: Choice, chassisSpec: Spec) {
  const [current, prev] = [shown, compared].map(({ specificationID }) => specificationID);
  if (!current || !prev) return false;
  if (idInChassisSpec(current, chassisSpec) === idInChassisSpec(prev, chassisSpec)) return true;
  const former = compared.specification?.rootSpecificationID ?? prev;
  // Whoever has just chosen another one still has the last one's description.
  return shown.specification?._id === current && isVersionOf(shown.specification, former);
}

/** Walks what is shown, beside what it is compared with. A block that is new is told value by value. */
function diffFields(shown: Record<string, unknown>, compared: unknown, path: string, spec: Spec): SetupChange[] {
  return Object.entries(shown).flatMap(([name, current]): SetupChange[] => {
    if (ignored.has(name)) return [];
    const key = path ? `${path}.${name}` : name;
    const prev = isObject(compared) ? compared[name] : undefined;
    if (isEqual(current, prev)) return [];
    if (name === 'specificationID' && isObject(compared) && isSameSpecification(shown, compared, spec)) return [];
    if (isObject(current) && (isObject(prev) || !prev)) return diffFields(current, prev, key, spec);
    if (!isObject(compared) && !notNullish(current)) return [];
    return [{ key, fieldKey: key, prev: prev ?? undefined, current: current ?? undefined }];
  });
}

/** Newer iterations of a specification keep the id of the first. */
const rootOf = ({ specification, specificationID }: ComparedInstance) =>
  specification?.rootSpecificationID ?? specificationID;

const placeOf = (instance: ComparedInstance) => `${rootOf(instance)} ${instance.readingLocation}`;

/** The first one of each place. A car has hundreds of parts. */
const byPlace = (instances: readonly ComparedInstance[]) =>
  new Map(instances.toReversed().map((instance) => [placeOf(instance), instance]));

/** A place that no setup path names stands as the part instance names it. */
const pathOfPlace = ({ readingLocation }: ComparedInstance) =>
  locationEnumToCamelCase(readingLocation) ?? readingLocation ?? '';

const hasNewPart = (shown: ComparedInstance, compared: ComparedInstance | undefined) =>
  shown.partID !== compared?.partID && shown.part?.reference !== VIRTUAL_PART;

const measuredAt = (instance: ComparedInstance | undefined, index: number | null | undefined, kind?: string) =>
  returnValueForProp(
    kind,
    instance?.measurements?.find((one) => one?.idx === index),
  ) ?? undefined;

/** The adjustable values and the parts of the shown setup's assembly. */
function diffInstances(
  shown: readonly ComparedInstance[],
  compared: readonly ComparedInstance[],
  chassisSpec: Spec,
): SetupChange[] {
  const former = byPlace(compared);
  const changes = shown.flatMap((instance): SetupChange[] => {
    const before = former.get(placeOf(instance));
    const specificationID = specificationOfPart(instance, chassisSpec);
    const spec = getSpecFromChassisSpec(specificationID, chassisSpec);
    const place = pathOfPlace(instance);
    const path = [place, spec?.name].filter(Boolean).join('.');
    const adjustables = spec?.name ? (spec.adjustableProperties ?? []).filter(notNullish) : [];
    const values = adjustables.flatMap(({ name, index, __typename: unit }): SetupChange[] => {
      const current = measuredAt(instance, index, unit);
      const prev = measuredAt(before, index, unit);
      if (isEqual(current, prev)) return [];
      const fieldKey = `spec.${specificationID}.adjustables.${index}.${instance.readingLocation}`;
      return [{ key: `${path}.${name ?? index}`, fieldKey, prev, current, unit }];
    });
    if (!hasNewPart(instance, before)) return values;
    const key = `${path}.PartReference`;
    const references = { prev: before?.part?.reference ?? undefined, current: instance.part?.reference ?? undefined };
    return [...values, { key, fieldKey: key, ...references }];
  });
  return uniqBy(changes, ({ key }) => key).sort((a, b) => placeInChanges(a.key) - placeInChanges(b.key));
}

/** The parts that were chosen, exchanged or taken away. */
function diffPartChoices(shown: readonly ComparedInstance[], compared: readonly ComparedInstance[]): SetupChange[] {
  const keyOf = (instance: ComparedInstance) => `part.custom.${rootOf(instance)}.${pathOfPlace(instance)}.select`;
  const [former, current] = [byPlace(compared), byPlace(shown)];
  const chosen = shown.flatMap((instance): SetupChange[] => {
    const before = former.get(placeOf(instance));
    if (!hasNewPart(instance, before)) return [];
    const references = { prev: before?.part?.reference ?? undefined, current: instance.part?.reference ?? undefined };
    return [{ key: keyOf(instance), ...references }];
  });
  const removed = compared
    .filter((instance) => !current.has(placeOf(instance)))
    .map((instance) => ({ key: keyOf(instance), prev: instance.part?.reference ?? undefined, current: undefined }));
  return uniqWith([...chosen, ...removed], isEqual);
}

/** What is different on the car: parts and their values first, then the setup's own values. */
export function compareSetups(
  shown: ComparedSetup | null | undefined,
  compared: ComparedSetup | null | undefined,
  chassisSpec: Spec,
): SetupChange[] {
  if (!shown || !compared) return [];
  const fields = diffFields(shown as Record<string, unknown>, compared, '', chassisSpec);
  const now = shown.chassisAssembly?.nestedPartInstances?.filter(notNullish);
  const before = compared.chassisAssembly?.nestedPartInstances?.filter(notNullish);
  if (!now || !before) return fields;
  return [...(chassisSpec ? diffInstances(now, before, chassisSpec) : []), ...diffPartChoices(now, before), ...fields];
}

/** A block that is gone, such as a corner, is told value by value, like a new one: its fields look for their own. */
function emptied(change: SetupChange): SetupChange[] {
  const { key, prev, current, unit } = change;
  if (!isObject(prev) || notNullish(current) || unit) return [change];
  return diffFields(prev, undefined, key, null).map(({ current, ...value }) => ({
    ...value,
    prev: current,
    current: undefined,
  }));
}

/** Value by value, without those that say only that nothing has become nothing. */
export const filterSetupChanges = (changes: readonly SetupChange[]): SetupChange[] =>
  changes.filter(({ prev, current }) => notNullish(prev) || notNullish(current)).flatMap(emptied);
