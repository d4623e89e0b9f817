/*
 * Checks which writes to a car lead to a question about runs that have driven, and what the
 * question says. The fetch of the page is replaced by one that answers from a store in memory, so
 * the look-ups run their real queries against the records made at the top. Most tests pass a
 * write's name and variables to `movesOf` and its moves to `correctionsIn`, without sending the
 * write. The tests share one store and the records made at the top, so a test that changes these
 * affects the ones after it. One test goes through `writeCheck` instead, to see when a question is
 * asked again.
 */
import { expect, test, vi } from 'vitest';
import type { Fields } from '../../../server/store.ts';
import { answersOf } from '../../../server/testing/answers.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { mutationsAbout, unlisted } from '../../../server/testing/mutations.ts';
import { writeCheck } from '../../api/writeCheck.ts';
import { endCorrecting, useCorrecting } from './askToCorrect.ts';
import { correctionsIn, detailed } from './driven-runs.ts';
import { looks, movesOf } from './part-moves.ts';

const { add, ask, asker } = openStore();
const answers = answersOf(asker()) as Record<string, (variables: object) => Promise<object>>;
// Takes the place of the server for `fetcher`. The name after `query` in the document picks the
// answer, and an Error that comes back as a value is turned into an `errors` body, as GraphQL
// reports a failure.
vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
  const { query, variables } = JSON.parse(body);
  const answer = await answers[/query (\w+)/.exec(query)?.[1] ?? ''](variables);
  return Response.json(answer instanceof Error ? { errors: [{ message: answer.message }] } : { data: answer });
});

const contestantID = add('Contestant', { startNumber: 7 });
const sessionID = add('Session', { shortName: 'FP2' });
const specificationID = add('AnySpecification', { type: 'CUSTOM', name: 'disc' });
const [worn, spare] = ['worn', 'spare'].map((reference) => add('Part', { reference, specificationID }));

/** The third run is still to come. */
const runs = await Promise.all(
  [94_200, 20_000, 0].map(async (mileage, place) => {
    // The two numbers differ on purpose: the first run has NRun 11 and NRunTiming 1, and the cases
    // expect "FP2 run 1", so they also show that the timing number goes first.
    const numbers = { NRun: place + 11, NRunTiming: place + 1 };
    const runSheetID = add('RunSheet', { ...numbers, sessionID, contestantID, mileage });
    const car = add('AnyAssembly', { type: 'CHASSIS', name: 'car' });
    const rear = add('AnyAssembly', { type: 'SUB_ASSEMBLY', name: 'rear', parentID: car });
    const partID = add('PartInstance', { parentID: rear, partID: worn, specificationID, readingLocation: 'SINGLE' });
    const setup = { title: `${place + 1}`, runSheetID, chassisAssemblyID: car };
    const setupID = (await ask('addCarSetup', { record: setup }, '{ recordId }')).recordId as string;
    return { runSheetID, car, rear, partID, setupID };
  }),
);
/**
 * The third has mileage 0 and no laps, so it counts as not driven and may not turn up in any
 * expected list.
 */
const [first, second, third] = runs;
/**
 * A setup that no run has, so assigning it to the third run takes nothing from a run that has
 * driven.
 */
const other = add('CarSetup', { title: 'other' });
/**
 * Has no parts, so putting it into a car moves nothing.
 */
const empty = add('AnyAssembly', { type: 'SUB_ASSEMBLY', name: 'empty' });
const double = add('Part', { reference: 'double', specificationID });
/**
 * The part stands on the first car twice, once on the car itself and once in its rear. Only the
 * first of the two places is kept by name: removing it leaves the other, so the part is still on
 * the car.
 */
const [twice] = [first.car, first.rear].map((parentID) => add('PartInstance', { parentID, partID: double }));
/**
 * Has driven 5000 m but has neither setup nor car. A first setup therefore takes nothing from it,
 * and a part that is forwarded through the session passes it by.
 */
const bare = add('RunSheet', { NRunTiming: 4, sessionID, contestantID, mileage: 5000 });
/**
 * The path alone decides what a package may do: `part.` names a part, an ending in
 * `.specification` may take one away, and `frontLeft.hRide` does neither and is done with before
 * any setup is read.
 */
const [withPart, withoutParts, withSpring, withDamper] = [
  `part.custom.${specificationID}.SINGLE.select`,
  'frontLeft.hRide',
  'frontLeft.spring.specification',
  'frontLeft.damper.specification',
].map((path) => add('Package', { items: [{ path, value: 'new' }] }));
/**
 * Selects the part that the cars were built with, so the path looks like a change of parts and
 * only the comparison with the car shows that it is none.
 */
const sameParts = add('Package', { items: [{ path: `part.custom.${specificationID}.SINGLE.select`, value: worn }] });
const damperID = add('AnySpecification', { type: 'DAMPER', name: 'N4' });
/**
 * The reading location has to fit the path of the package: `frontLeft` becomes `FRONT_LEFT` in
 * `losesPart`. With this the first car has a damper to lose, but nothing for the spring package.
 */
const damper = { partID: add('Part', { reference: 'N4' }), specificationID: damperID, readingLocation: 'FRONT_LEFT' };
add('PartInstance', { parentID: first.car, ...damper });

const ONE = 'FP2 run 1';
const TWO = 'FP2 run 2';
/**
 * The last column holds the run and the text of each correction, in the order in which they are
 * found. An empty list means that nobody is asked.
 */
const cases: [what: string, write: string, variables: Fields, runs: string[]][] = [
  ['a new part', 'AddPartInstance', { record: { partID: spare, parentID: first.car } }, [`${ONE} go to the new part`]],
  ['the same, for a run to come', 'AddPartInstance', { record: { partID: spare, parentID: third.rear } }, []],
  [
    'another part',
    'UpdatePartInstance',
    { id: first.partID, record: { partID: spare } },
    [`${ONE} go to the new part`],
  ],
  ['the same part', 'UpdatePartInstance', { id: first.partID, record: { partID: worn } }, []],
  ['a part that is on the car', 'AddPartInstance', { record: { partID: worn, parentID: first.car } }, []],
  ['one of two places of a part', 'RemovePartInstance', { id: twice }, []],
  ['a part taken off', 'RemovePartInstance', { id: second.partID }, [`${TWO} are taken from the part`]],
  [
    'a part for the later runs, too',
    'ForwardAddPartInstance',
    { partID: spare, chassisAssemblyID: first.car, sessionID },
    [`${ONE} go to the new part`, `${TWO} go to the new part`],
  ],
  [
    'a sub-assembly taken out',
    'UpdateAssembly',
    { id: first.car, record: { subAssemblyIDs: [] } },
    [`${ONE} are taken from the parts of the sub-assembly`],
  ],
  ['a new sub-assembly', 'UpdateAssembly', { id: first.car, record: { subAssemblyIDs: [first.rear, empty] } }, []],
  ['the same sub-assemblies', 'UpdateAssembly', { id: first.car, record: { subAssemblyIDs: [first.rear] } }, []],
  [
    'a package with a part',
    'ApplyPackage',
    { packageID: withPart, carSetupIDs: [second.setupID, third.setupID] },
    [`${TWO} go to the parts of the package`],
  ],
  ['a package with the part that is there', 'ApplyPackage', { packageID: sameParts, carSetupIDs: [first.setupID] }, []],
  [
    'one with a damper',
    'ApplyPackage',
    { packageID: withDamper, carSetupIDs: [first.setupID] },
    [`${ONE} are taken from the parts whose specification changes`],
  ],
  [
    'one with a spring, which is no part here',
    'ApplyPackage',
    { packageID: withSpring, carSetupIDs: [first.setupID] },
    [],
  ],
  ['one without', 'ApplyPackage', { packageID: withoutParts, carSetupIDs: [second.setupID] }, []],
  [
    'another assembly',
    'CopyChassisAssembly',
    { chassisAssemblyID: third.car, newCarSetupID: first.setupID },
    [`${ONE} go to the parts of the other assembly`],
  ],
  [
    'the setup of the run before',
    'CopyCarSetup',
    { srcID: first.setupID, targetRunSheetID: second.runSheetID },
    [`${TWO} go to the parts of the other setup`],
  ],
  ['a first setup', 'CopyCarSetup', { srcID: first.setupID, targetRunSheetID: bare }, []],
  [
    'a setup assigned to another run',
    'UpdateRunsheet',
    { id: second.runSheetID, record: { setupID: first.setupID } },
    [`${ONE} are taken from the parts of the setup`, `${TWO} go to the parts of the other setup`],
  ],
  [
    'a setup taken from its run',
    'UpdateCarSetup',
    { id: first.setupID, record: { runSheetID: null } },
    [`${ONE} are taken from the parts of the setup`],
  ],
  ['a setup that is free', 'UpdateCarSetup', { id: other, record: { runSheetID: third.runSheetID } }, []],
];

test.each(cases)('%s', async (_, write, variables, expected) => {
  // `movesOf` gives undefined for a write that needs no look, which counts here like a look that
  // found nothing.
  const corrections = await correctionsIn((await movesOf(write, variables)) ?? []);
  expect(corrections.map(({ run, text }) => `${run} ${text}`)).toEqual(expected);
});

/** What nobody is asked about, by the reason. */
const moveNothing = {
  'plans, layouts and templates': '*RunPlan* *SetupOverviewConfig *SetupSheet* *SheetStyle *AssemblyTemplate',
  'is new, and has not driven':
    'AddAssembly AddPackage AddPart AddRunSheet ClonePackage CopyAssembly CreatePackage DraftRunSheets IncrementRunSheet ' +
    'InsertRun InsertRunIntoSession',
  'leaves each run the parts that it has driven with':
    'EnforceLatestVersion* ForwardUpdateCarSetup RemoveAssembly RemoveCarSetup SplitRunSheet* UpdatePackage RemovePackage ' +
    'UpdatePart UpsertPartInstance',
  'asks by itself': 'RemovePart RemoveRunSheet',
  'writes what was driven, or works it out anew':
    '*Lap* ApplyTimingImport Calculate* Fix* Recalculate* Regenerate* UpdateTrackingSourceSourceValueInAssembly',
  'says who works on it, and what is to do': 'Claim* *nclaim* AddJobList* AddFlattenedSimulationPayload',
};

test('each write that may move parts asks, or has a reason not to', () => {
  // The lookahead keeps out words such as "participant" and "department", which contain "part" but
  // have nothing to do with parts of a car.
  const writes = mutationsAbout(/part(?!icip|ment)|assembl|setup(?!Timing|Data)|package|run/i).map(({ name }) => name);
  // A look whose name is not among these mutations would never be used, so a misspelt key in
  // `looks` fails here.
  expect(writes).toEqual(expect.arrayContaining(Object.keys(looks)));
  // A new mutation with such a name fails until it gets a look or a place in `moveNothing`.
  expect(unlisted(writes, looks, moveNothing)).toEqual([]);
});

test('a value that is typed goes out without a look', () => {
  // None of the fields that the looks ask for is in here: no `setupID`, `runSheetID`,
  // `chassisAssemblyID`, `partID` or `subAssemblyIDs`. The result has to be undefined itself, not
  // a promise of an empty list.
  const record = { info: 'x', title: 'x', measurements: [] };
  for (const write of ['UpdateRunsheet', 'UpdateCarSetup', 'UpdatePartInstance', 'UpdateAssembly'])
    expect(movesOf(write, { id: first.setupID, record })).toBeUndefined();
  // Has no entry in `looks` at all, whatever its variables are.
  expect(movesOf('UpsertPartInstance', { parentId: first.car })).toBeUndefined();
});

test('several parts at once are one question, which counts until one leaves the run', async () => {
  let asked = 0;
  let isMeant = false;
  // Plays the person at the dialog: each time the state holds an `answer`, that is one question.
  // The reply waits for a microtask, so it comes after the store has finished telling its
  // listeners.
  const stop = useCorrecting.subscribe(({ answer }) => {
    if (!answer) return;
    asked++;
    queueMicrotask(() => answer(isMeant));
  });
  // If no check were installed, this would give undefined and count as passed, and the first step
  // would fail.
  const change = () => writeCheck.check?.('RemovePartInstance', { id: second.partID });
  // Two writes start together, as when several parts are changed at once. A refused one rejects,
  // and `allSettled` lets both results be seen.
  const changeTwo = async () =>
    (await Promise.allSettled([change(), change()])).map(({ status }) => status === 'fulfilled');
  // `asked` is the total so far. A no is not remembered, so the second step asks again and reaches
  // 2. A yes is: the last step passes and stays at 3, though the answer would have been no.
  const steps: [what: string, isMeant: boolean, pass: boolean, asked: number][] = [
    ['no', false, false, 1],
    ['no again', false, false, 2],
    ['yes', true, true, 3],
    ['the same run', false, true, 3],
  ];
  for (const [what, answer, pass, count] of steps) {
    isMeant = answer;
    expect([await changeTwo(), asked], what).toEqual([[pass, pass], count]);
  }
  endCorrecting();
  // After `endCorrecting` the yes is forgotten. The answer is still no from the last step, so both
  // writes are refused and the count goes to 4.
  expect([await changeTwo(), asked]).toEqual([[false, false], 4]);
  stop();
});

test('who is asked reads what the parts go by, and after a session the next one', async () => {
  const [qualifying, race] = ['Q', 'R'].map((shortName) => add('Session', { shortName }));
  const sources = [{ _id: 'typed', aliasType: 'Manual' }];
  // `detailed` looks for a tracking source of exactly this name to replace the mileage of the run.
  const trackingSourceIDs = [add('TrackingSource', { name: 'RunDistance', sources })];
  const chassisSpecID = add('AnySpecification', { type: 'CHASSIS', trackingSourceIDs });
  const car = { type: 'CHASSIS', chassisSpecID, manualTracking: { typed: 12_000 } };
  const setupID = add('CarSetup', { chassisAssemblyID: add('AnyAssembly', car) });
  const one = { NRunTiming: 1, contestantID };
  // Made first, because the qualifying run needs its ID. It has a setup because a next run without
  // one is not offered.
  const nextRunSheetID = add('RunSheet', { ...one, sessionID: race, setupID: third.setupID });
  // The laps tell 9000 m, the typed value of the car 12,000, and the typed one is expected. It is
  // the only run of its session, so the next run can come only from `nextRunSheetID`.
  add('RunSheet', { ...one, sessionID: qualifying, setupID, mileage: 9000, nextRunSheetID });
  const moves = await movesOf('CopyChassisAssembly', { chassisAssemblyID: first.car, newCarSetupID: setupID });
  const next = { run: 'R run 1', setupID: third.setupID };
  const asked = await detailed(await correctionsIn(moves ?? []));
  expect(asked).toMatchObject([{ run: 'Q run 1', mileage: 12_000, next }]);
});

test('a run has driven, too, where nobody knows how long its laps are, but not by planned laps', async () => {
  const setupID = add('CarSetup', { title: 'unknown track' });
  const eventID = add('Event', { referenceLaptimes: [{ PUSH: 101 }] });
  const run = { sessionID: add('Session', { shortName: 'T', eventID }), contestantID, setupID };
  // None of the runs has a mileage, so the laps have to tell. Only the second, which has a start
  // time, and the fourth, with a lap time and no draft, count as driven. The third has a time of
  // 101 that its draft has as well.
  const laps: [start: string | undefined, lap: Fields][] = [
    [undefined, { draft: {} }],
    ['2026-05-01T10:00:00.000Z', { draft: {} }],
    [undefined, { lapType: 'PUSH', tLapManual: 101, draft: { tLapManual: 101 } }],
    [undefined, { lapType: 'PUSH', tLapManual: 102.4 }],
  ];
  for (const [place, [startTimeManual, lap]] of laps.entries())
    add('Lap', { runSheetID: add('RunSheet', { ...run, NRunTiming: place + 1, startTimeManual }), ...lap });
  // All four runs have the same setup, so the move names them all, and `correctionsIn` drops the
  // two that have not driven.
  const moves = await movesOf('CopyChassisAssembly', { chassisAssemblyID: first.car, newCarSetupID: setupID });
  expect(await correctionsIn(moves ?? [])).toMatchObject([
    { run: 'T run 2', mileage: 0 },
    { run: 'T run 4', mileage: 0 },
  ]);
});

test('the question leads to the next run, and a car keeps its run without a setup', async () => {
  const removal = { id: first.partID };
  // Reads the store anew at each call, so the same removal can be compared before and after the
  // setup is gone.
  const look = async () => correctionsIn((await movesOf('RemovePartInstance', removal)) ?? []);
  expect((await look())[0]).toMatchObject({ mileage: 94_200, next: { run: TWO, setupID: second.setupID } });
  // This one really changes the shared store. The tests above count on the first setup, so it has
  // to stay behind them.
  await ask('removeCarSetup', { _id: first.setupID }, '{ recordId }');
  expect((await look()).map(({ run }) => run)).toEqual([ONE]);
  const copy = { srcID: second.setupID, targetRunSheetID: first.runSheetID };
  // `replaced` takes a run that has a setup or a car, so the first run is still found by its car.
  expect((await correctionsIn((await movesOf('CopyCarSetup', copy)) ?? [])).map(({ run }) => run)).toEqual([ONE]);
});
