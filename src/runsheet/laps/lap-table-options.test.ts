/*
 * Stores two switches in turn and checks that the second write merges into the stored options
 * instead of replacing them.
 */
import { expect, test } from 'vitest';
import { readLapTableOptions, storeLapTableOption } from './lap-table-options.ts';

test('a switch of one table leaves alone what another has changed meanwhile', () => {
  const before = readLapTableOptions();
  storeLapTableOption({ showStats: false });
  storeLapTableOption({ reverseLapRows: true });
  expect(readLapTableOptions()).toEqual({ ...before, showStats: false, reverseLapRows: true });
});
