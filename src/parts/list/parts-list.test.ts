/*
 * Checks how a cleared parts filter, the option trees and the query conditions come out, by
 * calling the functions directly with plain objects. No component is rendered and no server is
 * asked. Whole results are compared, so a changed label or order fails a test.
 */
import { expect, test } from 'vitest';
import { getGraphQLFilter, withDropdownFilter } from '../assemblies/assemblies-filter.ts';
import { buildChassisSpecFilterTree, buildSpecificationFilterTree } from './filter-trees.ts';
import { clearPartsFilter, partsQueryVars } from './parts-filter.ts';

// An administrator who sees all teams loses both limits; anybody else keeps them. `partNumber`
// goes in both cases, and the status returns to active although it was false.
test('clearing the filter keeps what a person may not see beyond', () => {
  const filter = { hideDummyParts: true, teamIDs: ['own'], partNumber: 'BD', userEnumPartStatusActive: false };
  const cleared = { userEnumPartStatusActive: true, eligibleEventTypes: [] };
  expect(clearPartsFilter(filter, { isAdmin: true, canViewAllTeams: true })).toEqual(cleared);
  expect(clearPartsFilter(filter, { isAdmin: false, canViewAllTeams: false })).toEqual({
    ...cleared,
    hideDummyParts: true,
    teamIDs: ['own'],
  });
});

test('a specification is found below each version of a chassis that has it, and stands for all its versions', () => {
  const chassis = (_id: string, version: string | null, lists: object, released = true) => ({
    __typename: 'ChassisSpec',
    _id,
    name: 'GT',
    rootSpecificationID: '1',
    version,
    released,
    ...lists,
  });
  const element = (__typename: string, _id: string, rootSpecificationID: string, more = {}) => ({
    __typename,
    _id,
    name: _id,
    rootSpecificationID,
    ...more,
  });
  // `disc2` is a later version of `disc`: it is listed under its own name but carries the root's
  // id as its value, hence 'disc2: disc' below. `wing` is reached only through the package
  // `sprint`, which gets no entry itself.
  const specs = [
    chassis('1', '1.0', { customSpecIDs: ['disc'] }),
    chassis('2', '1.0', { customSpecIDs: ['disc2'], aeroPackageSpecIDs: ['sprint'] }, false),
    chassis('3', null, { powertrain: { gearSpecIDs: ['13/37'] } }),
    element('CustomSpec', 'disc', 'disc'),
    element('CustomSpec', 'disc2', 'disc'),
    element('AeroPackageSpec', 'sprint', 'sprint', { aeroElementSpecIDs: ['wing'] }),
    element('AeroElementSpec', 'wing', 'wing'),
    element('GearSpec', '13/37', '13/37'),
  ];
  // Leaves become 'label: value', branches an array that starts with their label. A branch's own
  // value is left out and so not checked.
  const outline = (options: readonly { label: string; value: unknown; children?: readonly object[] }[]): unknown[] =>
    options.map(({ label, value, children }) =>
      children ? [label, ...outline(children as typeof options)] : `${label}: ${value}`,
    );
  expect(outline(buildSpecificationFilterTree(specs))).toEqual([
    'All: null',
    ['GT (1.0)', ['Custom', 'disc: disc']],
    ['GT (1.0) (draft)', ['Aero', 'wing: wing'], ['Custom', 'disc2: disc']],
    ['GT', ['Gear', '13/37: 13/37']],
  ]);
  // Here each version stands for itself: the values are the ids 1, 2 and 3, not the shared root
  // '1'.
  expect(outline(buildChassisSpecFilterTree(specs.slice(0, 3) as never))).toEqual([
    ...['All: null', ['GT', '(1.0): 1', '(1.0) (draft): 2', 'GT: 3']],
  ]);
  expect(partsQueryVars({ specificationID: 'disc', partNumber: '' })).toEqual({
    rootSpecificationID: 'disc',
    partNumber: '',
  });
});

test('the filter of the assemblies has no empty conditions', () => {
  const typed = withDropdownFilter({ otherQueryVars: {} }, 'type', 'CHASSIS');
  expect(getGraphQLFilter(typed)).toEqual({ AND: [{ _operators: { type: { in: ['CHASSIS'] } } }] });
  expect(getGraphQLFilter(withDropdownFilter(typed, 'type', null))).toEqual({});
});
