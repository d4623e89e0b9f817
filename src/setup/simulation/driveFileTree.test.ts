/*
 * Checks which drive files are offered, in what order, and how they nest in the tree. Both tests
 * share a few files that differ in season, event, type and status.
 */
import { expect, test } from 'vitest';
import { type DriveFile, driveFileTree, offeredDriveFiles } from './driveFileTree.ts';

const event = (name: string, season: string, tEventStart: string) => ({
  _id: name,
  name,
  tEventStart,
  season: { _id: season, name: season },
});
/**
 * Released, without event or type, unless the test says otherwise.
 */
const file = (_id: string, rest: Partial<DriveFile> = {}): DriveFile => ({
  _id,
  name: _id,
  status: 'RELEASED',
  version: null,
  event: null,
  userEnumType: null,
  userEnumTypeID: null,
  ...rest,
});
const files = [
  file('loose'),
  file('old', { event: event('Rome', '2026', '2026-05-01') }),
  file('spring', { event: event('Oslo', '2027', '2027-04-01'), version: '2' }),
  file('autumn', { event: event('Lima', '2027', '2027-09-01'), userEnumTypeID: 'wet', userEnumType: { name: 'Wet' } }),
  file('draft', { status: 'DRAFT' }),
];
const idsOf = (types: string[], selectedIDs: string[]) =>
  offeredDriveFiles(files, { types, selectedIDs }).map(({ _id }) => _id);

test('the newest drive files come first, and what was chosen stays', () => {
  expect(idsOf([], [])).toEqual(['autumn', 'spring', 'old', 'loose']);
  expect(idsOf(['wet'], [])).toEqual(['autumn']);
  // The draft is neither released nor of the type "wet", and is there only because it was
  // selected. Having no event, it comes last.
  expect(idsOf(['wet'], ['draft', 'autumn'])).toEqual(['autumn', 'draft']);
});

test('drive files stand under season, event and type', () => {
  // Writes a branch as its label followed by its children, and a file as its label alone, so the
  // nesting can be compared as plain arrays.
  const labels = (options: ReturnType<typeof driveFileTree>): unknown[] =>
    options.map(({ label, children }) => (children ? [label, ...labels(children)] : label));
  expect(labels(driveFileTree(offeredDriveFiles(files, { types: [], selectedIDs: [] })))).toEqual([
    ['2027', ['Lima', ['Wet', 'autumn']], ['Oslo', ['No Type', 'spring v: 2']]],
    ['2026', ['Rome', ['No Type', 'old']]],
    ['No Season', ['No-Name', ['No Type', 'loose']]],
  ]);
});
