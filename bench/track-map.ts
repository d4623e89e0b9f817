/*
 * Times one drawing of the track map in a page that opens once, when the module loads, and stays
 * open until `end`.
 */
import type { Figure } from './figure.ts';
import { openPage } from './page/open-page.ts';

const page = await openPage('bench/page/track-map.tsx');
await page.waitForFunction(() => 'openTrackMap' in window);

export const figures: Figure[] = [
  {
    name: 'A track map of 50,000 points read and drawn',
    unit: 'ms',
    limit: 500,
    measure: () => page.evaluate(() => window.openTrackMap()),
  },
];

export const end = () => page.context().browser()?.close();
