/*
 * Checks that deleting a record leaves no id behind by oversight, first for the schema as a whole
 * and then with real deletions. The first test collects id fields with idFields, as paths such as
 * "RunSheet.driverID", and compares them with patterns made of REFERENCES and with the exceptions
 * in LEFT. The other two fill a store and delete records in an order that matters: refusals are
 * tried first, while the users still exist, and later checks rely on what the earlier deletions
 * left.
 */
import {
  type GraphQLNamedType,
  type GraphQLSchema,
  type GraphQLType,
  getNamedType,
  isAbstractType,
  isInputObjectType,
  isLeafType,
  isObjectType,
} from 'graphql';
import { expect, test } from 'vitest';
import { isRecord } from './links.ts';
import { REFERENCES } from './references.ts';
import { collectionOf, nounOf } from './schema.ts';
import { openStore } from './testing/ask.ts';

/** Ids that stay when their record goes. */
const LEFT = [
  // Who did something stays written, also of somebody who is gone.
  /(author|closedBy|createdBy|lastModifiedBy|qualityCheck|requester|updatedBy|user)ID$/,
  // An emptied list of rights would open everything.
  /\.(editableContestant|specificationWhiteList|target\w+|visible\w+)IDs$/,
  // Worked out from other records, or what a moment was like.
  /\.((job|iteration|lap|layout|nestedPartInstance|partInstance|session|simResult|subAssembly|subTask)IDs|bopID)$/,
  /^(Season|RaceSeries)\.\w+IDs$|\.(superParentID|chassisSpecRootID|rootSpecificationID|initialChassisSpecID)$/,
  /^(BestValues|RunSheet\.laps|TimingServiceStatus|TrackingMeasurementRecord\.assembly)\.|\.trackingSourceRecords\./,
  /^(Part\.(tracking.*|teamID|rootAssemblyIDs)|Tyre\.wearMeasurementIDs|CarDataServiceConfig\.PostProcessing.*)$/,
  // Not records that anybody deletes, or notes inside of others.
  /\.(participantIDs|buildSheet\w+IDs?)$|^ReportTemplate\.excludedNoteIDs/,
];

// A new id field in the schema fails here until it is listed in REFERENCES, or in LEFT if its ids
// are meant to stay.
test('each field that names a record says what happens when that one is deleted', () => {
  const { schema } = openStore();
  // Flattens the table to pairs of a collection and its paths, no matter in which list they stand.
  // isNeededBy is a function without entries of its own, so it adds nothing.
  const places = Object.values(REFERENCES).flatMap((references) => Object.values(references).flatMap(Object.entries));
  const known = places.flatMap(([from, paths]: [string, string[]]) =>
    paths.map((path) => {
      // Turns a path into a pattern: "CarSetup" with "*.specificationID" becomes
      // "^CarSetup\.(.+\.)?specificationID$", which matches
      // "CarSetup.front.spring.specificationID" and also the field at the top level. Dots are
      // escaped before the star is replaced, since the replacement has a dot that must stay a
      // wildcard. Only the first star is replaced, so a path may hold one.
      const pattern = `${from}.${path}`.replaceAll('[]', '').replaceAll('.', '\\.').replace('*\\.', '(.+\\.)?');
      return new RegExp(`^${pattern}$`);
    }),
  );
  // What the holder of a list is made of is unlinked where it is deleted.
  const elements = /^(AnySpecification\.(powertrain\.|aeroPackageSpecID$|\w+SpecIDs$)|ChassisMeasurement\.)/;
  // One matching pattern settles a path. The rest is compared as a list, so a failure names the
  // fields that nobody has decided about.
  const open = [...idFields(schema)].filter((path) => ![...known, ...LEFT, elements].some((one) => one.test(path)));
  expect(open).toEqual([]);
});

/** "CarSetup.front.spring.specificationID": all ids that records show or are written with. */
function idFields(schema: GraphQLSchema): Set<string> {
  // A set, because a record type and its inputs can lead to the same path.
  const found = new Set<string>();
  // The list in seen holds the types on the way down to this one, not all that were visited. So a
  // type that contains itself ends the walk, while one that two fields share is walked under both.
  function walk(type: GraphQLNamedType, path: string, seen: GraphQLNamedType[]) {
    // An interface or a union is followed through each type that it can be, under the same path.
    // The next line then returns for the abstract type itself.
    if (isAbstractType(type)) for (const kind of schema.getPossibleTypes(type)) walk(kind, path, seen);
    if ((!isObjectType(type) && !isInputObjectType(type)) || seen.includes(type)) return;
    for (const { name, type: inner } of Object.values(type.getFields())) {
      // List and non-null wrappers are taken off, so a field with many ids counts like one with a
      // single id.
      const field = getNamedType(inner as GraphQLType);
      // Nested objects are entered, but not a field that leads to another record: that one has a
      // collection of its own and is walked from there. Of the leaves only MongoID fields count,
      // and _id is passed over.
      if (!isLeafType(field) && !isRecord(field)) walk(field, `${path}.${name}`, [...seen, type]);
      else if (field.name === 'MongoID' && name !== '_id') found.add(`${path}.${name}`);
    }
  }
  for (const type of Object.values(schema.getTypeMap())) {
    if (!isObjectType(type) || !isRecord(type)) continue;
    const collection = collectionOf(schema, type);
    // An input may take an id that the record doesn't show, so both are walked. Where a type has
    // no such input, getType gives undefined, which the loop below skips.
    const inputs = ['CreateOne', 'UpdateById'].map((verb) => schema.getType(`${verb}${nounOf(type)}Input`));
    for (const one of [type, ...inputs]) if (one) walk(one, collection, []);
  }
  return found;
}

test('what is used stays, belongings go along, and others forget the id', async () => {
  const { store, add, get, ask } = openStore();
  const remove = (type: string, _id: string) => ask(`remove${type}`, { _id }, '{ recordId }');
  const driverID = add('Person', { name: 'driver' });
  const pointsSystemID = add('PointsSystem', {});
  const seasonID = add('Season', { name: '2027', pointsSystemRaceDefaultIDs: [pointsSystemID] });
  const teamID = add('Team', {});
  const tyreID = add('Tyre', {});
  const spareID = add('Tyre', {});
  const tyreSetID = add('TyreSet', { tyreIDFL: tyreID, tyreIDFR: spareID });
  // The id "other" belongs to no record made here. It shows that removing the set takes one id out
  // and leaves the rest of the list.
  const contestantID = add('Contestant', { name: 'Car 5', seasonID, teamID, tyreSetIDs: [tyreSetID, 'other'] });
  // The event has an entry of its own for the contestant, with its own list of tyre sets, so a
  // deletion must also reach ids in objects within a list.
  const contestants = [{ _id: contestantID, tyreSetIDs: [tyreSetID] }];
  const eventID = add('Event', { seasonID, contestants });
  const sessionID = add('Session', { eventID, shortName: 'FP1' });
  // The id of the tyre shares an object with a pressure of this run, which has to outlive the
  // tyre.
  const run = { sessionID, driverID, tyreSetID, tyreFL: { tyreID, pStartCold: 140000 }, NRunTiming: 3 };
  const runSheetID = add('RunSheet', run);
  const specificationID = add('AnySpecification', { type: 'ELASTIC', name: 'spring' });
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS', name: 'Chassis 7' });
  const partID = add('Part', { specificationID });
  add('PartInstance', { parentID: assemblyID, partID });
  const source = add('CarSetup', {
    title: 'Base',
    chassisAssemblyID: assemblyID,
    frontLeft: { spring: { specificationID } },
  });
  const copied = { sourceSetupID: source, targetRunSheetID: runSheetID };
  // The copy has the same title and specification, but an assembly of its own with its own part
  // instance. That is why the specification counts two car setups below and the part two
  // instances, while the first assembly still has one user.
  const { newSetupID } = await ask('copyCarSetup', copied, '{ newSetupID }');

  // The messages count users by kind and add names where there are some. The run is "FP1 Run 3"
  // from the shortName of its session and its NRunTiming of 3. Two setups with one title give a
  // single "Base", and the part has no name, so no brackets follow it.
  for (const [type, id, users] of [
    ['Person', driverID, 'used by 1 run sheet (FP1 Run 3) and 1 car setup (Base)'],
    ['PointsSystem', pointsSystemID, '1 season (2027)'],
    ['Team', teamID, '1 contestant (Car 5)'],
    ['Specification', specificationID, '2 car setups (Base) and 1 part'],
    ['Assembly', assemblyID, '1 car setup (Base)'],
    ['Part', partID, '2 part instances (Chassis 7)'],
  ]) {
    // A refused deletion must change nothing, since the steps below go on with the same records.
    // The second argument of expect only labels a failure with the type.
    await expect(remove(type, id), type).rejects.toThrow(users);
  }

  // The spare is still in the set, but TyreSet stands under namedBy and not under usedBy, so that
  // doesn't hold it back.
  await remove('Tyre', spareID);
  expect(get('TyreSet', tyreSetID).tyreIDFR).toBeUndefined();
  await remove('Tyre', tyreID);
  // The path is a plain "tyreFL.tyreID", so the object stays with its pressure and loses the id
  // alone. The mileagePreRun of 0 was not given above.
  expect(get('RunSheet', runSheetID).tyreFL).toEqual({ pStartCold: 140000, mileagePreRun: 0 });
  await ask('removeManyTyreSets', { tyreSetIDs: [tyreSetID] }, '{ deletedCount }');
  expect(get('Contestant', contestantID).tyreSetIDs).toEqual(['other']);
  // The path "contestants.tyreSetIDs" has no brackets, so the entry stays with an empty list. The
  // end of this test shows the opposite with "contestants[]._id".
  expect(get('Event', eventID).contestants).toEqual([{ _id: contestantID, tyreSetIDs: [] }]);
  expect(get('RunSheet', runSheetID).tyreSetID).toBeUndefined();

  await remove('CarSetup', newSetupID);
  // Copying had put the id of the new setup into its target run sheet, which forgets it now.
  expect(get('RunSheet', runSheetID).setupID).toBeUndefined();
  // The assembly made for the copy is gone with it, and so is its part instance. The original
  // assembly stays with its one instance.
  expect(store.all('AnyAssembly').map(({ _id }) => _id)).toEqual([assemblyID]);
  expect(store.all('PartInstance')).toHaveLength(1);

  const jobID = add('Job', { runSheetID });
  // This job names no run sheet, only a parent. It goes in two steps: the run sheet takes the
  // first job along, and that one takes this.
  add('Job', { parentID: jobID });
  add('Lap', { runSheetID });
  const planID = add('RunPlan', { runs: [{ runSheetID, NRun: 1 }] });
  await remove('RunSheet', runSheetID);
  expect([...store.all('Job'), ...store.all('Lap')]).toEqual([]);
  // The run stays in the plan without the id, since "runs.runSheetID" is a path without brackets.
  expect(get('RunPlan', planID).runs[0]).not.toHaveProperty('runSheetID');
  await remove('Contestant', contestantID);
  // Here the entry itself stands for the contestant, so it goes as a whole instead of staying
  // without an id.
  expect(get('Event', eventID).contestants).toEqual([]);
});

test('a run sheet layout stays while somebody has it who still works here', async () => {
  const { add, get, ask } = openStore();
  const styleID = add('RunSheetStyle', { name: 'Race' });
  // Both have the layout as their default; apart from the name they differ only in isActive.
  const [tom, former] = [true, false].map((isActive) =>
    add('Person', { name: isActive ? 'Tom' : 'Ann', isActive, defaultRunSheetStyleID: styleID }),
  );
  const remove = () => ask('removeRunSheetStyle', { _id: styleID }, '{ recordId }');
  // Only Tom is counted. Ann has the same id, but isNeededBy gives false for somebody whose
  // isActive is false.
  await expect(remove()).rejects.toThrow('used by 1 person (Tom)');
  // Tom's default moves to another layout, and the old one becomes the one he compares with. That
  // field stands under namedBy alone, so it doesn't block the deletion.
  const record = { defaultRunSheetStyleID: add('RunSheetStyle', {}), defaultRunSheetCompareStyleID: styleID };
  await ask('updatePerson', { _id: tom, record }, '{ recordId }');
  await remove();
  // One deletion cleans both fields: Ann loses her default, and Tom the layout for comparing.
  expect(get('Person', former)).not.toHaveProperty('defaultRunSheetStyleID');
  expect(get('Person', tom)).not.toHaveProperty('defaultRunSheetCompareStyleID');
});
