/*
 * Drives requests about tyres, tyre sets, run sheets and pressure sheets against a store that each
 * test opens for itself, and compares the answers with worked-out mileages or with the records
 * left behind. Records are put in with add, whose id links the next ones, so a session, a set and
 * its tyres have to exist before the run that names them. Laps give a run its distance, here 5000
 * for each one, and that distance moves on to the tyres named at the run's corners. The order of
 * runs and exchanges is therefore part of each case: the same calls in another order give other
 * numbers.
 */
import { expect, test } from 'vitest';
import type { Fields } from '../store.ts';
import { openStore } from '../testing/ask.ts';

// One set goes from its making through runs, a removed lap and changed corners to scrapping. Each
// step builds on the numbers that the last one left, so a step put in between shifts the
// expectations after it.
test('tyres: made for a car, and worn by its runs', async () => {
  const { store, add, get, ask } = openStore();
  const seasonID = add('Season', {});
  const contestantID = add('Contestant', { seasonID });
  const eventID = add('Event', { seasonID, tEventStart: '2026-05-01T00:00:00.000Z' });
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  const tyre = (name: string) => ({ name, sRunInitial: 1000, wearMarkers: [['m1', 0.003]] });
  const sets = [{ tyreSetName: 'A', tyreFL: tyre('FL'), tyreFR: tyre('FR'), tyreRL: tyre('RL'), tyreRR: tyre('RR') }];
  const made = await ask('createTyresForContestant', { contestantID, eventID, sets }, '{ tyreIDs tyreSetIDs }');
  expect(get('Contestant', contestantID)).toMatchObject({ tyreIDs: made.tyreIDs, tyreSetIDs: made.tyreSetIDs });
  // Each of the four new tyres comes with a wear record of its own, made from the markers sent
  // with it.
  expect(store.all('TyreWear')).toHaveLength(4);

  const [tyreSetID] = made.tyreSetIDs;
  const layoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  // Only the front left corner names a tyre. The other three belong to the set but aren't on this
  // run, so they have to stay at their initial 1000.
  const runSheetID = add('RunSheet', { sessionID, contestantID, tyreSetID, tyreFL: { tyreID: made.tyreIDs[0] } });
  const laps = [1, 2].map((NLapRun) => add('Lap', { runSheetID, NLapRun, trackLayoutID: layoutID }));
  // Sorting by name puts the tyres in the order FL, FR, RL, RR, so the first number is that of the
  // mounted one.
  const mileages = async () =>
    (await ask('tyres', { sort: 'NAME_ASC' }, '{ items { mileage } }')).items.map(({ mileage }: Fields) => mileage);
  // 1000 at first and two laps of 5000 make 11000.
  expect(await mileages()).toEqual([11_000, 1000, 1000, 1000]);
  const steps = '{ tyreSetMileages { sessions { startMileage endMileage runs { endMileage } } } }';
  // The session starts with what the tyre had before its first run, 1000, and ends where its last
  // run ended.
  expect((await ask('tyreMileageAtSessionStart', { tyreSetIDs: [tyreSetID] }, steps)).tyreSetMileages).toEqual([
    { sessions: [{ startMileage: 1000, endMileage: 11_000, runs: [{ endMileage: 11_000 }] }] },
  ]);
  // A removed lap is taken off again: the mileage is worked out anew from the runs, 1000 + 5000.
  await ask('removeLapByID', { _id: laps[0] }, '{ recordId }');
  expect(await mileages()).toEqual([6000, 1000, 1000, 1000]);
  // This run has no laps and adds nothing. It is there for its mileagePreRun, what the mounted
  // tyre had run before it.
  const second = { sessionID, contestantID, NRunTiming: 2, tyreFL: { tyreID: made.tyreIDs[0] } };
  const secondID = add('RunSheet', second);
  const mileagePreRun = () => get('RunSheet', secondID)?.tyreFL.mileagePreRun;
  expect(mileagePreRun()).toBe(6000);
  // Another tyre at the corner brings its own past. The front right one has never run, so the
  // value falls from 6000 to its initial 1000.
  await ask('updateRunSheet', { _id: secondID, record: { tyreFL: { tyreID: made.tyreIDs[1] } } }, '{ recordId }');
  expect(mileagePreRun()).toBe(1000);
  await ask('updateRunSheet', { _id: secondID, record: { tyreFL: { tyreID: null } } }, '{ recordId }');
  // An emptied corner is written as null, so the 1000 of the tyre that was taken off doesn't stay
  // behind.
  expect(mileagePreRun()).toBeNull();

  const sheet = { eventID, contestantID };
  await ask('updateTyrePressureSheetData', { ...sheet, sessionID, tyreSetID, record: { comment: 'x' } }, '{ _id }');
  const read = await ask('tyrePressureSheet', sheet, '{ sessions { tyreSetupData { tyreSetID comment selected } } }');
  // The comment is laid over the starting plan, so selected is still true although nobody sent it.
  expect(read.sessions).toEqual([{ tyreSetupData: [{ tyreSetID, comment: 'x', selected: true }] }]);
  // The write has stored the sheet, and reading it adds no second one.
  expect(store.all('TyrePressureSheet')).toHaveLength(1);
  const scrap = await ask('scrapManyTyres', { tyreIDs: made.tyreIDs }, '{ updatedCount }');
  expect(scrap.updatedCount).toBe(4);
  // A set counts as scrapped once all of its tyres are, and the filter then leaves it out.
  expect((await ask('tyreSets', { filter: { hideScrapped: true } }, '{ count }')).count).toBe(0);
});

test('a set starts a session with what its tyres had run until then, also in other sets', async () => {
  const { add, ask } = openStore();
  const tyreIDFL = add('Tyre', { sRunInitial: 1000 });
  // The same tyre is in all three sets, so whatever one of them drives counts for the others.
  const [own, other, unused] = [1, 2, 3].map(() => add('TyreSet', { tyreIDFL }));
  const layoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  const eventID = add('Event', { trackLayoutIDs: [layoutID], contestants: [{ _id: 'c', tyreSetIDs: [own, unused] }] });
  const drive = (day: number, sets: string[]) => {
    const sessionID = add('Session', { eventID, tSessionStart: `2026-05-0${day}T10:00:00.000Z` });
    for (const [index, tyreSetID] of sets.entries()) {
      // Runs within a session are ordered by NRunTiming, so it has to rise with the index.
      // Sessions are ordered by their start.
      const run = { sessionID, contestantID: 'c', NRunTiming: index + 1, tyreSetID, tyreFL: { tyreID: tyreIDFL } };
      add('Lap', { runSheetID: add('RunSheet', run), NLapRun: 1 });
    }
  };
  drive(1, [own, own]);
  drive(2, [other]);
  drive(3, [own]);
  const answer = '{ tyreSetMileages { sessions { startMileage endMileage } } }';
  const { tyreSetMileages } = await ask('tyreMileageAtSessionStart', { tyreSetIDs: [own, unused] }, answer);
  const kilometres = tyreSetMileages.map(({ sessions }: Fields) =>
    sessions.map(({ startMileage, endMileage }: Fields) => [startMileage / 1000, endMileage / 1000]),
  );
  // The tyre goes 1, 6, 11 on the first day, 16 on the second and 21 on the third. The second
  // session starts at 11 for the first set and also ends there, because it was another set that
  // took the tyre on to 16. The unused set shows the same starts, each with an end equal to it.
  expect(kilometres).toEqual([
    [
      [1, 11],
      [11, 11],
      [16, 21],
    ],
    [
      [1, 1],
      [11, 11],
      [16, 16],
    ],
  ]);
});

test('a tyre has one corner of a set, and a set that was deleted goes on no car', async () => {
  const { add, get, ask } = openStore();
  const [first, second] = ['A', 'B'].map((name) => add('Tyre', { name }));
  const _id = add('TyreSet', { tyreIDFL: first });
  const choose = (record: Fields) => ask('updateTyreSet', { _id, record }, '{ recordId }');
  await expect(choose({ tyreIDFR: first })).rejects.toThrow('already in another corner');
  // Both corners change in one request, so the first tyre is in one corner only when the request
  // is done.
  await choose({ tyreIDFL: second, tyreIDFR: first });
  await choose({ tyreIDFL: null });
  expect(get('TyreSet', _id)).toMatchObject({ tyreIDFR: first });

  const runSheetID = add('RunSheet', {});
  const plan = add('RunPlan', { runs: [{ _id: 'r', NRun: 1 }] });
  const drive = () => ask('updateRunSheet', { _id: runSheetID, record: { tyreSetID: _id } }, '{ recordId }');
  const planned = { runPlanID: plan, NRun: 1, updatedFields: { tyreSetID: _id } };
  await drive();
  // The set is taken off before it is deleted, so the next attempt chooses it anew and doesn't
  // just repeat what the run already has.
  await ask('updateRunSheet', { _id: runSheetID, record: { tyreSetID: null } }, '{ recordId }');
  await ask('removeManyTyreSets', { tyreSetIDs: [_id] }, '{ deletedCount }');
  await expect(drive()).rejects.toThrow('does not exist any more');
  // A planned run refuses the deleted set just as a run sheet does.
  await expect(ask('updateRunInRunPlan', planned, '{ _id }')).rejects.toThrow('does not exist any more');
});

test('a set that gets a tyre from elsewhere has gone as far as that one', async () => {
  const { add, ask } = openStore();
  const contestantID = add('Contestant', {});
  const tyreIDs = ['worn', 'new', 'other'].map((name) => add('Tyre', { name, sRunInitial: 0 }));
  const [worn, fresh, other] = tyreIDs;
  // The third tyre is in both sets but at no corner of a run, so it stays at 0 and never decides
  // how far a set has gone.
  const [first, second] = [worn, fresh].map((tyreIDFL) => add('TyreSet', { tyreIDFL, tyreIDFR: other }));
  const eventID = add('Event', { contestants: [{ _id: contestantID, tyreSetIDs: [first, second] }] });
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  const trackLayoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  const drive = (NRunTiming: number, tyreSetID: string, tyreID: string) => {
    const run = { sessionID, contestantID, NRunTiming, tyreSetID, tyreFL: { tyreID } };
    add('Lap', { runSheetID: add('RunSheet', run), NLapRun: 1, trackLayoutID });
  };
  drive(1, first, worn);
  drive(2, first, worn);
  drive(3, second, fresh);
  // The worn tyre goes into the second set.
  await ask('updateTyreSet', { _id: second, record: { tyreIDFL: worn } }, '{ recordId }');
  // By now the worn tyre has run 10 with the first set, and the fresh one 5 with the second.
  drive(4, second, worn);

  const runs = '{ eventMileages { tyreSets { runMileages { startMileage endMileage } } } }';
  const { eventMileages } = await ask('tyreMileageGraph', { eventID, contestantID }, runs);
  const steps = eventMileages[0].tyreSets.map(({ runMileages }: Fields) =>
    runMileages.map(({ startMileage, endMileage }: Fields) => [startMileage / 1000, endMileage / 1000]),
  );
  // These are the four runs as the second set sees them. During the first two it wasn't on the
  // car, and they count with the tyre it has the next time, the fresh one at 0. The third takes
  // that one to 5. The fourth starts at 10, since the worn tyre brings what it ran in the other
  // set.
  expect(steps[1]).toEqual([
    [0, 0],
    [0, 0],
    [0, 5],
    [10, 15],
  ]);
});

test('a set brings its tyres and takes them along, and its plan waits for it', async () => {
  const { store, add, get, ask } = openStore();
  const contestantID = add('Contestant', { seasonID: add('Season', {}) });
  const eventID = add('Event', {});
  const sessionID = add('Session', { eventID, tSessionStart: '2026-05-01T10:00:00.000Z' });
  const [shared, own, other, loose] = ['a', 'b', 'c', 'd'].map((name) => add('Tyre', { name }));
  const first = add('TyreSet', { tyreIDFL: shared, tyreIDFR: own });
  const second = add('TyreSet', { tyreIDFL: shared, tyreIDFR: other });
  const tyreSetIDs = [first, second];
  const event = { eventID, contestantID };
  const atEvent = () => get('Event', eventID).contestants[0];

  await ask('addTyresToEventContestant', { ...event, tyreIDs: [loose] }, '{ changed }');
  await ask('addTyreSetsToEventContestant', { ...event, tyreSetIDs }, '{ changed }');
  await ask('addTyreSetsToContestant', { contestantID, tyreSetIDs }, '{ success }');
  // The tyre that both sets hold is listed once, and the loose one that was added by itself stays
  // in front.
  expect(atEvent()).toMatchObject({ tyreSetIDs, tyreIDs: [loose, shared, own, other] });
  expect(get('Contestant', contestantID)).toMatchObject({ tyreSetIDs, tyreIDs: [shared, own, other] });

  const plan = { ...event, sessionID, tyreSetID: first, record: { comment: 'for the race' } };
  const planned = '{ sessions { tyreSetupData { tyreSetID comment } } }';
  await ask('updateTyrePressureSheetData', plan, planned);
  const setsPlanned = async () =>
    (await ask('tyrePressureSheet', event, planned)).sessions[0].tyreSetupData.map(
      ({ tyreSetID }: Fields) => tyreSetID,
    );

  await ask('removeTyreSetsFromEventContestant', { ...event, tyreSetIDs: [first] }, '{ changed }');
  await ask('removeTyreSetsFromContestant', { contestantID, tyreSetIDs: [first] }, '{ success }');
  // Only the tyre that no remaining set holds leaves with the first set. The shared one stays for
  // the second set, and the loose one came with no set.
  expect(atEvent()).toMatchObject({ tyreSetIDs: [second], tyreIDs: [loose, shared, other] });
  expect(get('Contestant', contestantID)).toMatchObject({ tyreSetIDs: [second], tyreIDs: [shared, other] });
  expect(await setsPlanned()).toEqual([second]);
  await ask('addTyreSetsToEventContestant', { ...event, tyreSetIDs: [first] }, '{ changed }');
  const { sessions } = await ask('tyrePressureSheet', event, planned);
  // The plan was only hidden while the set was away, so its comment is back with it.
  expect(sessions[0].tyreSetupData).toContainEqual({ tyreSetID: first, comment: 'for the race' });

  // Without its set a tyre stays where it is, and what is deleted is listed nowhere.
  await ask('removeManyTyreSets', { tyreSetIDs: [second] }, '{ deletedCount }');
  await ask('removeManyTyres', { tyreIDs: [loose, own] }, '{ deletedCount }');
  // The last tyre stays at the event although its only set is deleted. The two deleted tyres are
  // gone from the list, and below also from the corner of the first set.
  expect(atEvent()).toMatchObject({ tyreSetIDs: [first], tyreIDs: [shared, other] });
  expect(get('TyreSet', first).tyreIDFR).toBeUndefined();
  expect(await setsPlanned()).toEqual([first]);
  expect(store.all('TyrePressureSheet')).toHaveLength(1);
});

test('coefficients are replaced as a whole, and a measurement has a day', async () => {
  const { add, ask, store } = openStore();
  const contestantID = add('Contestant', {});
  const sheet = { eventID: add('Event', { contestants: [{ _id: contestantID }] }), contestantID };
  const answer = '{ pressureUnit tyrePressureSettings { rRimTempTeam TRimReference } }';
  const save = (record: Fields) => ask('updateTyrePressureSheet', { ...sheet, record }, answer);
  await save({ pressureUnit: 'PSI', tyrePressureSettings: { rRimTempTeam: 400, TRimReference: 293 } });
  // The coefficient that isn't sent the second time becomes null, while the unit, which isn't sent
  // either, keeps its PSI.
  expect(await save({ tyrePressureSettings: { TRimReference: 295 } })).toEqual({
    pressureUnit: 'PSI',
    tyrePressureSettings: { rRimTempTeam: null, TRimReference: 295 },
  });
  await ask('addTyreWear', { record: { tyreID: add('Tyre', {}), wearMarkers: [['O1', 0.003]] } }, '{ recordId }');
  // Markers are sent as pairs and stored by name, and a record sent without a date gets one.
  expect(store.all('TyreWear')).toMatchObject([{ date: expect.any(String), wearMarkers: { O1: 0.003 } }]);
});

test('pictures go with the last entry of a tyre that shows them, and no other files', async () => {
  const { add, ask, store } = openStore();
  const [own, shared, foreign] = ['tyreHandlingAttachment', 'tyreHandlingAttachment', 'reportNote'].map((targetType) =>
    add('File', { targetType }),
  );
  const entry = (...ids: string[]) => {
    // The id is read out of this path. With another path no file would be found for the entry, and
    // none would be removed.
    const files = ids.map((id) => ({ downloadUrl: `http://localhost/upload/file/download/${id}` }));
    return add('TyreHandling', { mongoTyreId: 't', files });
  };
  const entries = [entry(own, shared, foreign), entry(shared)];
  const left = [];
  for (const id of entries) {
    await ask('removeTyreHandling', { id });
    left.push(store.all('File').map(({ _id }) => _id));
  }
  // The first removal takes only the picture that no other entry shows. The shared one goes with
  // the second entry, and the file of another type outlasts both.
  expect(left).toEqual([[shared, foreign], [foreign]]);
});

test('an exchanged tyre runs from the next run on, and the one before it keeps what it has run', async () => {
  const { add, ask, get } = openStore();
  const [first, spare, next] = ['first', 'spare', 'next'].map((name) => add('Tyre', { name }));
  const tyreSetID = add('TyreSet', { tyreIDFL: first });
  const layoutID = add('TrackLayout', { lapLengthOfficial: 5000 });
  const car = {
    sessionID: add('Session', { eventID: add('Event', { trackLayoutIDs: [layoutID] }) }),
    contestantID: 'c',
  };
  const mounted = { tyreSetID, tyreFL: { tyreID: first, pTyreStartRun: 150_000 } };
  // The third run has the same tyre but no set, so an exchange in the set must not reach it.
  const [driven, coming, other] = [mounted, mounted, { tyreFL: { tyreID: first } }].map((tyres, index) =>
    add('RunSheet', { ...car, ...tyres, NRunTiming: index + 1 }),
  );
  const planned = { tyreSetID, tyreFLID: first };
  // Two planned runs are tied to run sheets and the last to none, so it can only follow the set.
  const runs = [{ ...planned, runSheetID: driven }, { ...planned, runSheetID: coming }, planned];
  const planID = add('RunPlan', { ...car, runs });
  const exchange = (tyreIDFL: string) => ask('updateTyreSet', { _id: tyreSetID, record: { tyreIDFL } }, '{ recordId }');
  const drive = (runSheetID: string) => add('Lap', { runSheetID, NLapRun: 1, tLapManual: 100 });

  // This run has the set, but already with a tyre other than the one to be exchanged. It has to
  // stay untouched, which its updatedAt shows.
  const own = add('RunSheet', { ...car, tyreSetID, tyreFL: { tyreID: next }, NRunTiming: 4 });
  const before = get('RunSheet', own);

  drive(driven);
  await exchange(spare);
  expect(get('RunSheet', own).updatedAt).toBe(before.updatedAt);
  // The run with a lap keeps the tyre that drove it, and the coming one gets the spare.
  expect([driven, coming, other].map((id) => get('RunSheet', id).tyreFL.tyreID)).toEqual([first, spare, first]);
  // Only the tyre changes at the corner; the pressure entered for the run stays.
  expect(get('RunSheet', coming).tyreFL.pTyreStartRun).toBe(150_000);
  expect(get('RunPlan', planID).runs.map(({ tyreFLID }: Fields) => tyreFLID)).toEqual([first, spare, spare]);
  drive(coming);
  await exchange(next);
  // The spare has driven its lap before the second exchange and keeps it, and the last tyre has
  // yet to run.
  expect([first, spare, next].map((id) => get('Tyre', id).mileage)).toEqual([5000, 5000, 0]);
});

test('two tyres of a set change places on its coming runs, too, and all is as before when they change back', async () => {
  const { add, ask, get } = openStore();
  const [left, right] = ['left', 'right'].map((name) => add('Tyre', { name }));
  const tyreSetID = add('TyreSet', { tyreIDFL: left, tyreIDFR: right });
  const tyres = { tyreSetID, tyreFL: { tyreID: left }, tyreFR: { tyreID: right } };
  // The tyres are also under drafted, a second copy in each run that has to change along with the
  // first.
  const runIDs = ['a', 'b'].map((contestantID) =>
    add('RunSheet', { ...tyres, sessionID: add('Session', {}), contestantID, drafted: tyres }),
  );
  const planID = add('RunPlan', { runs: [{ tyreSetID, tyreFLID: left, tyreFRID: right }] });
  const put = (record: Fields) => ask('updateTyreSet', { _id: tyreSetID, record }, '{ recordId }');
  const swap = async (tyreIDFL: string, tyreIDFR: string) => {
    // A tyre has to leave its corner before it can go to another one.
    for (const record of [{ tyreIDFL: null }, { tyreIDFR }, { tyreIDFL }]) await put(record);
    const fitted = ({ tyreFL, tyreFR }: Fields) => [tyreFL.tyreID, tyreFR.tyreID];
    const [{ tyreFLID, tyreFRID }] = get('RunPlan', planID).runs;
    const runs = runIDs.map((id) => get('RunSheet', id));
    return [...runs.map(fitted), ...runs.map(({ drafted }) => fitted(drafted)), [tyreFLID, tyreFRID]];
  };
  // Five pairs come back: two runs, their two drafts and the planned run.
  expect(await swap(right, left)).toEqual(Array(5).fill([right, left]));
  expect(await swap(left, right)).toEqual(Array(5).fill([left, right]));
});
