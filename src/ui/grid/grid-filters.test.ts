/*
 * Checks the filters that are made from the grid's column filters and a screen's drop-downs.
 * Single conditions are tried by running their patterns on sample values, combined ones by
 * comparing the whole filter. The last test follows a change from a handler through the screen's
 * state to the filter that is set afterwards.
 */
import { expect, test } from 'vitest';
import {
  convertGridFiltersToOperatorsArray,
  convertGridFiltersToServerFilter,
  type GridFilterModel,
  onDropdownFilterChangedHandler,
  onFilterChangedHandler,
} from './grid-filters.ts';

/** Reads the text form of a regular expression as the server does. */
function matches(model: GridFilterModel, value: string): boolean {
  // Works only for a model with one plain condition on `name`.
  const [{ _operators }] = convertGridFiltersToOperatorsArray(model) as [{ _operators: { name: { regex: string } } }];
  // The greedy body runs to the last slash, so escaped slashes within it stay part of the pattern.
  const [, body, flags] = /^\/(.*)\/(\w*)$/s.exec(_operators.name.regex) ?? [];
  return new RegExp(body, flags).test(value);
}

// Each case has the type, the typed text, values that must match and values that must not. A type
// that is not known works like `contains`.
test.each([
  ['equals', 'a.c', ['a.c', 'A.C'], ['abc', 'xa.c']],
  ['notEqual', 'ann', ['anna', 'bob', ''], ['ann', 'ANN']],
  ['contains', '5 (wet', ['set 5 (wet)'], ['5 wet']],
  ['contains', 'a/b', ['x a/b'], ['ab']],
  ['notContains', 'x+', ['xx'], ['ax+b']],
  ['startsWith', '[1]', ['[1] front'], ['1 front']],
  ['endsWith', '$', ['5 $'], ['5']],
  ['blank', undefined, [''], ['a']],
  ['notBlank', undefined, ['a'], ['']],
  ['something new', 'b', ['abc'], ['ac']],
])('%s "%s"', (type, filter, found, left) => {
  const model = { name: { type, filter } };
  expect(found.filter((value) => !matches(model, value))).toEqual([]);
  expect(left.filter((value) => matches(model, value))).toEqual([]);
});

const either = { operator: 'OR' as const, conditions: [{ filter: 'a' }, { filter: 'b' }] };
/**
 * Puts the text in unescaped, so it suits plain letters only.
 */
const regex = (field: string, text: string) => ({ _operators: { [field]: { regex: `/.*${text}.*/i` } } });

test('combined conditions', () => {
  const model = { name: either, city: either, role: { filter: 'c' } };
  const of = (field: string) => [regex(field, 'a'), regex(field, 'b')];
  expect(convertGridFiltersToOperatorsArray(model)).toEqual([
    { OR: of('name') },
    { OR: of('city') },
    regex('role', 'c'),
  ]);
  expect(convertGridFiltersToServerFilter(model)).toEqual({
    ...regex('role', 'c'),
    OR: [...of('name'), ...of('city')],
  });
  // Without conditions `_operators` is still there, but empty.
  expect(convertGridFiltersToServerFilter({})).toEqual({ _operators: {} });
});

test('a screen combines column filters with its drop-downs', async () => {
  let state: object | undefined = { dropdownFilters: { role: ['ADMIN'], team: [] }, own: 1 };
  let filter: object = {};
  // Runs the update at once, as a setter of React state may do later.
  const setState = (update: (before: typeof state) => object) => {
    state = update(state);
  };
  const setFilter = (next: object) => {
    filter = next;
  };
  onFilterChangedHandler(setState, setFilter)({ name: { filter: 'a' } });
  // The handler has queued its `setFilter` as a microtask before this one, so the filter is set
  // when the test goes on.
  await Promise.resolve();
  expect(filter).toEqual({ AND: [regex('name', 'a'), { _operators: { role: { in: ['ADMIN'] } } }] });
  expect(state).toMatchObject({ own: 1, agGridFilters: { name: { filter: 'a' } } });

  onDropdownFilterChangedHandler(setState, setFilter)({ role: [] });
  await Promise.resolve();
  // An empty choice for `role` adds nothing, so only the column filter is left.
  expect(filter).toEqual({ AND: [regex('name', 'a')] });
  expect(state).toEqual({ dropdownFilters: { role: [] }, agGridFilters: { name: { filter: 'a' } } });
});
