/*
 * Tests how queries are checked by prepare and carried out by run, against a store opened anew in
 * each test. prepare answers with either a document, known by its "kind", or a list of errors, and
 * the tests tell the two apart by that. Texts and filters that are too long or too deep have to be
 * refused there, before anything is run. What passes may still grow while it is answered, so the
 * last test expects run itself to give up.
 */
import { buildClientSchema, getIntrospectionQuery, type IntrospectionQuery } from 'graphql';
import { expect, test } from 'vitest';
import { prepare, run } from './execute.ts';
import { openStore } from './testing/ask.ts';

/**
 * Built from the outside in: nested(3) is "season { contestants { season { _id } } }". An odd
 * number starts with season, which is a field of a contestant, so the callers here pass 7 and 9.
 */
const nested = (levels: number): string =>
  levels ? `${levels % 2 ? 'season' : 'contestants'} { ${nested(levels - 1)} }` : '_id';

test('a text that would stop the server is refused, and tools may ask for the schema', async () => {
  const { schema, asker } = openStore();
  // A case without a second entry has to pass: its refusal is undefined, and so is the message
  // then expected.
  const cases: [text: string, refusal?: string][] = [
    [`{ ${'version '.repeat(60_000)} }`, 'more that 5000 tokens'],
    [`{ contestants { items { ${nested(7)} } } }`],
    [`{ contestants { items { ${nested(9)} } } }`, 'too deep'],
    [`{ contestants { items { ...A } } } fragment A on Contestant { ${nested(9)} }`, 'too deep'],
    ['{ ...A } fragment A on Query { ...B } fragment B on Query { ...A }', 'Cannot spread fragment "A" within itself'],
  ];
  // The time covers all cases together, since a refusal that comes only after minutes would block
  // the server as well.
  const start = performance.now();
  for (const [text, refusal] of cases) {
    const answer = prepare(schema, text);
    expect('kind' in answer ? undefined : answer[0].message, text.slice(0, 100)).toEqual(
      refusal && expect.stringContaining(refusal),
    );
  }
  expect(performance.now() - start).toBeLessThan(10_000);

  const document = prepare(schema, getIntrospectionQuery({ inputValueDeprecation: true, specifiedByUrl: true }));
  if (!('kind' in document)) throw document[0];
  const { data, errors } = await run({ schema, document, contextValue: asker() });
  expect(errors).toBeUndefined();
  // Building a schema from the answer fails if essential parts are missing, so this checks more
  // than that some data came back.
  const known = buildClientSchema(data as unknown as IntrospectionQuery);
  expect(known.getQueryType()?.getFields().runSheet).toBeTruthy();
});

test('whoever nests thousands of levels reads why that is refused', () => {
  const { schema } = openStore();
  // filters(2) gives {"OR":[{"OR":[]}]}. The depth is in the variables here, while the text of the
  // query stays short and flat.
  const filters = (levels: number) => JSON.parse(`${'{"OR":['.repeat(levels)}${']}'.repeat(levels)}`);
  const messageFor = (text: string, variables?: object) => {
    const answer = prepare(schema, text, variables);
    return 'kind' in answer ? undefined : JSON.parse(JSON.stringify(answer))[0].message;
  };
  // How many levels fill the stack depends on who has called.
  for (const levels of [1600, 2400, 100_000])
    for (const level of ['{a', '{...', '{a(b:['])
      expect(messageFor(level.repeat(levels)), `${level} ${levels}`).toMatch(/too deep|5000 tokens|Syntax Error/);
  const text = 'query ($filter: FilterFindManySeasonInput) { seasons(filter: $filter) { items { _id } } }';
  expect(messageFor(text, { filter: filters(100) })).toBeUndefined();
  expect(messageFor(text, { filter: filters(50_000) })).toContain('too deep');
});

test('lists within lists end before they keep everybody waiting', async () => {
  const { schema, store, add, asker } = openStore();
  const seasonID = add('Season', {});
  // One transaction for all 200 contestants of the same season. Each further level of the query
  // below can then multiply the answer by 200.
  store.transaction(() => {
    for (let count = 0; count < 200; count++) store.put('Contestant', { _id: `${count}`, seasonID });
  });
  const all = (levels: number): string => (levels ? `season { contestants { _id ${all(levels - 1)} } }` : '');
  const ask = (text: string) => {
    const document = prepare(schema, text);
    if (!('kind' in document)) throw document[0];
    return run({ schema, document, contextValue: asker() });
  };
  // One level has to be answered. Three levels could reach 200 × 200 × 200, or 8,000,000
  // contestants, for a single one at the top.
  expect((await ask(`{ contestants { items { _id ${all(1)} } } }`)).errors).toBeUndefined();
  // A fault in another field hands the answer to the library, which takes much longer.
  const { errors } = await ask(
    `{ carSetup(_id: "0") { _id } chatThread(id: "0") { _id } contestants { items { ${all(3)} } } }`,
  );
  expect(errors?.[0].message).toContain('too much');
});
