import { coerceInputValue, type GraphQLInputType } from 'graphql';
import { expect, test } from 'vitest';
import { loadSchema } from '../../../server/schema.ts';
import { inputFor, lay } from '../../api/edits/record-path.ts';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { GetCarSetupDocument } from '../../api/generated/operations/GetCarSetup.ts';
import { pathsReadBy } from '../../api/read-paths.ts';
import { typedValue } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import type { Car, Cell } from './car.ts';
import { cars } from './cars.ts';
import { describeValue, pathsOf } from './describeValue.ts';

const schema = loadSchema('src/api/schema');
const isRead = pathsReadBy(GetCarSetupDocument);

const placed = (cells: readonly Cell[], at?: string) =>
  cells.flatMap((cell) => {
    const value =
      typeof cell === 'string'
        ? cell
        : 'value' in cell
          ? cell.value
          : 'specification' in cell && `${cell.specification}ID`;
    return value ? [at ? `${at}.${value}` : value] : [];
  });

/** Every value that a car describes, or places in its table or its sheet. */
function valuesOf({ values, dampers, systems, table, sheet }: Car): Set<string> {
  const blocks = (sheet ?? []).flat(2).filter((block) => 'groups' in block);
  const entries = table ? ('columns' in table ? table.columns : table.rows) : [];
  const adjusters = [...(dampers?.front ?? []), ...(dampers?.rear ?? [])].flatMap(({ models }) =>
    models.flatMap((model) => model.adjusters.map((adjuster) => `corner.damper.NDamper${adjuster}`)),
  );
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

/** What a field of this value may store: every choice of its list, or an example. */
function storable(car: Car, name: string): ServerValue[] {
  const { options, partOf, ...kind } = describeValue(car, name);
  if (!options) return [kind.type === 'checkbox' ? true : typedValue('1', kind)];
  const choices = options.flatMap(({ value }) => (value === undefined ? [] : [value]));
  return choices.map((value) => {
    if (partOf) return partOf.toServer(value, null);
    return kind.typedUnit ? typedValue(String(value), kind) : value;
  });
}

test.each(Object.entries(cars))('all values of %s have their place in the setup, which takes all choices', (_, car) => {
  const wrong: string[] = [];
  for (const name of valuesOf(car)) {
    const path = setupPathOf(describeValue(car, name).partOf?.path ?? name);
    if (!isRead(`carSetup.${path.filter((step) => !/^\$|^\d+$/.test(step)).join('.')}`))
      wrong.push(`${name} is not read`);
    for (const value of storable(car, name)) {
      const input = inputFor(lay({}, path, value), [path]);
      coerceInputValue(input, schema.getType('UpdateByIdCarSetupInput') as GraphQLInputType, (_, __, error) =>
        wrong.push(`${name}: ${JSON.stringify(value)}: ${error.message}`),
      );
    }
  }
  expect(wrong).toEqual([]);
});
