import { expect, test } from 'vitest';
import { getGraphQLFilter, withDropdownFilter } from '../assemblies/assemblies-filter.ts';
import { buildChassisSpecFilterTree, buildSpecificationFilterTree } from './filter-trees.ts';
import { clearPartsFilter } from './parts-filter.ts';

test('clearing the filter keeps what a person may not see beyond', () => {
  const filter = { hideDummyParts: true, teamIDs: ['own'], partNumber: 'BD', userEnumPartStatusActive: false };
  const cleared = { userEnumPartStatusActive: true, eligibleEventTypes: [] };
  expect(clearPartsFilter(filter, { isAdmin: true, canViewAllTeams: true })).toEqual(cleared);
  expect(clearPartsFilter(filter, { isAdmin: false, canViewAllTeams: false })).toEqual({
    ...{ ...cleared, hideDummyParts: true, teamIDs: ['own'] },
  });
});

test('specifications are found below each chassis that has them', () => {
  const chassis = (_id: string, version: string | null) => ({ __typename: 'ChassisSpec', _id, name: 'GT', version });
  const disc = {
    __typename: 'CustomSpec',
    _id: 'disc',
    name: 'Disc',
    chassisSpecID: '1',
    allowableParentSpecIDs: ['2'],
  };
  const outline = (options: readonly { label: string; children?: readonly object[] }[]): unknown[] =>
    options.map(({ label, children }) => (children ? [label, ...outline(children as typeof options)] : label));
  const tree = buildSpecificationFilterTree([chassis('1', '1.0'), chassis('2', null), chassis('3', null), disc]);
  expect(outline(tree)).toEqual(['All', ['GT (1.0)', ['Custom', 'Disc']], ['GT', ['Custom', 'Disc']], 'GT']);
  expect(outline(buildChassisSpecFilterTree([chassis('1', '1.0'), chassis('2', null)]))).toEqual([
    ...['All', ['GT', '(1.0)', 'GT']],
  ]);
});

test('the filter of the assemblies has no empty conditions', () => {
  const typed = withDropdownFilter({ otherQueryVars: {} }, 'type', 'CHASSIS');
  expect(getGraphQLFilter(typed)).toEqual({ AND: [{ _operators: { type: { in: ['CHASSIS'] } } }] });
  expect(getGraphQLFilter(withDropdownFilter(typed, 'type', null))).toEqual({});
});
