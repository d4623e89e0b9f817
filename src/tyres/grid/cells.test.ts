/*
 * Checks the rules behind the tyre cells without drawing a grid: how numbers are read and written,
 * how filters treat the tyres of a row, how stored filters follow the pressure unit, and how the
 * statuses and numbers of sets are worked out and sorted.
 */
import { expect, test } from 'vitest';
import { wholeNumberCell } from '../../ui/grid/editing/cell-text.ts';
import { mileageCell, pressureCell, weightCell } from './cell-texts.ts';
import { cornerFilterOptions } from './corner-filter.ts';
import { filterForm } from './stored-filter.ts';
import { compareSetNumbers, tyreSetRow } from './tyre-rows.ts';

// A comma counts as a decimal point and the unit may follow. The long row of digits is a number
// and fails at the limit of 100, while texts with other letters aren't numbers at all.
test.each([
  ['11.4', 11.4],
  ['11,4 kg', 11.4],
  ['0', undefined],
  ['100.1', undefined],
  ['4012345678901', undefined],
  ['12AB', undefined],
  ['T12', undefined],
  ['-', undefined],
])('"%s" as a weight', (text, expected) => expect(weightCell.read(text)).toBe(expected));

test('other numbers are read and written in their unit', () => {
  expect(mileageCell('KILOMETRES').read('12.3456789')).toBe(12345.679);
  expect(mileageCell('KILOMETRES').write(750)).toBe('0.75');
  // read can give undefined for a refused text, but write takes null for no value, hence the
  // fallback. The result keeps two places, so 1.5 comes back as 1.50.
  expect(pressureCell('BAR').write(pressureCell('BAR').read('1.5') ?? null)).toBe('1.50');
  expect(wholeNumberCell.read('1.5')).toBeUndefined();
});

// For greaterThan, inRange and blank one fitting tyre is enough. notEqual and notBlank need all of
// them to fit: 20 and 21 fail "not 21" because of the second, and a row without tyres passes
// notBlank. The upper end of a range belongs to it.
test.each([
  ['greaterThan', [20], [null, 21, 3, null], true],
  ['equals', [21], [20, 3], false],
  ['notEqual', [21], [20, 21], false],
  ['inRange', [3, 5], [5], true],
  ['blank', [], [4, null], true],
  ['notBlank', [], [4, null], false],
  ['notBlank', [], [], true],
])('a filter "%s" %j over the tyres %j', (key, inputs, figures, passes) => {
  const option = cornerFilterOptions.find(({ displayKey }) => displayKey === key);
  expect(option?.predicate?.(inputs, figures, {} as never)).toBe(passes);
});

test('a filter means the same pressure in the other unit, whenever that was chosen', () => {
  // Both filters have the figure 1.5, to show that only the pressure is converted and the weight
  // stays as it was.
  const model = { minPressureTeam: { type: 'greaterThan', filter: 1.5 }, weight: { type: 'equals', filter: 1.5 } };
  const stored = filterForm('BAR').write(model);
  expect(filterForm('BAR').read(stored)).toEqual(model);
  expect(filterForm('PSI').read(stored)).toEqual({ ...model, minPressureTeam: { type: 'greaterThan', filter: 21.76 } });
});

// In these lists null is a corner without a tyre, which is passed over, and an empty text is a
// tyre without a status. The latter keeps the set from having one common status, so the result is
// a list by corner.
test.each([
  ['all new', ['new', 'new', 'new', 'new'], 'new'],
  ['an empty corner, which has none', ['new', null, 'new', 'new'], 'new'],
  ['a tyre without one', ['new', '', 'new', 'new'], ['new', null, 'new', 'new']],
])('the status of a set: %s', (_, names, expected) => {
  const statuses = new Map(names.map((name, place) => [`${place}`, name ? { _id: name, name, color: '' } : null]));
  const [tyreFL, tyreFR, tyreRL, tyreRR] = names.map((name, place) => (name === null ? null : { _id: `${place}` }));
  const { status } = tyreSetRow({ _id: 'set', tyreFL, tyreFR, tyreRL, tyreRR }, statuses);
  const nameOf = (one: unknown) => (one as { name: string } | null)?.name ?? null;
  expect(Array.isArray(status) ? status.map(nameOf) : nameOf(status)).toEqual(expected);
});

test.each([false, true])('rows without a set number stand last (descending: %s)', (isDescending) => {
  // The grid turns a comparator's result round when it sorts in descending order, and the test
  // does the same. compareSetNumbers has to allow for that, or null would move to the front.
  const sorted = [null, 2, 10].sort((a, b) => {
    const order = compareSetNumbers(a, b, {}, {}, isDescending);
    return isDescending ? -order : order;
  });
  expect(sorted).toEqual(isDescending ? [10, 2, null] : [2, 10, null]);
});
