/*
 * Checks who may do what, from the rule for each operation down to single records and fields. The
 * first test compares the roles of the schema's mutations with a table written out by hand; the
 * others run real operations against a store opened for that test. Signing in sets the person for
 * whom the following operations run, so the order of sign-ins and calls within a test matters. The
 * large table of cases shares a single store, and its later cases see what earlier ones changed.
 */
import { expect, test } from 'vitest';
import { functions } from './operations/index.ts';
import { setPassword } from './passwords.ts';
import { rolesFor } from './rights.ts';
import type { Fields } from './store.ts';
import { openStore } from './testing/ask.ts';
import { makeToken, readToken } from './token.ts';

/** What each role may call. "Part" stands for addPart, updatePart and removePart, as far as they are there. */
const MAY: Record<string, string> = {
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER DRIVER FAULT_ADMIN MANAGEMENT MECHANIC READ_ONLY SETUP_REVIEWER TYRE_ENGINEER WORKSHOP_MANAGEMENT': `
    FlexLayoutConfig Me TimeSheetEntry approveTimeSheetEntries approveTimeSheetEntry setPassword
    unapproveTimeSheetEntries unapproveTimeSheetEntry`,
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER DRIVER FAULT_ADMIN MANAGEMENT MECHANIC SETUP_REVIEWER TYRE_ENGINEER WORKSHOP_MANAGEMENT': `
    CarSetup Comment Issue Job JobsMany LapByID LapDataByID ManyJobs PartInstance addLapSequence addRunSheet addTag
    applyLapSequenceToRunSheet applyLaptimeThresholds applyTimingImport assignTeam copyCarSetup draftRunSheets
    forceAddLap forwardAddPartInstance forwardUpdateCarSetup forwardUpsertPartInstance incrementRunSheet insertLap
    insertRun insertRunIntoSession manageJobs setLaptimeThresholds splitRunSheet unclaimCarSetup updateRunSheet
    upsertPartInstance`,
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER FAULT_ADMIN MANAGEMENT MECHANIC READ_ONLY SETUP_REVIEWER TYRE_ENGINEER WORKSHOP_MANAGEMENT': `
    appendChatThreadMessages createChatThread deleteChatThread setChatThreadTitle`,
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER FAULT_ADMIN MANAGEMENT MECHANIC SETUP_REVIEWER TYRE_ENGINEER WORKSHOP_MANAGEMENT': `
    Assembly Bop Calculation ChassisMeasurement ChassisSpecVersionOnCarSetups ChronalisWeatherServiceConfig
    FlattenedSimulationPayload HistoricalWeather ManySimResults ManyTyreSets ManyTyres Migrations Part ReportNote
    ReportNotesTemplate ReportTemplate RunFromRunPlan RunInRunPlan RunPlan RunToRunPlan ServerSettings
    SessionDebriefTemplate SetupOverviewConfig SetupSheetLayoutChassisSpec SetupSheetStyle SimResult SimulationDriveFile
    Specification SpecificationGroup TimingServiceConfig TrackingItem TrackingMeasurement TrackingMeasurementRecord
    TrackingRecord TrackingRecordGeneral TrackingRecordOverride TrackingRecordValue TrackingSource TrackingSourceAlias
    TrackingSourceSourceValueInAssembly Tyre TyreHandling TyreHandlingFromForm TyrePressureSheet TyrePressureSheetData
    TyreSet TyreSetsFromContestant TyreSetsFromEventContestant TyreSetsToContestant TyreSetsToEventContestant TyreWear
    TyresFromEventContestant TyresToContestant TyresToEventContestant Weather WeatherServiceConfig applyMigration
    applyPackage applyPackageItems calculateAllMileages calculateMileagesByRunSheetIDs cloneRunPlan copyAssembly
    copyChassisAssembly createTyresForContestant draftNotesFromTemplate fixAssemblyTracking fixPartInstanceArrays
    fixTrackingForAssemblyParts insertRunInRunPlan recalculatePartMileageByIDResolver regeneratePartTrackingHistory
    releaseChassisSpec reorderRunPlanRuns scrapManyTyres setAllTimingServiceConfigsInactive updateEvent updateSession
    upsertBop`,
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER MANAGEMENT SETUP_REVIEWER': `
    Chassis Contestant DriversInEventContestant EventContestant FullEvent ManyEventContestants RaceSeries Season addEvent
    addSession removeEvent removeSession`,
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER MANAGEMENT WORKSHOP_MANAGEMENT':
    'Package TemplateJobList clonePackage createPackage',
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER TYRE_ENGINEER': 'removeRunSheet',
  'ADMIN CAR_ENGINEER CHIEF_ENGINEER': 'AssemblyTemplate removeLapSequence updateLapSequence',
  'ADMIN CHIEF_ENGINEER MANAGEMENT': 'Project',
  'ADMIN CHIEF_ENGINEER': `
    CarDataServiceConfig RunSheetStyle activateCarDataServiceConfig claimCarSetup claimRunSheet fixPartInstancesResolver
    fixPartTrackingHistory`,
  'ADMIN MANAGEMENT': `
    Department Location Manufacturer Person PointsSystem Team Track TrackLayout UserEnum removeTag updateTag`,
  ADMIN: 'SsoProvider resetPassword unclaimRunSheet',
};

// Works from the schema, so a new mutation fails here until it is entered in the table above or
// counted among the open functions.
test('each operation names the roles that may call it', () => {
  const { schema } = openStore();
  const operations = Object.keys(schema.getMutationType()?.getFields() ?? {}).filter((one) => !functions.open.has(one));
  // Turns each line of the table round: every name in the text becomes a pair of that name and the
  // whole string of roles, ready for a map from operation to roles.
  const called = Object.entries(MAY).flatMap(([roles, names]) =>
    names
      .trim()
      .split(/\s+/)
      .map((name) => [name, roles]),
  );
  const rolesOf = new Map(called as [string, string][]);
  const wrong = operations.flatMap((operation) => {
    // The full name goes first, and the name without its verb is only the fallback. So addTag
    // finds its own entry with nearly all roles, updateTag finds the one for ADMIN and MANAGEMENT,
    // and addPart, which has no entry, is looked up as Part.
    const expected = rolesOf.get(operation) ?? rolesOf.get(operation.replace(/^(add|update|remove)/, ''));
    // The roles are sorted and joined to be compared as one string, which is why the keys of the
    // table must list them alphabetically. An operation without a rule gets a text that can't
    // equal any key, so it is reported too.
    const roles = rolesFor(operation)?.toSorted().join(' ') ?? 'nobody, since no rule names it';
    return roles === expected ? [] : `${operation}: ${roles}`;
  });
  // Comparing the whole list with an empty one shows every wrong operation in a single failure,
  // each with the roles it really has.
  expect(wrong).toEqual([]);
});

// Two rules in turn: MANAGEMENT may update persons in general but not an administrator, and an
// administrator may act on others as long as one remains.
test('an administrator is the matter of administrators, and never the last to go', async () => {
  const { store, signIn, ask } = openStore();
  const adminID = signIn('ADMIN', { username: 'first' });
  const otherID = signIn('ADMIN');
  const change = (_id: string, record: Fields) => ask('updatePerson', { _id, record }, '{ recordId }');
  const remove = (_id: string) => ask('removePerson', { _id }, '{ recordId }');
  signIn('MANAGEMENT');
  // Each of these is refused by itself: switching the account off, and changing its name or its
  // username.
  for (const record of [{ isActive: false }, { name: 'x' }, { username: 'x' }]) {
    await expect(change(adminID, record)).rejects.toThrow('Only an administrator');
  }
  await expect(remove(adminID)).rejects.toThrow('Only an administrator');
  // Passes although it sends a username, because "first" is the value already stored. A form may
  // send back protected fields as long as they don't change; the acronym isn't one of them.
  await change(adminID, { acronym: 'ABC', name: 'ADMIN', username: 'first' });

  // With an id as third argument an existing person signs in again instead of a new one, so the
  // administrator who acts is the one who will be left over.
  signIn('ADMIN', {}, otherID);
  // Goes by what the store holds rather than by known ids, so that no other administrator can be
  // left and hide the rule tested next.
  for (const { _id } of store.where('Person', 'role', 'ADMIN')) if (_id !== otherID) await remove(_id);
  // Being switched off or losing the role counts the same as being removed: each would leave
  // nobody to administer.
  for (const record of [{ isActive: false }, { role: 'DRIVER' }]) {
    await expect(change(otherID, record)).rejects.toThrow('last administrator');
  }
  await expect(remove(otherID)).rejects.toThrow('last administrator');
});

test('a token follows its person, and ends when the password is reset', async () => {
  const { store, add, signIn, ask } = openStore();
  const teamID = add('Team', { name: 'x' });
  const personID = add('Person', { username: 'me', role: 'DRIVER' });
  store.transaction(() => setPassword(store, personID, 'old'));
  // Made before the person changes, with the old role in it; the expectations below are about this
  // same token.
  const token = makeToken(store, { sub: personID, role: 'DRIVER' });
  signIn('ADMIN');
  await ask('updatePerson', { _id: personID, record: { role: 'MECHANIC', teamID } }, '{ recordId }');
  // The role and team come from the person as stored now, not from what was written into the
  // token, so a change of rights takes effect without a new login.
  expect(readToken(store, token)).toMatchObject({ role: 'MECHANIC', team: teamID });
  await ask('resetPassword', { username: 'me' }, '{ password }');
  expect(readToken(store, token)).toBeNull();
  // The reset ends the tokens made before it, not the person's access. This one is made right
  // after the reset, so old and new must be told apart however little time lies between them.
  expect(readToken(store, makeToken(store, { sub: personID }))).toMatchObject({ sub: personID });
});

test('a deleted entry of a tyre takes the pictures along that were uploaded for it, whatever else it names', async () => {
  const { add, store, signIn, ask } = openStore();
  signIn('MECHANIC');
  const mongoTyreId = add('Tyre', {});
  // The page uploads them before it saves the entry, so they name none.
  for (const _id of ['own', 'colleague']) add('File', { _id, targetType: 'tyreHandlingAttachment', targetID: '' });
  // A file uploaded for something else, which the entry will name all the same.
  add('File', { _id: 'other', targetType: 'issueComment', targetID: 'x' });
  // Adds an entry and then saves it with its files, in two steps as the form does. The last part
  // of each address is the id of a file in the store.
  const addEntry = async (...names: string[]) => {
    const { id } = await ask('addTyreHandling', { mongoTyreId }, '{ id }');
    const files = names.map((name) => ({ downloadUrl: `http://localhost/upload/file/download/${name}` }));
    await ask('updateTyreHandlingFromForm', { id, files }, '{ id }');
    return id;
  };
  // This entry is saved first and stays, so the colleague's picture belongs to it before the
  // second entry names the same file.
  await addEntry('colleague');
  // The entry names its own picture twice, which must not make the removal fail on the second
  // mention.
  await ask('removeTyreHandling', { id: await addEntry('own', 'own', 'colleague', 'other') });
  // Naming a file isn't enough to take it along: "colleague" was already claimed by the first
  // entry, and "other" was uploaded for a comment.
  expect(store.all('File').map(({ _id }) => _id)).toEqual(['colleague', 'other']);
});

// A table of single calls, each by a person of a given role in the team "Own", with the refusal
// that is expected or none.
test('who may change what', async () => {
  const { add, signIn, ask } = openStore();
  const [own, other] = ['Own', 'Other'].map((name) => add('Team', { name }));
  const runSheets: Fields = {
    free: add('RunSheet', { contestantID: 'c1' }),
    own: add('RunSheet', { teamID: own }),
    other: add('RunSheet', { teamID: other }),
    locked: add('RunSheet', { isLocked: true }),
  };
  const assemblyID = add('AnyAssembly', { type: 'CHASSIS' });
  const spareID = add('AnyAssembly', { type: 'SUB_ASSEMBLY' });
  // Ties the chassis to a setup of the other team. That is why changes to its measurements or its
  // part instances are judged as changes to this setup.
  const setupID = add('CarSetup', { teamID: other, chassisAssemblyID: assemblyID });
  const freeSetupID = add('CarSetup', {});
  // The first part belongs to the other team; the second has no team and is open to whoever may
  // edit parts.
  const [partID, freePartID] = [[other], []].map((teamIDs) => add('Part', { name: 'Wing', teamIDs }));
  const personID = add('Person', { name: 'x', role: 'DRIVER', teamID: own });
  const packageID = add('Package', { authorID: personID, isPublic: false });
  const simResultID = add('SimResult', { requesterID: personID });
  // The order of the two ids follows the order of false and true.
  const [privateID, publicID] = [false, true].map((isPublic) =>
    add('FlexLayoutConfig', { authorID: personID, isPublic }),
  );
  const layout = (_id: string, record: Fields) => ['updateFlexLayoutConfig', { _id, record }] as const;
  // Without a record it changes the run description, which a DRIVER may not do on a free run
  // sheet, while the info field is allowed.
  const edit = (runSheet: string, record: Fields = { runDescription: 'x' }) =>
    ['updateRunSheet', { _id: runSheets[runSheet], record }] as const;
  const person = (record: Fields) => ['updatePerson', { _id: personID, record }] as const;
  // The third entry is a piece of the expected message, and leaving it out means that the call
  // must succeed; the fourth adds fields to the person signed in, such as limits on what they see
  // or edit. Mind the order: the locked run sheet has to be tried by ADMIN and CHIEF_ENGINEER
  // before the MECHANIC unlocks it, and the person's list of events must be set before the cases
  // that empty or reorder it. Records made inside the table exist before the first case runs.
  const cases: [role: string, call: readonly [string, Fields], refused?: string, more?: Fields][] = [
    ['MANAGEMENT', person({ visibleEventIDs: ['e1', 'e2'] })],
    ['MANAGEMENT', person({ visibleEventIDs: [] }), 'Only who sees all', { visibleContestantIDs: ['c1'] }],
    // The form sends all lists each time.
    ['MANAGEMENT', person({ name: 'y', visibleEventIDs: ['e2', 'e1'] }), undefined, { visibleContestantIDs: ['c1'] }],
    ['MECHANIC', edit('free')],
    ['MECHANIC', edit('own')],
    ['MECHANIC', edit('other'), 'may not edit this run sheet'],
    ['MECHANIC', edit('free'), 'may not edit', { editableContestantIDs: ['c2'] }],
    ['SETUP_REVIEWER', edit('free'), 'may not edit'],
    ['SETUP_REVIEWER', edit('own')],
    ['DRIVER', edit('free'), 'may not edit'],
    ['DRIVER', edit('free', { info: 'x' })],
    ['READ_ONLY', edit('free', { info: 'x' }), 'role does not allow'],
    ['READ_ONLY', ['updateMe', { record: { acronym: 'x' } }]],
    ['READ_ONLY', ['addFlexLayoutConfig', { record: { name: 'x' } }]],
    ['READ_ONLY', ['removeFlexLayoutConfig', { _id: add('FlexLayoutConfig', {}) }], 'role does not allow'],
    ['READ_ONLY', layout(publicID, { name: 'x' }), 'role does not allow'],
    ['READ_ONLY', layout(privateID, { targetRoles: ['DRIVER'] })],
    ['DRIVER', layout(privateID, { targetRoles: ['DRIVER'], targetUserIDs: [] })],
    ['DRIVER', layout(privateID, { targetRoles: ['DRIVER'], name: 'x' }), 'Only its author'],
    ['CHIEF_ENGINEER', layout(privateID, { isPublic: true }), 'Only its author'],
    ['DRIVER', ['removeFlexLayoutConfig', { _id: privateID }], 'Only its author'],
    ['DRIVER', layout(publicID, { name: 'x' })],
    ['DRIVER', layout(publicID, { authorID: null }), 'Only its author'],
    ['ADMIN', layout(privateID, { name: 'x' })],
    ['READ_ONLY', ['incrementRunSheet', { prevRunSheetID: runSheets.free }], 'role does not allow'],
    ['MANAGEMENT', ['addRunSheet', { record: { contestantID: 'c1' } }], 'may not start a run'],
    ['SETUP_REVIEWER', ['addRunSheet', { record: { contestantID: 'c1' } }]],
    ['MECHANIC', ['incrementRunSheet', { prevRunSheetID: runSheets.other }], 'may not start a run'],
    ['MECHANIC', ['incrementRunSheet', { prevRunSheetID: runSheets.own }]],
    ['MECHANIC', ['addJob', { record: { runSheetID: runSheets.other } }], 'another team'],
    ['MECHANIC', ['addJob', { record: { runSheetID: runSheets.own } }]],
    ['DRIVER', ['removePart', { _id: 'x' }], 'role does not allow'],
    ['MECHANIC', ['updatePart', { _id: partID, record: { partNumber: 'x' } }], 'another team'],
    ['MECHANIC', ['removePart', { _id: partID }], 'another team'],
    ['MECHANIC', ['updatePart', { _id: freePartID, record: { partNumber: 'x' } }]],
    ['CHIEF_ENGINEER', ['updatePart', { _id: partID, record: { partNumber: 'x' } }]],
    // What was measured on a car is a part of its setup; its name isn't.
    ['MECHANIC', ['updateAssembly', { _id: assemblyID, record: { chassisMeasurements: null } }], 'edit this setup'],
    ['MECHANIC', ['updateAssembly', { _id: assemblyID, record: { name: 'x' } }]],
    ['MECHANIC', ['updateAssembly', { _id: spareID, record: { subAssemblyIDs: [assemblyID] } }], 'is a car itself'],
    ['DRIVER', ['releaseChassisSpec', { chassisSpecID: 'x' }], 'role does not allow'],
    ['CAR_ENGINEER', ['updateCarSetup', { _id: setupID, record: { isLocked: true } }], 'belongs to another team'],
    ['DRIVER', ['scrapManyTyres', { tyreIDs: [] }], 'role does not allow'],
    ['ADMIN', edit('other')],
    ['ADMIN', edit('locked'), 'is locked'],
    ['CHIEF_ENGINEER', ['addCarSetup', { record: { runSheetID: runSheets.locked } }], 'is locked'],
    ['MECHANIC', edit('locked', { isLocked: false })],
    ['DRIVER', edit('locked', { isLocked: false }), 'may not edit this run sheet'],
    ['MECHANIC', edit('own', { teamID: other }), 'role does not allow'],
    ['CHIEF_ENGINEER', ['forwardUpdateCarSetup', { carSetupID: freeSetupID, field: 'teamID' }], 'no value of a setup'],
    ['CHIEF_ENGINEER', ['updatePackage', { _id: packageID, record: { isPublic: false, name: 'x' } }]],
    ['CHIEF_ENGINEER', ['updatePackage', { _id: packageID, record: { isPublic: true } }], 'Only its author'],
    ['CHIEF_ENGINEER', ['removeSimResult', { _id: simResultID }], 'results of others'],
    [
      'CHIEF_ENGINEER',
      ['removeManySimResults', { filter: { _operators: { _id: { in: [simResultID] } } } }],
      'of others',
    ],
    ['MECHANIC', ['removeRunSheet', { _id: runSheets.free }], 'role does not allow'],
    ['CAR_ENGINEER', ['updateCarSetup', { _id: setupID, record: { title: 'x' } }], 'may not edit this setup'],
    ['CAR_ENGINEER', ['addPartInstance', { record: { parentID: assemblyID } }], 'may not edit this setup'],
    ['CAR_ENGINEER', ['addCarSetup', { record: { runSheetID: runSheets.other } }], 'may not edit this run sheet'],
    ['CAR_ENGINEER', ['unclaimCarSetup', { carSetupID: setupID }], 'may not edit this setup'],
    ['MANAGEMENT', person({ name: 'y', role: 'DRIVER', teamID: own })],
    ['MANAGEMENT', person({ role: 'ADMIN' }), 'Only an administrator'],
    ['MANAGEMENT', ['addPerson', { record: { name: 'z', role: 'ADMIN' } }], 'Only an administrator'],
    ['CHIEF_ENGINEER', person({ name: 'y' }), 'role does not allow'],
    ['MANAGEMENT', ['resetPassword', { username: 'x' }], 'role does not allow'],
    ['DRIVER', ['addTeam', { record: { name: 'x' } }], 'role does not allow'],
  ];
  for (const [role, [operation, args], refused, more] of cases) {
    // Each case signs in anew, so limits from one case don't carry over to the next. The extra
    // fields come last and could replace the team as well.
    signIn(role, { teamID: own, ...more });
    // Not awaited here, since the promise itself is handed to expect, which needs to see it fail.
    // Asking for __typename works for whatever object type an operation returns.
    const answer = ask(operation, args, '{ __typename }');
    // Names the case in a failure, as all of them run within one test and would otherwise look
    // alike.
    const title = `${role} ${operation} ${JSON.stringify(args)}`;
    if (refused) await expect(answer, title).rejects.toThrow(refused);
    else await expect(answer, title).resolves.toBeTruthy();
  }
});

test("a person's own update leaves the rights that it sends back, and passwords need the old one", async () => {
  const { store, get, signIn, ask } = openStore();
  const me = signIn('MECHANIC', { username: 'me' });
  store.transaction(() => setPassword(store, me, 'old'));
  // The profile form sends back the whole person, so rights among the fields must not make the
  // update fail; the name is saved and the right is left as it was.
  await ask(
    'updateMe',
    { record: { name: 'New', isTimeTrackerAdmin: true, editableContestantIDs: ['c'] } },
    '{ recordId }',
  );
  expect(get('Person', me)).toMatchObject({ name: 'New', role: 'MECHANIC' });
  // The field was never set, so undefined shows that the value sent was dropped and not stored as
  // true or false.
  expect(get('Person', me).isTimeTrackerAdmin).toBeUndefined();
  const change = (oldPassword: string) =>
    ask('setPassword', { username: 'me', oldPassword, newPassword: 'new password' }, '{ success }');
  // The failed try comes first on purpose: that the next call succeeds with "old" shows that it
  // changed nothing.
  await expect(change('wrong')).rejects.toThrow('old password is wrong');
  await change('old');
  // Logging in proves that the new password is the one in force, beyond the answer of the change
  // itself.
  expect((await ask('login', { username: 'me', password: 'new password' }, '{ token }')).token).toBeTruthy();
});
