/*
 * Checks the rules for custom specifications on two levels. The first tests call the pure
 * functions for property indices, pasted tables and row order. The last two open the page against
 * a test store, which answers the page's requests and also takes changes made directly, as if by
 * somebody else. Both add a chassis and a specification, release the chassis and then work in the
 * draft that the release returns.
 */
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import type { Fields } from '../../../server/store.ts';
import { answersOf } from '../../../server/testing/answers.ts';
import { openStore } from '../../../server/testing/ask.ts';
import { openScreen } from '../../records/openScreen.tsx';
import { ChassisSpecContextProvider } from '../version/ChassisSpecContextProvider.tsx';
import { CustomSpecsPage } from './CustomSpecsPage.tsx';
import { compareRows, customSpecRows } from './custom-spec-rows.ts';
import { newProperty, propertiesInput, propertiesOf } from './properties/property-form.ts';
import { readCustomTable } from './tables/readCustomTable.ts';

// Hoisted above the imports, so that `matchMedia` exists when the imported modules load. The stub
// never matches.
vi.hoisted(() => {
  globalThis.matchMedia = () => ({ matches: false, addEventListener() {} }) as unknown as MediaQueryList;
});
// Unmounts the page after each test; otherwise the queries of the next one would find its elements
// as well.
afterEach(cleanup);

const length = (index: number, name: string) =>
  ({ __typename: 'AdjustableLengthProperty', index, name, adjustableLength: { step: 1 } }) as never;

// The index is kept when properties change places and isn't given out again after a deletion.
// Where two properties claim the same one, the first in the list keeps it and the other moves on:
// 2 and 2 become 2 and 3.
test('properties keep the index by which setups find their values', () => {
  const [first, , third] = propertiesOf([length(0, 'a'), length(1, 'b'), length(2, 'c')]);
  const indices = (...args: Parameters<typeof propertiesInput>) => propertiesInput(...args).map(({ index }) => index);
  // The second property is deleted and the other two have changed places, yet they still have 2
  // and 0.
  expect(indices([third, first], 2)).toEqual([2, 0]);
  // Counting goes on from the highest index at opening, not from what is left: only 0 is still
  // there, but the new ones get 3 and 4 rather than 1 and 2.
  expect(indices([first, newProperty('x'), newProperty('y')], 2)).toEqual([0, 3, 4]);
  // Two people have added one at the same time.
  expect(indices([first, { ...third, _id: 'z' }, third], 2)).toEqual([0, 2, 3]);
  expect(indices([newProperty('x')], -1)).toEqual([0]);
});

// The `adjustableLength` block is dropped with the old type, while index and name stay.
test('a property of another type has the values of that type alone', () => {
  const [property] = propertiesOf([length(4, 'a')]);
  expect(propertiesInput([{ ...property, type: 'PRESSURE' }], 4)).toEqual([{ index: 4, type: 'PRESSURE', name: 'a' }]);
});

test.each([
  ['1,2,3\n4,5,6', [1, 2, 3, 4, 5, 6], 3],
  ['1;2;3\r\n4;5;6\r\n', [1, 2, 3, 4, 5, 6], 3],
  ['1|2,5\n3|4', [1, 2.5, 3, 4], 2],
  ['0,5;1,5\n1e-3;1.234,5', [0.5, 1.5, 0.001, 1234.5], 2],
  ['1 234,5;12\u00a0000', [1234.5, 12000], 2],
  ['v;f\n1;;3\n;2;3', [null, null, null, 1, null, 3, null, 2, 3], 3],
  ['1;2;\n3;4;\n', [1, 2, 3, 4], 2],
  ['', [], 0],
])('the table %j', (text, data, width) => {
  // `data` holds the cells row by row and `width` the number of columns, so the cell in row 1,
  // column 0 of a table of width 3 is `data[3]`. Text and empty cells become null, and the short
  // row `v;f` is filled up to three cells. A separator at the end of every row adds no column.
  expect(readCustomTable(text)).toEqual({ data, width });
});

const spec = (_id: string, name: string | null, specificationGroupID: string | null = null) =>
  ({ _id, name, specificationGroupID }) as never;

test('a group stands where its first specification would, and the last when the order is turned round', () => {
  // `d` and `a` are in both lists but must give one row each. The group of `c` isn't among the
  // groups, so `c` counts as ungrouped.
  const rows = customSpecRows({
    specificationGroups: [
      { _id: 'G', name: 'Pads', specifications: [spec('d', 'Delta', 'G'), spec('a', 'Alpha', 'G')] },
      { _id: 'E', name: 'Empty', specifications: [] },
    ],
    customSpecs: [spec('d', 'Delta', 'G'), spec('a', 'Alpha', 'G'), spec('b', null), spec('c', 'Charlie', 'gone')],
  } as never);
  // `b` has no name and shows its id instead.
  expect(rows.map(({ _id, groupName, name }) => [_id, groupName, name])).toEqual([
    ['G', 'Pads', undefined],
    ['d', 'Pads', 'Delta'],
    ['a', 'Pads', 'Alpha'],
    ['E', 'Empty', undefined],
    ['b', '', 'b'],
    ['c', '', 'Charlie'],
  ]);
  // Leaves the rows at the top level: G, E, b and c. Those of `d` and `a` have G as their parent.
  const roots = rows.filter(({ parentGroupID }) => !parentGroupID).map((data) => ({ data }));
  // `compareRows` uses the direction only to choose which specification speaks for a group.
  // Reversing the result is left to the caller, as AG Grid does with its comparators.
  const sorted = (isDescending: boolean) =>
    roots
      .toSorted((one, other) => compareRows('name')(0, 0, one, other, isDescending) * (isDescending ? -1 : 1))
      .map(({ data }) => data._id)
      .join('');
  // Ascending, G stands at Alpha, before b and Charlie; descending it stands at Delta, ahead of
  // Charlie. E has no specifications and no name, so it comes first in one order and last in the
  // other.
  expect([sorted(false), sorted(true)]).toEqual(['EGbc', 'GcbE']);
});

test('two people add a property to a specification that a released version has, too: the draft gets both', async () => {
  const { ask, asker, get } = openStore();
  const addSpec = async (record: Fields) => (await ask('addSpecification', { record }, '{ recordId }')).recordId;
  const chassis: string = await addSpec({ type: 'CHASSIS', name: 'car' });
  const gap = { type: 'LENGTH', index: 0, name: 'gap' };
  const disc: string = await addSpec({
    type: 'CUSTOM',
    chassisSpecID: chassis,
    name: 'Disc',
    readingsRequired: 'SINGLE',
    adjustableProperties: [gap],
  });
  const release = { chassisSpecID: chassis, version: '1' };
  const draft = (await ask('releaseChassisSpec', release, '{ iteratedChassisSpec { _id } }')).iteratedChassisSpec._id;
  // Taken before any change, to show at the end that the released specification is still the same.
  const frozen = get('AnySpecification', disc).adjustableProperties;

  const Screen = () => (
    <ChassisSpecContextProvider id={draft}>
      <CustomSpecsPage />
    </ChassisSpecContextProvider>
  );
  const { sent } = openScreen(Screen, '/x', '/x', answersOf(asker()));
  await userEvent.click(await screen.findByRole('button', { name: 'edit item' }));
  const dialog = within(await screen.findByRole('dialog'));
  await userEvent.click(dialog.getByRole('button', { name: 'Add Adjustable Property' }));
  // The added property is the last in the dialog, so its name field is the last with that label.
  await userEvent.type(dialog.getAllByLabelText('Name').at(-1) as HTMLElement, 'mine');

  // Sent while the dialog is open, so the form still knows `gap` alone and its own new property
  // would get index 1, too.
  const theirs = { record: { adjustableProperties: [gap, { type: 'MASS', index: 1, name: 'theirs' }] } };
  const change = { _id: disc, currentChassisSpecID: draft, ...theirs };
  // The change names the released specification and the draft, and the answer has the id of the
  // draft's own copy.
  const next = (await ask('updateSpecification', change, '{ recordId }')).recordId;
  await userEvent.click(dialog.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(sent.UpdateSpecification).toHaveLength(1));
  await waitFor(() => expect(get('AnySpecification', next).adjustableProperties).toHaveLength(3));

  // `theirs` was stored first and keeps 1, so `mine` has moved on to 2.
  const found = get('AnySpecification', next).adjustableProperties.map(({ index, name }: Fields) => [index, name]);
  expect(found.sort()).toEqual([
    [0, 'gap'],
    [1, 'theirs'],
    [2, 'mine'],
  ]);
  // The copy has taken the place of the released specification in the draft instead of standing
  // beside it.
  expect(get('AnySpecification', draft).customSpecIDs).toEqual([next]);
  expect(get('AnySpecification', disc).adjustableProperties).toEqual(frozen);
});

test('only specifications that came with this draft have a bin, also after somebody has changed an older one', async () => {
  const { ask, asker } = openStore();
  const addSpec = async (record: Fields) => (await ask('addSpecification', { record }, '{ recordId }')).recordId;
  const chassis: string = await addSpec({ type: 'CHASSIS', name: 'car' });
  const custom = { type: 'CUSTOM', readingsRequired: 'SINGLE' };
  const disc: string = await addSpec({ ...custom, chassisSpecID: chassis, name: 'Disc' });
  const release = { chassisSpecID: chassis, version: '1' };
  const draft = (await ask('releaseChassisSpec', release, '{ iteratedChassisSpec { _id } }')).iteratedChassisSpec._id;
  const change = { _id: disc, currentChassisSpecID: draft, record: { description: 'ours' } };
  // The changed specification has a new id in the draft although it came from the released
  // version, so a new id alone doesn't earn it a bin.
  expect((await ask('updateSpecification', change, '{ recordId }')).recordId).not.toBe(disc);
  await addSpec({ ...custom, chassisSpecID: draft, name: 'Pump' });

  const Screen = () => (
    <ChassisSpecContextProvider id={draft}>
      <CustomSpecsPage />
    </ChassisSpecContextProvider>
  );
  const { sent } = openScreen(Screen, '/x', '/x', answersOf(asker()));
  // `findByRole` fails on more than one match, so this also proves that Pump is the only one with
  // a bin.
  await userEvent.click(await screen.findByRole('button', { name: /delete/i }));
  await waitFor(() => expect(sent.RemoveSpecification).toHaveLength(1));
  await waitFor(() => expect(screen.queryByText('Pump')).toBeNull());
  expect(screen.getByText('Disc')).toBeTruthy();
});
