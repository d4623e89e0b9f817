/*
 * Checks the pure functions behind the part forms: what a copy takes over, what is sent on saving,
 * how specifications are grouped into options, and which locations a specification yields. The
 * data are small hand-made records, so neither a server nor a form is involved.
 */
import { expect, test } from 'vitest';
import type { PartForPartEditPageVars } from '../../api/generated/types.ts';
import { chassisSpecVersions, partSpecsByKind } from './chassis-spec-versions.ts';
import { cleanPartForSubmit, partCopy, partToFormValues } from './part-record.ts';
import { locationsOfSpecification } from './reading-locations.ts';

/**
 * Cast because only the fields that matter here are given. The last ones belong to this one part
 * and must not reach a copy.
 */
const part = {
  _id: 'old',
  reference: 'BD-1',
  description: 'Disc',
  eligibleEventTypes: 'ALL',
  locationID: 'truck',
  partStatus: { userEnumPartStatusID: 'in use' },
  rootSpecificationID: 'disc',
  specificationID: 'disc2',
  properties: [{ name: 'bore' }],
  concurrentUseAllowed: true,
  // Its own life
  lifetimeMileage: 5000,
  rootAssemblyIDs: ['car'],
  trackingMeasurementHistoryIDs: ['measured'],
  tracking: [],
} as unknown as PartForPartEditPageVars;

test('a copy is made like the part, but has no life behind it', () => {
  // Covers both kinds of emptied field: the empty description is expected as null, whereas the
  // emptied event types fall back to 'ALL'.
  const edited = { ...partToFormValues(part), reference: 'BD-2', description: '', eligibleEventTypes: null };
  expect(partCopy(part, edited)).toEqual({
    reference: 'BD-2',
    description: null,
    eligibleEventTypes: 'ALL',
    locationID: 'truck',
    partStatus: { userEnumPartStatusID: 'in use' },
    rootSpecificationID: 'disc',
    specificationID: 'disc2',
    properties: [{ name: 'bore' }],
    concurrentUseAllowed: true,
  });
});

test('only what the server takes is sent of a part, and nothing that was left alone', () => {
  // Neither _id nor chassisSpecName is on the list of writable fields, and tagIDs has no value.
  // The mileage of 0 is sent as it is, since only an empty text becomes null.
  expect(
    cleanPartForSubmit({ _id: 'old', notes: '', lifetimeMileage: 0, chassisSpecName: 'GT', tagIDs: undefined }),
  ).toEqual({
    notes: null,
    lifetimeMileage: 0,
  });
});

test('versions of a chassis stand newest first, those without a way to the first one included', () => {
  // The default root applies only when the argument is left out: an explicit null stays null, and
  // the name is then null as well.
  const version = (_id: string, prevIterationID: string | null, rootSpecificationID: string | null = 'a1') => ({
    _id,
    prevIterationID,
    rootSpecificationID,
    name: rootSpecificationID && 'GT',
    version: _id,
    released: _id !== 'a3',
  });
  // The list is out of order, so the result must come from the links: a1 has no predecessor, a2
  // follows it and a3 follows a2, each placed in front. 'lost' points to an id that isn't listed
  // and goes to the end. 'b' has no root, so it forms a family under its own id, with an empty
  // label for its missing name.
  const specs = [
    version('a2', 'a1'),
    version('lost', 'gone'),
    version('a1', null),
    version('a3', 'a2'),
    version('b', null, null),
  ];
  expect(
    chassisSpecVersions(specs).map(({ label, children }) => [label, ...(children ?? []).map(({ value }) => value)]),
  ).toEqual([
    ['GT', 'a3', 'a2', 'a1', 'lost'],
    ['', 'b'],
  ]);
  // Nothing is built to a package of aero elements.
  const kinds = partSpecsByKind([
    { __typename: 'DamperSpec', _id: 'd', name: 'D' },
    { __typename: 'AeroPackageSpec', _id: 'p', name: 'P' },
  ]);
  expect(kinds.map(({ label }) => label)).toEqual(['DamperSpec']);
});

test('a part sits where its specification says', () => {
  expect(locationsOfSpecification({ readingsRequired: 'CORNERS', readingsAllowable: ['SINGLE'] })).toHaveLength(4);
  expect(locationsOfSpecification({ readingsRequired: 'SUSPENSION_MEMBER' })).toHaveLength(27);
  expect(locationsOfSpecification({ antiRollBarDisplayLocation: 'REAR' })).toEqual(['REAR']);
  // A null among the allowable readings is skipped, not returned as a location.
  expect(locationsOfSpecification({ readingsAllowable: [null, 'FRONT_LEFT'] })).toEqual(['FRONT_LEFT']);
  expect(locationsOfSpecification(null)).toEqual([]);
});
