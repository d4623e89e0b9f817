/*
 * Answers the lists of parts and assemblies, puts parts into assemblies and takes them out, and
 * computes some fields of both. A list is narrowed first by its own arguments, then by the grid's
 * filter, and cut into pages last. A change that carries forward first works out which later
 * assemblies of the session it concerns, by following the assembly to its root, that root's setup
 * and the setups after it, and only then writes. All of this reads and writes the store of the
 * context it is given; the module keeps no state between calls.
 */
import type { ComputedFields, Context, Operations } from '../context.ts';
import { isSeen } from '../limits.ts';
import { inOrder, paged } from '../list.ts';
import { nameOf } from '../removal.ts';
import { listed } from '../resolve.ts';
import { isPartOfOthers } from '../rights.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { remove, update } from '../write.ts';
import { allParts, rootOf } from './assemblies.ts';
import { holdingTheSame, laterSetups } from './car-setups.ts';
import { hasChosen, takeOutFormer } from './element-parts.ts';
import { timeOf } from './lap-times.ts';
import { build, measure, partAt, place } from './part-places.ts';
import { isActive } from './part-status.ts';
import { assemblyOfRun, runsOf } from './runs-of-assembly.ts';
import { elementsOf, rootIDOf } from './specification-versions.ts';
import { lapsDriven } from './stored-laps.ts';
import { distanceOfDrive, lifetimeMileage } from './tracking.ts';

/** The placeholder of a part that nobody has made yet. */
const DUMMY = '_dummyPartVLM';

type Test = (part: Stored, wanted: Value, context: Context) => boolean;
/**
 * A part without the field counts as having an empty text, so it fails for a text that is wanted.
 * Case is ignored on both sides.
 */
const contains =
  (field: string): Test =>
  (part, wanted) =>
    (part[field] ?? '').toLowerCase().includes(wanted.toLowerCase());
/**
 * The field may hold one value or a list, and flat() makes a list of both. One value in common is
 * enough, while an empty list of wanted values narrows nothing.
 */
const isOneOf =
  (field: string): Test =>
  (part, wanted) =>
    !wanted.length || [part[field]].flat().some((value) => wanted.includes(value));

/**
 * Gives an empty object where nothing is found, so callers can read a name or type without a check
 * and get undefined.
 */
const specificationOf = ({ specificationID }: Fields, { store }: Context): Fields =>
  store.get('AnySpecification', specificationID) ?? {};

/** What the lists of parts are narrowed by, beside the grid's own filter. An argument that is empty narrows nothing. */
const NARROWED_BY: Record<string, Test> = {
  description: contains('description'),
  eligibleEventTypes: isOneOf('eligibleEventTypes'),
  // A false here lets the dummies through rather than asking for them; partActive and
  // userEnumPartStatusActive treat false the same way.
  hideDummyParts: ({ reference }, wanted) => !wanted || reference !== DUMMY,
  locationIDs: isOneOf('locationID'),
  manufacturerIDs: isOneOf('manufacturerID'),
  manufacturerSerialNumber: contains('manufacturerSerialNumber'),
  // Both bounds are inclusive. A bound of 0 counts as given: mileageMax 0 leaves the parts that
  // have not run yet.
  mileageMax: (part, wanted, { store }) => lifetimeMileage(store, part) <= wanted,
  mileageMin: (part, wanted, { store }) => lifetimeMileage(store, part) >= wanted,
  partActive: (part, wanted, context) => !wanted || isActive(part, context),
  partNumber: contains('partNumber'),
  partReference: contains('reference'),
  partType: ({ userEnumPartTypeID }, wanted) => userEnumPartTypeID === wanted,
  // The wanted ID may be that of the part's own specification or of the root it derives from, so
  // the root itself is found along with its iterations.
  rootSpecificationID(part, wanted, context) {
    const { _id, rootSpecificationID } = specificationOf(part, context);
    return [rootSpecificationID, _id].includes(wanted);
  },
  specificationID: ({ specificationID }, wanted) => specificationID === wanted,
  specName: (part, wanted, context) => contains('name')(specificationOf(part, context) as Stored, wanted, context),
  specTypes: (part, wanted, context) => !wanted.length || wanted.includes(specificationOf(part, context).type),
  teamIDs: isOneOf('teamIDs'),
  userEnumPartStatusActive: (part, wanted, context) => !wanted || isActive(part, context),
  userEnumPartStatusID: ({ partStatus }, wanted) => partStatus?.userEnumPartStatusID === wanted,
  userEnumPartTypeID: ({ userEnumPartTypeID }, wanted) => userEnumPartTypeID === wanted,
};

/**
 * Each argument beyond those named here is looked up in NARROWED_BY, so a new argument in the
 * schema needs an entry there under the same name.
 */
function parts({ filter, sort, perPage, page, chassisSpecID, ...narrow }: Fields, context: Context) {
  const { store } = context;
  // Only null, undefined and the empty text are dropped. False, 0 and an empty list still reach
  // their tests, which must decide themselves what these mean.
  const tests = Object.entries(narrow).filter(([, wanted]) => wanted != null && wanted !== '');
  // A part fits all iterations of what it was made as.
  const chassis = chassisSpecID && store.get('AnySpecification', chassisSpecID);
  // Specifications are compared by their roots, so a part made to one iteration is found for a
  // chassis that lists another. If the chassis is unknown this is no set, and the test below then
  // leaves out every part.
  const roots = chassis && new Set([chassis, ...elementsOf(store, chassisSpecID)].map(rootIDOf));
  const found = store.all('Part').filter((part) => {
    if (chassisSpecID && !roots?.has(rootIDOf(specificationOf(part, context)))) return false;
    return !isPartOfOthers(context, part) && tests.every(([name, wanted]) => NARROWED_BY[name](part, wanted, context));
  });
  return paged(listed(context, context.schema.getType('Part') as never, found, { filter, sort }), { perPage, page });
}

export const operations: Operations = {
  partsAdvancedFilter: parts,
  partsForChassisSpec: parts,

  // An assembly counts as used as soon as its root has a run, so one that is built into a driven
  // car is hidden with it.
  assembliesAdvancedFilter(args, context) {
    const { allPartInstancesActive, hideAssembliesUsedInRunSheets } = args;
    const assemblies = context.store.all('AnyAssembly').filter((assembly) => {
      const isLeftOut = hideAssembliesUsedInRunSheets && runOf(context, assembly);
      return !isLeftOut && (!allPartInstancesActive || areAllActive(context, assembly));
    });
    return paged(listed(context, context.schema.getType('AnyAssembly') as never, assemblies, args), args);
  },

  partsInEvent: ({ eventID, contestantID }, context) => ({ items: partsInEvent(context, eventID, contestantID) }),

  // The new instance has to exist before the former part is taken out, since takeOutFormer works
  // from the instance. Without a partID the place is built empty and nothing is taken out.
  addPartInstance({ record }, context) {
    const instance = build(context, record.parentID, record);
    if (record.partID) takeOutFormer(context, instance);
    return { recordId: instance._id };
  },

  updatePartInstance({ _id, record }, context) {
    const instance = update(context, 'PartInstance', _id, record);
    if (record.partID) takeOutFormer(context, instance);
    return { recordId: _id };
  },

  upsertPartInstance({ parentID, readingLocation, specificationID, measurementIndex, measurements }, context) {
    const instance = place(context, parentID, { readingLocation, specificationID });
    return { recordId: measure(context, instance, measurementIndex, measurements)._id };
  },

  // Carries one change to the later assemblies that held the same as the given one. What was set
  // differently further on is thereby left alone.
  forwardUpsertPartInstance(args, context) {
    const { chassisAssemblyID, readingLocation, specificationID, measurementIndex, measurements } = args;
    /** What this changes, as an assembly has it now. */
    const held = (assemblyID: string) => {
      const part = partAt(context, assemblyID, { readingLocation, specificationID });
      // An entry without idx counts as index 0, as does a call without measurementIndex. Of the
      // entries { idx: 1 } and one that has no idx, such a call finds the second.
      const measured = part?.measurements?.find(({ idx = 0 }: Fields) => idx === (measurementIndex ?? 0));
      // An argument that isn't given puts false here whatever the assembly holds, so only what is
      // about to change is compared. Null stands for an empty place. A call with just a new part
      // gives the choice, the present partID or null, false and an empty list.
      return [
        // Another damper was chosen on purpose, and the part isn't made to that.
        hasChosen(context, assemblyID, { readingLocation, specificationID }),
        args.newPartID !== undefined && (part?.partID ?? null),
        args.trackingItemReferenceDate !== undefined && (part?.trackingItemReferenceDate ?? null),
        Object.keys(measurements ?? {}).map((name) => measured?.[name] ?? null),
      ];
    };
    // The comparison comes before the first write, because place and update change what held
    // reads.
    const assemblies = holdingTheSame(assembliesFrom(context, chassisAssemblyID), held);
    const changed = assemblies.map((assemblyID) => {
      const instance = place(context, assemblyID, { readingLocation, specificationID });
      // An emptied choice takes the part out.
      if (args.newPartID === null) return remove(context, 'PartInstance', instance._id);
      const { newPartID: partID, trackingItemReferenceDate } = args;
      // A date of null is written and so clears the old one, while undefined leaves it. A partID
      // is written only if there is one, as null has returned above.
      const record = {
        ...(partID && { partID }),
        ...(trackingItemReferenceDate !== undefined && { trackingItemReferenceDate }),
      };
      const updated = update(context, 'PartInstance', instance._id, record);
      if (partID) takeOutFormer(context, updated);
      return measurements ? measure(context, updated, measurementIndex ?? 0, measurements) : updated;
    });
    return { updatedPartInstanceIDs: changed.map(({ _id }) => _id) };
  },

  forwardAddPartInstance({ partID, readingLocation, chassisAssemblyID }, context) {
    const record = { partID, readingLocation };
    // A run that has the part already keeps it as it is.
    const lacking = assembliesFrom(context, chassisAssemblyID).filter(
      (parentID) => !context.store.where('PartInstance', 'parentID', parentID).some((one) => one.partID === partID),
    );
    // The list of lacking assemblies is complete before anything is built, and each gets an
    // instance of its own from the same record.
    const added = lacking.map((parentID) => build(context, parentID, record));
    return { createdPartInstanceIDs: added.map(({ _id }) => _id) };
  },
};

/** The parts that the event's runs were driven with, and in which runs. */
export function partsInEvent(context: Context, eventID: string, contestantID?: string): Fields[] {
  const { store } = context;
  const sessions = inOrder(store.where('Session', 'eventID', eventID), 'tSessionStart');
  // For each part ID the runs it was in: drive is kept to measure the distance, use is what the
  // answer shows.
  const uses = new Map<string, { drive: { assembly: Stored; run: Stored }; use: Fields }[]>();
  for (const session of sessions) {
    for (const run of inOrder(store.where('RunSheet', 'sessionID', session._id), 'NRunTiming')) {
      const setup = store.get('CarSetup', run.setupID);
      const assembly = assemblyOfRun(store, run);
      if (!assembly || (contestantID && run.contestantID !== contestantID)) continue;
      const laps = lapsDriven(store, run);
      // A lap without a time adds 0 to runTime, so laps of 100, none and 99 give 199. With no
      // driven laps it is null, which differs from a time of 0.
      const use = {
        assemblyID: assembly._id,
        assemblyName: assembly.name,
        carSetupID: setup?._id,
        carSetupTitle: setup?.title,
        contestantID: run.contestantID,
        runID: run._id,
        runTime: laps.length ? laps.reduce((sum, lap) => sum + (timeOf(lap) ?? 0), 0) : null,
        runName: nameOf(store, 'RunSheet', run),
      };
      // The set counts a run once for a part that sits in several places of the assembly;
      // otherwise its distance would be added twice.
      const partIDs = new Set(allParts(context, assembly._id).map(({ partID }) => partID));
      for (const id of partIDs) uses.set(id, [...(uses.get(id) ?? []), { drive: { assembly, run }, use }]);
    }
  }
  return [...uses].flatMap(([id, list]) => {
    const part = store.get('Part', id);
    if (!part) return [];
    const runs = list.map(({ drive, use }): Fields => ({ ...use, mileage: distanceOfDrive(store, part, drive) }));
    // The sum is taken before runs are hidden. With runs of 20 and 30 of which only the first is
    // shown, runDistance is still 50.
    const runDistance = runs.reduce((sum, { mileage }) => sum + mileage, 0);
    // The index holds for both lists because runs was mapped one to one from list. Filtering runs
    // earlier would break that.
    const shown = runs.filter((_, index) => isSeen(context, 'RunSheet', list[index].drive.run));
    return shown.length ? [{ part, runs: shown, runDistance, serviceMileage: lifetimeMileage(store, part) }] : [];
  });
}

/** This assembly and those that the later runs of the session are driven with. */
function assembliesFrom(context: Context, assemblyID: string): string[] {
  // Without a setup for the root only the given assembly remains. It comes first, and the set
  // keeps it from being changed twice if it is among the later ones too.
  const root = rootOf(context, assemblyID);
  const [setup] = context.store.where('CarSetup', 'chassisAssemblyID', root?._id);
  const later = setup ? laterSetups(context, setup).flatMap(({ chassisAssemblyID }) => chassisAssemblyID ?? []) : [];
  return [...new Set([assemblyID, ...later])];
}

/**
 * An assembly without parts counts as active, since every() is true for an empty list. A part that
 * isn't found has no status and falls to the default of isActive.
 */
const areAllActive = (context: Context, { _id }: Stored): boolean =>
  allParts(context, _id).every(({ partID }) => isActive(context.store.get('Part', partID) ?? {}, context));

/** That of its car, for one that is built into it. */
function runOf(context: Context, { _id }: Stored): Stored | undefined {
  const root = rootOf(context, _id);
  return root && runsOf(context.store, root)[0];
}

const ofAssembly: ComputedFields = {
  allPartInstanceActive: (assembly, _, context) => areAllActive(context, assembly),
  chassisSpecName: ({ chassisSpecID }, _, { store }) => store.get('AnySpecification', chassisSpecID)?.name,
  runSheetName(assembly, _, context) {
    const run = runOf(context, assembly);
    return run && nameOf(context.store, 'RunSheet', run);
  },
};

/**
 * The computed fields of assemblies are entered once for each concrete type, under keys such as
 * SubAssembly.runSheetName.
 */
export const fields: ComputedFields = {
  ...Object.fromEntries(
    ['ChassisAssembly', 'SubAssembly'].flatMap((type) =>
      Object.entries(ofAssembly).map(([name, read]) => [`${type}.${name}`, read]),
    ),
  ),
  'Part.chassisSpecName'(part, _, context) {
    // A chassis specification is named by itself, any other by the chassis it refers to.
    const { name, type, chassisSpecID } = specificationOf(part, context);
    return type === 'CHASSIS' ? name : context.store.get('AnySpecification', chassisSpecID)?.name;
  },
  'Part.rootSpecificationID': (part, _, context) => rootIDOf(specificationOf(part, context)),
  'Part.team': ({ teamIDs }, _, { store }) => store.get('Team', teamIDs?.[0]),
  'Part.teamID': ({ teamIDs }) => teamIDs?.[0],
  'PartStatus.active': (partStatus, _, context) => isActive({ partStatus }, context),
  'PartStatus.userEnumPartStatusName': ({ userEnumPartStatusID }, _, { store }) =>
    store.get('AnyUserEnum', userEnumPartStatusID)?.name,
};
