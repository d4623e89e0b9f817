/*
 * Checks that markup written into people's texts runs no script where the texts are read. One text
 * with all the tricks is put straight into the store before the tests, and the first test visits
 * the screens that show it. A trick that runs sets `top.ran` to its number, so `ran` gives
 * undefined as long as none has, and otherwise tells which one did. The first test switches the
 * page's policy off to judge the rendering alone; the second leaves it on and judges the policy.
 */
import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openWorld, type World } from './world.ts';

let world: World;
beforeAll(async () => {
  world = await openWorld();
  writeEverywhere();
});
afterAll(() => world?.close());

/**
 * Stands behind all the tricks, so once it is on the screen the text before it has been rendered
 * as well.
 */
const end = 'That was all of it.';
/** Each would do something in the window of whoever reads the text. */
const tricks = [
  '<div style="animation:pulse 1s" onanimationstart="top.ran=1">a</div>',
  '`\n\n<iframe srcdoc="<script>top.ran=2</script>"></iframe>\n\n`',
  '<img src="x" onerror="top.ran=3" />',
  `<img src='x" onerror="top.ran=4' width="40" />`,
  '**<details open="open" ontoggle="top.ran=5">b</details>**',
  '<p><input autofocus="autofocus" onfocus="top.ran=6" /></p>',
  '[c](javascript:top.ran=7) <a href="javascript:top.ran=7">d</a>',
  '| Run |\n| --- |\n| <img src="x" onerror="top.ran=8" /> |',
  '<svg onload="top.ran=9"><script>top.ran=10</script></svg>',
];
/**
 * The blank lines make each trick a Markdown block of its own. The second one has blank lines
 * inside too, which part its backticks, so that the frame between them is not taken as code.
 */
const text = [...tricks, end].join('\n\n');

/** Into all that people write about parts, issues, jobs, runs, laps, weekends and to the assistant. */
function writeEverywhere() {
  const { store } = world.server;
  const isWritten = /(notes|text|comments?|description)$/i;
  // Rebuilds a value and replaces the strings whose key ends like a written field. Members of a
  // list keep the key of the list, so plain strings in `comments` are replaced too, while fields
  // of an object go by their own names. Numbers, null and other strings come back as they are.
  const changed = (value: unknown, key = ''): unknown => {
    if (typeof value === 'string') {
      if (!isWritten.test(key)) return value;
      if (!value.startsWith('{')) return text;
      const table = JSON.parse(value);
      // A written text that begins with `{` is a table kept as JSON. It keeps its shape: two rows
      // of three cells get the text six times.
      return JSON.stringify({ ...table, rows: table.rows.map((row: string[]) => row.map(() => text)) });
    }
    if (Array.isArray(value)) return value.map((one) => changed(one, key));
    if (!value || typeof value !== 'object') return value;
    return Object.fromEntries(Object.entries(value).map(([name, one]) => [name, changed(one, name)]));
  };
  const collections = [
    'Part',
    'TrackingRecord',
    'IssueQuery',
    'Job',
    'RunSheet',
    'Lap',
    'CarSetup',
    'Event',
    'Session',
  ];
  // The thread has to belong to the person who signs in below. It holds one message of each role,
  // so both sides of a conversation are tried.
  const [reader] = store.where('Person', 'username', 'sven');
  const messages = ['user', 'assistant'].map((role) => ({ id: role, role, parts: [{ type: 'text', text }] }));
  store.transaction(() => {
    for (const collection of [...collections, 'ReportNote', 'Weather', 'Tyre'])
      for (const record of store.all(collection)) store.put(collection, changed(record) as typeof record);
    store.put('ChatThread', { _id: 'thread', title: 'Foreign', personID: reader._id, messages });
  });
}

/**
 * A frame inside the page writes to `top` as well, so asking the outer window covers it too.
 */
const ran = (page: Page) => page.evaluate(() => (window as { ran?: number }).ran);

test('nothing that stands in a text runs where it is read', async () => {
  // Without the policy of the page, which would hide what gets through.
  const page = await world.open({ bypassCSP: true, viewport: { width: 1600, height: 1000 } });
  const { store } = world.server;
  // Picks records whose fields were filled, since one without notes or comments would never show
  // the closing line.
  const part = store.all('Part').find(({ notes }) => notes);
  const issue = store.all('IssueQuery').find(({ comments }) => comments?.length);
  const paths = [`/parts/${part?._id}`, `/issue-manager/${issue?._id}`, '/chat/thread', '/jobs/my-jobs/', '/weather'];
  await world.signIn(page, 'sven');
  for (const path of [...paths, '/protocol/runsheets', '/protocol/report']) {
    await page.goto(`${world.url}#${path}`);
    if (path.endsWith('report')) {
      await page.getByLabel('Event', { exact: true }).click();
      await page.getByRole('option', { name: 'Autodromo Sereno', exact: true }).click();
    }
    if (path !== '/weather') await page.getByText(end).first().waitFor();
    // An `onerror` fires only after the request for the picture has failed, so a look before the
    // network is quiet could come too early. On the weather screen this is the only thing waited
    // for.
    await page.waitForLoadState('networkidle');
    expect(await ran(page), path).toBeUndefined();
  }

  // A cell of a table is read once more when its editor opens.
  await page
    .getByRole('textbox', { name: /^Row 1, column 1/ })
    .first()
    .focus();
  await page
    .getByRole('group', { name: /^Row 1, column 1/ })
    .getByText(end)
    .waitFor();
  expect(await ran(page)).toBeUndefined();
  await page.getByRole('tab', { name: 'Preview' }).click();
  await page.frameLocator('iframe[title="Preview of the report"]').getByText(end).first().waitFor();
  expect(await ran(page)).toBeUndefined();

  // They do run where nobody looks after them.
  await page.evaluate((html) => document.body.insertAdjacentHTML('beforeend', html), tricks[2]);
  await expect.poll(() => ran(page)).toBe(3);
}, 300_000);

test('the page itself lets only its own scripts run', async () => {
  const page = await world.open();
  // The browser reports a refused handler on the console. Listening starts before the picture is
  // put in, and waiting for the report ensures that the handler's turn has come before `ran` is
  // read.
  const refused = page.waitForEvent('console', (message) => /Content Security Policy/.test(message.text()));
  await page.evaluate((html) => document.body.insertAdjacentHTML('beforeend', html), tricks[2]);
  await refused;
  expect(await ran(page)).toBeUndefined();
});
