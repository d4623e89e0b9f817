/*
 * Checks for each car that its values survive typing and storing. valuesOf collects their paths
 * from the descriptions, dampers, systems, table and sheet, and describeValue tells how each is
 * typed. The first test turns typed figures into stored values and back into text without a
 * server. The second writes to a test store through updateCarSetup and compares what GetCarSetup
 * reads afterwards.
 */
import type { DocumentNode } from 'graphql';
import { expect, test } from 'vitest';
import { prepare, run } from '../../../server/execute.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { type Fields, inputFor, isSame, lay, valueAt } from '../../api/edits/record-path.ts';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { GetCarSetupDocument } from '../../api/generated/operations/GetCarSetup.ts';
import { fieldText, typedValue } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import type { Car, Cell } from './car.ts';
import { cars } from './cars.ts';
import { describeValue, pathsOf } from './describeValue.ts';

/**
 * Paths of the cells that store something. Texts, calculated values and views have none and drop
 * out.
 */
const placed = (cells: readonly Cell[], at?: string) =>
  cells.flatMap((cell) => {
    const value =
      typeof cell === 'string'
        ? cell
        : 'value' in cell
          ? cell.value
          : 'specification' in cell && `${cell.specification}ID`;
    // A specification is stored by its id: "rear.kinematicsInternalSpec" becomes
    // "rear.kinematicsInternalSpecID".
    return value ? [at ? `${at}.${value}` : value] : [];
  });

/** Every value that a car describes, or places in its table or its sheet. */
function valuesOf({ values, dampers, systems, table, sheet }: Car): Set<string> {
  // Two levels are flattened, rows and columns, which leaves the blocks. Those that draw
  // themselves name no values and are left out.
  const blocks = sheet.flat(2).filter((block) => 'groups' in block);
  const entries = 'columns' in table ? table.columns : table.rows;
  const adjusters = [...(dampers?.front ?? []), ...(dampers?.rear ?? [])].flatMap(({ models }) =>
    models.flatMap((model) => model.adjusters.map((adjuster) => `corner.damper.NDamper${adjuster}`)),
  );
  // Only described values and adjusters go through pathsOf, since their keys may stand for several
  // places. The set keeps a value that is in both table and sheet from being tried twice.
  return new Set([
    ...[...Object.keys(values), ...adjusters].flatMap(pathsOf),
    ...(systems ?? []).flatMap((row) => (row ?? []).flatMap((one) => (one ? `systemsConfigValues.${one.name}` : []))),
    ...entries.flatMap(({ front, rear }) => placed([...front, ...(rear ?? [])])),
    ...blocks.flatMap(({ at, groups, copies }) => [
      ...groups.flatMap((group) => ('rows' in group ? group.rows.flatMap(([, ...cells]) => placed(cells, at)) : [])),
      ...(copies ? placed(copies.values, at) : []),
    ]),
  ]);
}

/** All that a field of this value may show: every choice of its list, or an example. */
function valuesToTry(car: Car, name: string): ServerValue[] {
  const { options, ...kind } = describeValue(car, name);
  if (!options) return [kind.type === 'checkbox' ? true : typedValue('1', kind)];
  // An entry without a value can't be stored, so it isn't tried; null is.
  const choices = options.flatMap(({ value }) => (value === undefined ? [] : [value]));
  // Entries of a list with a unit are converted as if somebody had typed them.
  return choices.map((value) => (kind.typedUnit ? typedValue(String(value), kind) : value));
}

test.each(Object.entries(cars))('every figure of %s reads as it was typed', (_, car) => {
  const figures = [...valuesOf(car)].flatMap((name) => {
    const { options, ...kind } = describeValue(car, name);
    // Lists and plain texts are left out, because only figures are converted or formatted.
    return options || !(kind.typedUnit || kind.type === 'number') ? [] : [{ name, kind }];
  });
  const read = ['12.25', '-0.375', '1013.25'].flatMap((typed) =>
    figures.map(({ name, kind }) => [name, fieldText(typedValue(typed, kind), kind), typed]),
  );
  // Compares the whole list of mismatches, so a failure names each figure with its text and what
  // was typed.
  expect(read.filter(([, text, typed]) => text !== typed)).toEqual([]);
});

/**
 * One store serves all cars; each case adds a setup of its own to it.
 */
const { schema, add, ask, asker } = openStore();

/**
 * Reads with the app's own query. A value that the query doesn't ask for comes back empty and
 * counts as lost.
 */
async function readSetup(id: string): Promise<Fields> {
  const document = prepare(schema, GetCarSetupDocument) as DocumentNode;
  const { data, errors } = await run({ schema, document, contextValue: asker(), variableValues: { id } });
  if (errors) throw errors[0];
  // As it comes over the network.
  return JSON.parse(JSON.stringify(data?.carSetup));
}

test.each(Object.entries(cars))(
  'every field of %s and every entry of its lists is there again later',
  async (_, car) => {
    const fields = [...valuesOf(car)].map((name) => {
      const { partOf } = describeValue(car, name);
      return { name, partOf, path: setupPathOf(partOf?.path ?? name), values: valuesToTry(car, name) };
    });
    const _id = add('CarSetup', { title: 'Quali' });
    const lost = new Set<string>();
    let setup = await readSetup(_id);
    // There are as many rounds as the longest list has entries. Shorter lists start over: one of
    // three entries gives its second in round 4, as 4 % 3 is 1.
    for (let round = 0; round < Math.max(...fields.map(({ values }) => values.length)); round++) {
      const chosen = fields.map((field) => ({ ...field, value: field.values[round % field.values.length] }));
      // Each value is laid on the result of the one before, so two parts of the same whole both
      // end up in it.
      for (const { path, partOf, value } of chosen)
        setup = lay(setup, path, partOf ? partOf.toServer(value, valueAt(setup, path) ?? null) : value);
      const paths = chosen.map(({ path }) => path);
      await ask('updateCarSetup', { _id, record: inputFor(setup, paths) }, '{ recordId }');
      // Read back from the store, so that the comparison and the next round's wholes rest on what
      // was stored and not on what was sent.
      setup = await readSetup(_id);
      for (const { name, path, partOf, value } of chosen) {
        const stored = valueAt(setup, path) ?? null;
        // A part is taken out of its stored whole before it is compared. The set lists a repeated
        // loss once.
        if (!isSame(partOf ? partOf.fromServer(stored) : stored, value)) lost.add(`${name}: ${value} became ${stored}`);
      }
    }
    expect([...lost]).toEqual([]);
  },
);
