/*
 * Checks that an addition whose answer got lost is neither made twice nor dropped. Two tests
 * compare the list of looks with the schema and with the server's mutations. The others replace
 * fetch by a small server that can store a record and then lose the answer, send a change through
 * it, and count what was stored. The last one runs the operations against the server's own test
 * store instead.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { buildSchema, isInputObjectType } from 'graphql';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Fields } from '../../server/store.ts';
import { answersOf } from '../../server/testing/answers.ts';
import { openStore } from '../../server/testing/ask.ts';
import { mutationsAbout, unlisted } from '../../server/testing/mutations.ts';
import { AddReportNotesTemplateDocument } from './generated/operations/AddReportNotesTemplate.ts';
import { AddTagDocument } from './generated/operations/AddTag.ts';
import { AddTrackingMeasurementDocument } from './generated/operations/AddTrackingMeasurement.ts';
import { CopyCarSetupDocument } from './generated/operations/CopyCarSetup.ts';
import { CreateTyresForContestantDocument } from './generated/operations/CreateTyresForContestant.ts';
import type { AnyOperation } from './operation.ts';
import { looks, sendChange } from './sendChange.ts';

/**
 * The path is relative, so the tests have to start in the root of the project.
 */
const folder = 'src/api/schema';
const schema = buildSchema(
  readdirSync(folder)
    .map((file) => readFileSync(`${folder}/${file}`, 'utf8'))
    .join('\n'),
);

test.each(Object.entries(looks))('what %s has made can be found', (field, { document, by }) => {
  expect(Object.keys(schema.getMutationType()?.getFields() ?? {})).toContain(field);
  const filter = schema.getType(/FilterFindMany\w+/.exec(document)?.[0] ?? '');
  // A look whose document names no such filter type gets no check of its fields. For the others a
  // field missing from the filter would make the server refuse the look.
  if (isInputObjectType(filter)) expect(Object.keys(filter.getFields())).toEqual(expect.arrayContaining(by.split(' ')));
});

/** What is sent without a look, by the reason. */
const sentAtOnce = {
  'changes what is there, and a second time nothing more':
    'activate* applyLaptime* applyMigration applyPackage* applyTiming* approve* assign* calculate* claim* delete* draft* ' +
    'fix* forwardUp* manage* recalculate* regenerate* release* remove* reorder* scrap* set* unapprove* unclaim* update* ' +
    'upsert*',
  'joins what is there': 'add*EventContestant add*EventContestants addTyres*To* addTyreSetsTo* copyChassisAssembly',
  'is about signing in': 'login *Password',
  'is looked for by who sends it':
    'addJob addPartInstance forwardAddPartInstance forceAddLap addRunToRunPlan insertRunInRunPlan addTimeSheetEntry',
  'may be meant twice, and both look the same':
    'addComment addReportNote addTrackingMeasurementRecord addTrackingRecord addTyreHandling addTyreWear *ChatThread* ' +
    'applyLapSequence* insertLap splitRunSheet addRunSheet incrementRunSheet insertRun insertRunIntoSession',
  'is in no list until it has its place': 'addTyre addTrackingSourceAlias copyAssembly',
  'is worked out, and comes out the same': 'addFlattenedSimulationPayload addHistoricalWeather addSimResult',
};

test('each addition has its look, or a reason to have none', () => {
  const fields = mutationsAbout(/./).flatMap((one) => one.fields);
  // An empty list of mutations would pass the next check without having tested anything, so a
  // plausible number is demanded first.
  expect(fields.length).toBeGreaterThan(200);
  expect(unlisted(fields, looks, sentAtOnce)).toEqual([]);
});

/** The server's tags, and what becomes of each addition: its answer, or the connection before or after it. */
let tags: { _id: string; label: string; tagType: string }[];
/**
 * "lost" stores the tag and then fails, "cut off" fails without storing, and "refused" answers
 * with an error and stores nothing. To the sender the first two look the same.
 */
let additions: ('answered' | 'lost' | 'cut off' | 'refused')[];

beforeEach(() => {
  // The faked clock goes on by itself in steps of half a second, so timers run out without a test
  // that moves it.
  vi.useFakeTimers({ shouldAdvanceTime: true, advanceTimeDelta: 500 });
  // One tag of the same name is there from the start: a look that took any Rain for the new one
  // would give back 1 instead of 2.
  tags = [{ _id: '1', label: 'Rain', tagType: 'Issue' }];
  additions = [];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    // Looks don't use up a fate, so the list of fates counts additions only.
    if (query.includes('query FindTag')) {
      const items = tags.filter(({ label }) => label === variables.filter.label);
      return Response.json({ data: { found: { items } } });
    }
    // When the list has run out, additions are answered. Two fates therefore mean that a third
    // sending would succeed.
    const fate = additions.shift() ?? 'answered';
    if (fate === 'refused') return Response.json({ errors: [{ message: 'No' }] });
    // With one tag there at the start, the first that gets stored has the id 2, however many were
    // cut off before it.
    const _id = `${tags.length + 1}`;
    if (fate !== 'cut off') tags.push({ ...variables.record, _id });
    if (fate !== 'answered') throw new TypeError('Failed to fetch');
    return Response.json({ data: { addTag: { recordId: _id } } });
  });
  // Vitest runs a function returned from here after each test, so neither the clock nor the stub
  // leaks into the next one.
  return () => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  };
});

const add = (label = 'Rain') => sendChange(AddTagDocument, { record: { label, tagType: 'Issue' } as never });

test.each([
  ['the answer was lost', ['lost'], 2],
  ['nothing has reached the server', ['cut off', 'cut off'], 2],
  ['both', ['cut off', 'lost'], 2],
] as const)('a record is added once, beside one of the same name: %s', async (_, fates, count) => {
  // The rows are read-only, and the server shifts fates off its list, so it gets a copy.
  additions = [...fates];
  expect(await add()).toMatchObject({ addTag: { recordId: '2' } });
  expect(tags).toHaveLength(count);
  // Whoever wants another one gets it.
  await add();
  // The new call is a wish of its own, not a repetition: the Rain that the first call made must
  // not be taken for its result.
  expect(tags).toHaveLength(count + 1);
});

test('a second press finds what the first has stored, and a refusal stays one', async () => {
  const online = globalThis.fetch;
  additions = ['lost'];
  let isOff = false;
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    if (isOff) throw new TypeError('Failed to fetch');
    // The request that carries the mutation still gets through and stores its tag. From then on
    // all fail, so no look can tell the sender what became of it.
    isOff = `${request[1]?.body}`.includes('mutation');
    return online(...request);
  });
  await expect(add()).rejects.toThrow('Failed to fetch');
  vi.stubGlobal('fetch', online);
  // The fates are used up, so a second sending would have been answered with the id 3. The 2 shows
  // that the stored tag was found.
  expect(await add()).toMatchObject({ addTag: { recordId: '2' } });
  expect(tags).toHaveLength(2);

  // A server that knows no such filter still adds.
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    `${request[1]?.body}`.includes('query FindTag')
      ? Response.json({ errors: [{ message: 'Variable "$filter" got invalid value' }] }, { status: 400 })
      : online(...request),
  );
  await add('Ice');
  expect(tags.at(-1)?.label).toBe('Ice');
  vi.stubGlobal('fetch', online);
  // Takes Ice away again, so that the count below starts from two tags.
  tags.pop();

  // Only one refusal is listed. Had the change been sent again, that would have been answered, and
  // Snow would be a third tag.
  additions = ['refused'];
  await expect(add('Snow')).rejects.toThrow('No');
  expect(tags).toHaveLength(2);
});

test('sets whose answer was lost are made once, with all their tyres', async () => {
  const made: object[] = [];
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    // Only the name of the first tyre in the first set is found, and only once something was made.
    // A look for any other name comes back empty.
    const isFound = made.length && variables.filter?.name === '8-M9 FL';
    if (query.includes('query FindTyre'))
      return Response.json({ data: { found: { items: isFound ? [{ _id: '9' }] : [] } } });
    // Noted before the failure, as on a server that has stored the sets and then loses the
    // connection. Each further sending would add an entry.
    made.push(variables);
    throw new TypeError('Failed to fetch');
  });
  const sets = [{ tyreSetName: '8-M9', tyreFL: { name: '8-M9 FL' }, tyreFR: { name: '8-M9 FR' } }];
  await sendChange(CreateTyresForContestantDocument, { contestantID: '8', sets });
  expect(made).toHaveLength(1);
});

test('what lists show in other ways is found there, too', async () => {
  // This add belongs to the store and hides the one above, which sends a tag.
  const { add, asker, store } = openStore();
  const answers = answersOf(asker()) as Record<string, (variables: Fields) => Promise<Fields>>;
  const lost = new Set<string>();
  vi.stubGlobal('fetch', async (_: string, { body }: { body: string }) => {
    const { query, variables } = JSON.parse(body);
    const [, kind, name] = /(query|mutation) (\w+)/.exec(query) ?? [];
    // The operation runs before its answer may get lost, so the record is in the store either way.
    const data = await answers[name](variables);
    if (kind === 'query' || lost.has(name)) return Response.json({ data });
    // Each mutation loses only its first answer. A second sending would be answered, and show as a
    // second record.
    lost.add(name);
    throw new TypeError('Failed to fetch');
  });
  const srcID = add('CarSetup', { title: 'Baseline' });
  const specificationID = add('AnySpecification', { type: 'CUSTOM', name: 'Disc' });
  const additions: [string, AnyOperation, Fields][] = [
    ['CarSetup', CopyCarSetupDocument, { srcID, newTitle: 'Wet' }],
    ['ReportNotesTemplate', AddReportNotesTemplateDocument, { record: { title: 'Race' } }],
    ['TrackingMeasurement', AddTrackingMeasurementDocument, { record: { name: 'Width', specificationID } }],
  ];
  for (const [collection, document, variables] of additions) {
    // What is there already is counted first, so that the slice below holds only what this change
    // has made, not the setup that is copied.
    const before = store.all(collection).length;
    const [answer] = Object.values((await sendChange(document, variables)) as Fields);
    const made = store.all(collection).slice(before);
    expect(made).toHaveLength(1);
    // The answer has to name the very record that was stored, although the server's own answer
    // never arrived.
    expect(answer.newSetupID).toBe(made[0]._id);
  }
});
