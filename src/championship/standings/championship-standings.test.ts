/*
 * Checks the path from stored standings and typed edits to table rows, and from those rows to the
 * export text and the record to be saved.
 */
import { expect, test } from 'vitest';
import { standingRows, standingsFile, standingsRecord } from './championship-standings.ts';

/**
 * The edits below are keyed by driver ID, start number and acronym, so this driver is reached by
 * "d1,7,ABC".
 */
const standing = { startNumber: '7', acronym: 'ABC', driverID: 'd1', contestantID: 'c1', prevRacePositions: [3, 1] };
const third = { ...standing, rank: 3, points: 25 };
/**
 * The missing start number must leave an empty place before the comma, and the points must be
 * written without grouping or exponent.
 */
const first = { ...standing, startNumber: null, driverID: 'd2', rank: 1, points: 1234567.5 };
const second = { ...standing, startNumber: '9', driverID: 'd3', rank: 2, points: null };

test('the file holds the flagged drivers, byte for byte', () => {
  expect(standingsFile(standingRows([third], {}))).toBe('[Driver(7,ABC)]\r\nChampionshipPoints=25\r\n\r\n');
  const edits = { 'd3,9,ABC': { isLeftOut: true }, 'd1,7,ABC': { points: 12.5 } };
  expect(standingsFile(standingRows([third, first, second], edits))).toBe(
    '[Driver(,ABC)]\r\nChampionshipPoints=1234567.5\r\n\r\n[Driver(7,ABC)]\r\nChampionshipPoints=12.5\r\n\r\n',
  );
  expect(standingsFile(standingRows([third], { 'd1,7,ABC': { isLeftOut: true } }))).toBe('');
});

test('a save keeps what the table does not show, in the order of the stored ranks', () => {
  // The typed rank 0 must not move this row to the front, since sorting goes by the stored 2. The
  // emptied points are saved as 0.
  const rows = standingRows([third, first, second], { 'd3,9,ABC': { rank: 0, points: null, isLeftOut: true } });
  expect(standingsRecord(rows).driverChampionshipStandings).toEqual([first, { ...second, rank: 0, points: 0 }, third]);
});
