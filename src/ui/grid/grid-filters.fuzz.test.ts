/*
 * Runs random input through the filter conversion and then through the server's own `filtered`, so
 * that both sides are tested together. The first test compares what is found with plain string
 * functions, the second only asks that odd stored states can still be searched with.
 */
import { expect, test } from 'vitest';
import { filtered } from '../../../server/list.ts';
import { hostile, tryCases } from '../../../tools/random.ts';
import {
  type CombinedFilters,
  combineFilters,
  convertGridFiltersToServerFilter,
  type GridFilterModel,
  type ServerFilter,
} from './grid-filters.ts';

/** What a person expects of each kind of filter. */
const kinds: Record<string, (value: string, typed: string) => boolean> = {
  // These get both texts in lower case, since the patterns ignore case.
  equals: (value, typed) => value === typed,
  notEqual: (value, typed) => value !== typed,
  contains: (value, typed) => value.includes(typed),
  notContains: (value, typed) => !value.includes(typed),
  startsWith: (value, typed) => value.startsWith(typed),
  endsWith: (value, typed) => value.endsWith(typed),
  blank: (value) => value === '',
  notBlank: (value) => value !== '',
};
/** The server, too, tries a second time when a busy machine has let the first one run out of time. */
function find(records: { _id: string }[], filter: ServerFilter) {
  const search = () => filtered(records, filter, [], () => null);
  try {
    return search();
  } catch {
    // A second failure is not caught and fails the test.
    return search();
  }
}

/**
 * Mostly characters with a meaning in a regular expression, and the slash that ends its text form.
 */
const pieces = [...'aB1 /\\^$.*+?()[]{}|-,"\'%_', '((', '.*', '/i', '$)', 'é', '😀'];

test('the server finds just what was typed into a column filter', () =>
  tryCases(1000, ({ text, pick }) => {
    const type = pick(Object.keys(kinds));
    const typed = pick(pieces) + text(pieces, 3);
    // The typed text alone, nothing, the text at the end, at the start, and an unrelated one, so
    // that the kinds differ in what they find.
    const values = [typed, '', text(pieces, 3) + typed, typed + text(pieces, 3), text(pieces, 6)];
    const records = values.map((name, index) => ({ _id: `${index}`, name }));
    const model = { name: { type, filter: typed } };
    const found = find(records, convertGridFiltersToServerFilter(model));
    const wanted = records.filter(({ name }) => kinds[type](name.toLowerCase(), typed.toLowerCase()));
    expect(found, JSON.stringify({ model, values })).toEqual(wanted);
  }));

test('stored column filters of any form become a filter', () =>
  tryCases(500, ({ json, pick, random }) => {
    const condition = random() < 0.5 ? json() : { type: pick(hostile), filter: pick([...hostile, null, 5]) };
    const agGridFilters = {
      [pick(hostile)]:
        random() < 0.5 ? condition : { operator: pick(['AND', json()]), conditions: pick([json(), [condition]]) },
    } as GridFilterModel;
    // A drop-down with null or an empty list must add no condition.
    const state = { agGridFilters, dropdownFilters: { role: pick([null, []]) } } as CombinedFilters;
    const filters = [convertGridFiltersToServerFilter(agGridFilters), combineFilters(state)];
    // Without records the result is empty anyway: what counts is that neither filter makes the
    // search throw.
    for (const filter of filters) expect(find([], filter), JSON.stringify(state)).toEqual([]);
  }));
