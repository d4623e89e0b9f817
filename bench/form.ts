import type { Figure } from './figure.ts';
import { openPage } from './page/open-page.ts';

const page = await openPage('bench/page/form.tsx');
await page.waitForFunction(() => 'forms' in window);
const type = (fields: number) => () => page.evaluate((count) => window.forms.type(count), fields);

const alone: number[] = [];
for (let run = 0; run < 11; run++) alone.push(await type(1)());

export const figures: Figure[] = [
  {
    name: 'A keystroke in a form of 100 fields',
    unit: 'ms',
    // Against a form of one field. Times this short vary; drawing the other 99 again would take many times as long.
    limit: 3 * alone.sort((a, b) => a - b)[5],
    measure: type(100),
  },
  {
    name: 'A form of 100 fields opened',
    unit: 'ms',
    limit: 60,
    measure: () => page.evaluate(() => window.forms.openForm()),
  },
  {
    name: 'A tree of 5,100 open items',
    unit: 'ms',
    limit: 60,
    measure: () => page.evaluate(() => window.forms.openTree()),
  },
];

export const end = () => page.context().browser()?.close();
