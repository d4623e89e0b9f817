/*
 * Feeds the map parser 2000 generated files with random damage and checks that each is either
 * refused with an error or drawn with usable numbers.
 */
import { expect, test } from 'vitest';
import { hostile, tryCases } from '../../../tools/random.ts';
import { parseTrackMapCsv } from './parseTrackMapCsv.ts';
import { withRotation } from './track-map-text.ts';

test('a damaged track map is drawn or refused', () =>
  tryCases(2000, ({ below, pick, random, text }) => {
    const isGps = random() < 0.5;
    const head = isGps ? 'lat,lon,time,distance' : 'x,y,time,distance';
    // For the third point, `place` is 2 and an xy row reads "18,2,2,22".
    const point = (place: number) => [isGps ? 48 + place / 1e4 : place * 9, place % 7, place, place * 11].join(',');
    const lines = [head, ...Array.from({ length: 3 + below(30) }, (_, place) => point(place))];
    // The header can be hit too, and one line more than once.
    for (let fault = below(4); fault > 0; fault--) {
      const at = below(lines.length);
      const cells = lines[at].split(',');
      cells[below(cells.length)] = pick(hostile);
      // Mostly a single cell is spoilt; otherwise the whole line is replaced.
      lines[at] = random() < 0.7 ? cells.join(',') : text(hostile, 3);
    }
    const file = withRotation(lines.join(pick(['\n', '\r\n'])), below(360));
    const read = parseTrackMapCsv(file);
    // The file is passed as the message, so a failure prints the input that caused it.
    if ('errors' in read) expect(read.errors.length, file).toBeGreaterThan(0);
    else expect(`${read.svg.svgPath} ${read.svg.width} ${read.svg.height}`, file).not.toMatch(/NaN|Infinity|undefined/);
  }));
