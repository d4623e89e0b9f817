/*
 * Pins down what the map parser accepts, what it only warns about and what it refuses. Small maps
 * are written inline, and those that must parse go through `accepted`, which unwraps the result.
 * The cases cover the trailer of key and value lines, rotation, GPS coordinates, the comparison of
 * given and calculated distances, and the wording of errors.
 */
import { expect, test } from 'vitest';
import { parseTrackMapCsv, type TrackMapParseResult } from './parseTrackMapCsv.ts';
import { withRotation } from './track-map-text.ts';

/**
 * Ten to the right, then five down. The distances 0, 10 and 15 fit these steps, so the map itself
 * causes no warning.
 */
const corner = 'x,y,time,distance\n0,0,0,0\n10,0,1,10\n10,-5,2,15';

/**
 * Throws the parser's own messages, so an unexpected refusal explains itself in the test's output.
 */
function accepted(text: string): TrackMapParseResult {
  const result = parseTrackMapCsv(text);
  if ('errors' in result) throw new Error(result.errors.join('\n'));
  return result;
}

test('a map becomes a line whose corner stands at 0, 0, and its trailer is read', () => {
  // Line ends are mixed and blank lines lie between the entries on purpose. The second `Sectors`
  // wins, the label's name is trimmed, and a value ends at its next equals sign. Since y points
  // down in the drawing, -5 becomes 5.
  const map = accepted(`${corner}\r\n\r\nSectors=4,9\nLabel=10,0, T1 ,Left\nSource=Survey=2024\n\nSectors=5,8\n`);
  expect(map).toMatchObject({
    type: 'xy',
    svg: { svgPath: 'M0 0 L0 0 L10 0 L10 5 Z', width: 10, height: 5 },
    sectorPositions: [5, 8],
    labels: [{ x: 10, y: 0, name: 'T1', alignment: 'Left' }],
    otherKvData: [{ key: 'Source', value: 'Survey' }],
    warnings: [],
  });
  expect(map.defaultRotation).toBeUndefined();
});

test('a rotation turns line and labels clockwise', () => {
  // Unlike `Sectors`, the first `DefaultRotation` counts, so this is 90 and not 45.
  const { trackCoordinates, labels, defaultRotation } = accepted(
    `${corner}\nLabel=10,0,T1,Top\nDefaultRotation=90\nDefaultRotation=45`,
  );
  expect(defaultRotation).toBe(90);
  // Rounded because sine and cosine leave tiny remainders. The corner 10, 5 turns to -5, 10, and
  // moving all by 5 to start at 0 again gives 0, 10. The last place is the label's, which still
  // sits on the second point.
  const places = [...trackCoordinates, ...labels].map(({ x, y }) => [Math.round(x), Math.round(y)]);
  expect(places).toEqual([
    [5, 0],
    [5, 10],
    [0, 10],
    [5, 10],
  ]);
  // A rotation that is no number is ignored without refusing the map.
  expect(accepted(`${corner}\nDefaultRotation=north`).defaultRotation).toBeUndefined();
  expect(withRotation('x,y\n1,2,3,4\nDefaultRotation=10\nSectors=5', 30)).toBe(
    'x,y\n1,2,3,4\nSectors=5\nDefaultRotation=30',
  );
});

test('a GPS map is laid flat in metres, with the longitude in the first cell', () => {
  // A tower whose place is published both ways: in zone 17, at 630084 m east and 4833438 m north.
  const map = accepted(
    'Latitude,Longitude,Time,Distance\n-79.387139,43.642567,0,0\n-79.387139,43.652567,1,1111\nLabel=630084,4833438,Tower,Top',
  );
  expect(map.type).toBe('latlong');
  // The header names the latitude first, yet the first cell is read as the longitude.
  expect(map.latLonTrackCoordiantes?.[0]).toEqual({ lat: 43.642567, lon: -79.387139, time: 0, distance: 0 });
  const { labels, trackCoordinates } = map;
  // The point is given in degrees and the label in metres of the zone, so they only meet if the
  // projection is right.
  const metres = Math.hypot(labels[0].x - trackCoordinates[0].x, labels[0].y - trackCoordinates[0].y);
  expect(metres).toBeLessThan(1);
  expect(map.warnings).toEqual([]);
});

// A gap of 0.9 between given and calculated length passes, one of 1.2 warns, both for a step and
// for the total. A single point has a calculated length of 0, so any larger distance in its row
// counts as a gap.
test.each([
  ['a step of the file within a metre', '0,0,0,0\n11.4,0,1,10.5\n111.4,0,2,110.5', []],
  [
    'a step that is too long',
    '0,0,0,0\n11.6,0,1,10.4',
    [
      'Line: 3, calculated distance between coordinates differs from distance given in csv, Coord: {"i":0,"x":0,"y":0}, difference too large: 2 ---- 10.4 vs 11.6',
      'Total length from csv: 10.4 and calculated length: 11.6 differ too much',
    ],
  ],
  ['a car that stands', '0,0,0,0\n0,0,5,0\n10,0,6,10', []],
  ['one point at the start', '3,4,0,0', []],
  ['one point elsewhere', '3,4,0,5', ['Total length from csv: 5 and calculated length: 0 differ too much']],
])('distances: %s', (_, rows, warnings) => {
  expect(accepted(`X,Y\n${rows}`).warnings).toEqual(warnings);
});

test.each([
  ['a workbook', 'PK\u0003\u0004', /^Could not determine coordinate format .* but is: pk/],
  ['a header with a blank', 'X, Y\n1,2,3,4', /but is: x, y$/],
  ['nothing', '', /^Could not determine/],
  ['a header alone', '\nx,y\n\nSectors=1', /in line: 2$/],
  ['three cells', 'x,y\n1,2,3,4\n1,2,3', /^Line: 2 is faulty\. .* but got: 1,2,3\. Err message: /],
  ['a word in a cell', 'x,y\n1,2,three,4', /^Line: 1 is faulty/],
  ['a latitude beyond the pole', 'lat,lon\n100,200,0,0', /^Line: 1 is faulty.*latitude/],
  ['a key without value', 'x,y\n1,2,3,4\nSectors=1\n\nName=', /^Error in line: 5\. .*data: "Name="$/],
  ['a value without key', 'x,y\n1,2,3,4\n=5', /^Error in line: 3\. /],
  ['a row behind the trailer', 'x,y\n1,2,3,4\nSectors=1\n5,6,7,8', /^Error in line: 4\. /],
  ['a label without place', 'x,y\n1,2,3,4\nLabel=1,,T1,Left', /^Error in line: 3\. Expected a label/],
  ['a label that stands nowhere', 'x,y\n1,2,3,4\nLabel=1,2,T1,Above', /^Error in line: 3\. Expected a label/],
])('refuses %s, and names the line', (_, text, message) => {
  // The exact match also checks that there is one error only and no partly read map beside it.
  expect(parseTrackMapCsv(text)).toEqual({ errors: [expect.stringMatching(message)] });
});
