// Takes pictures of paths of the program, from the demo data, in both themes and three sizes, and prints what it
// notices: errors of the page, sideways scrolling, cut-off text, and what axe-core finds.
//   node tools/pictures.mjs /home /protocol/runsheets /admin/tracks/:Track     ":Track" is the first track's id
//   --as tom              the person who looks; else it is the administrator, who may open everything
//   --click "Add Track"   a button, link, tab or list to open first; several are clicked in turn
//   --figures             only what cuts a figure in the usual windows; without a path, on all screens that need no id
// The pictures are in dist/pictures; DIST=dist/mine keeps yours apart from others'.
import { mkdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import util from 'node:util';
import { findBrowser } from '../shell/browser/findBrowser.js';
import { findCutFigures } from './cut-figures.mjs';
import { buildPage, dist, install, stop } from './run.mjs';

const { paths, as, clicks, onlyFigures } = readOptions();
const themes = onlyFigures ? ['light'] : ['light', 'dark'];
const sizes = onlyFigures
  ? [
      [1280, 800],
      [1366, 768],
      [1536, 864],
    ]
  : [
      [800, 600],
      [1280, 800],
      [1920, 1080],
    ];

install();
process.env.VELMORA_BROWSER ??= findBrowser();
buildPage();

const folder = join(dist, 'pictures');
mkdirSync(folder, { recursive: true });
const axe = readFileSync('node_modules/axe-core/axe.min.js', 'utf8');
const { runnerImport } = await import('vite');
const { module } = await runnerImport('./e2e/world.ts');
const world = await module.openWorld();
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'])
  process.on(signal, () => world.close().finally(() => process.exit(1)));

const windows = await Promise.all(sizes.map(openWindow));
if (!paths.length) paths.push(...(await allPaths()));
for (const path of paths) await show(path);
await world.close();
if (!onlyFigures) console.log(`\nThe pictures are in ${folder}`);
process.exit();

function readOptions() {
  try {
    const options = {
      as: { type: 'string', default: 'admin' },
      click: { type: 'string', multiple: true, default: [] },
      figures: { type: 'boolean', default: false },
    };
    const { values, positionals } = util.parseArgs({ options, allowPositionals: true });
    if (!positionals.length && !values.figures)
      throw new Error('Which paths? For example: node tools/pictures.mjs /home');
    return { paths: positionals, as: values.as, clicks: values.click, onlyFigures: values.figures };
  } catch (error) {
    return stop(error.message);
  }
}

async function allPaths() {
  const { module } = await runnerImport('./src/frame/base/route-patterns.ts');
  const screensOf = ({ screen, children = [] }) => [screen ?? [], ...children.map(screensOf)].flat();
  return module.routePatterns.flatMap(screensOf).filter((path) => !path.includes(':'));
}

async function show(path) {
  const name = [path, ...clicks].join('-').replace(/\W+/g, '-').replace(/^-|-$/g, '') || 'start';
  /** By what was noticed: the details of the first time, and where. */
  const noticed = new Map();
  for (const notices of await Promise.all(windows.map((window) => look(window, path, join(folder, name)))))
    for (const { what, details, view } of notices) {
      if (!noticed.has(what)) noticed.set(what, { details, views: new Set() });
      noticed.get(what).views.add(view);
    }
  if (!noticed.size && onlyFigures) return;
  console.log(onlyFigures ? path : `\n${path}: ${name}-*.png`);
  if (!noticed.size) console.log('  Nothing noticed.');
  for (const [what, { details, views }] of noticed) console.log(`  [${placesOf(views)}] ${what} ${details}`);
}

/** "800, 1280 dark": both themes at 800 pixels, one at 1280. */
function placesOf(views) {
  const places = sizes.map(([width]) => {
    const found = themes.map((theme) => `${width} ${theme}`).filter((view) => views.has(view));
    return found.length === themes.length ? [String(width)] : found;
  });
  return places.flat().join(', ');
}

async function openWindow([width, height]) {
  const page = await world.open({ viewport: { width, height }, colorScheme: 'light' });
  const notices = [];
  const loading = new Set();
  let view = '';
  const notice = (what, details = '') => notices.push({ what, details, view });
  page.on('pageerror', ({ message }) => page.url() !== 'about:blank' && notice('Error:', message));
  page.on('console', (message) => message.type() === 'error' && notice('Error:', message.text()));
  page.on('request', (request) => loading.add(request));
  page.on('requestfailed', (request) => {
    loading.delete(request);
    const reason = request.failure()?.errorText;
    // Leaving a page ends its requests.
    if (reason !== 'net::ERR_ABORTED') notice(`Failed: ${request.url()}`, reason);
  });
  page.on('requestfinished', async (request) => {
    const response = request.url().endsWith('/graphql') && (await request.response());
    const answer = response && (await response.json().catch(() => undefined));
    for (const { message } of answer?.errors ?? []) notice('Refused by the server:', message);
    loading.delete(request);
  });
  /** From then on, notices belong to that view. */
  const see = (next) => {
    view = next;
  };
  return { page, width, loading, notices, notice, see };
}

async function look({ page, width, loading, notices, notice, see }, path, file) {
  notices.length = 0;
  for (const theme of themes) {
    see(`${width} ${theme}`);
    try {
      await page.emulateMedia({ colorScheme: theme });
      const address = path.replace(/:(\w+)/g, (_, type) => firstId(type));
      await world.signIn(page, as, address);
      await settle(page, loading);
      for (const name of clicks) {
        const [first, ...others] = ['button', 'link', 'tab', 'combobox', 'menuitem', 'option', 'switch'].map((role) =>
          page.getByRole(role, { name, exact: true }),
        );
        const target = others.reduce((found, other) => found.or(other), first);
        await target.first().click({ timeout: 10_000 });
        await settle(page, loading);
      }
      if (onlyFigures) notices.length = 0;
      for (const [cause, texts] of await page.evaluate(findCutFigures)) notice(`Figures cut by ${cause}:`, some(texts));
      if (onlyFigures) continue;
      await page.screenshot({ path: `${file}-${width}-${theme}.png`, animations: 'disabled' });
      for (const [what, details] of await page.evaluate(readLayout)) notice(what, details);
      // It is slow, and hardly anything that it finds hangs on the size.
      if (width !== 1280) continue;
      await page.evaluate(axe);
      for (const [what, details] of await page.evaluate(findBarriers)) notice(what, details);
    } catch (error) {
      notice('Stopped:', error.message.split('\n')[0]);
    }
  }
  return notices;
}

function some(texts) {
  const first = texts.slice(0, 5).map((text) => `"${text.length > 40 ? `${text.slice(0, 40)}...` : text}"`);
  return first.join(', ') + (texts.length > 5 ? ` and ${texts.length - 5} more` : '');
}

function firstId(type) {
  const [record] = world.server.store.all(type);
  if (!record) throw new Error(`The demo data has no ${type}.`);
  return record._id;
}

/** Until nothing loads, and nothing has come for a while. What goes on for longer is shown as it is. */
async function settle(page, loading) {
  const end = performance.now() + 60_000;
  let [before, times] = [0, 0];
  while (times < 3 && performance.now() < end) {
    await page.waitForTimeout(150);
    const { count, isLoading } = await page.evaluate(async () => {
      await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 }));
      // biome-ignore lint/performance/useDomNodeTextContent: what is hidden may say so for ever
      const isLoading = /\b(Loading|Connecting)\b/.test(document.body.innerText);
      return { count: document.querySelectorAll('*').length, isLoading };
    });
    times = count === before && !isLoading && !loading.size ? times + 1 : 0;
    before = count;
  }
}

/** Runs in the page, as the next one does, so it can use nothing of this file. */
function readLayout() {
  const notices = [];
  const short = (text) => (text.length > 60 ? `${text.slice(0, 60)}...` : text);
  const nameOf = (element) => {
    // Rows are alike.
    const id = (element.dataset.testid ?? element.id).replace(/-?\d+/g, '');
    return `<${element.localName}${id && ` ${id}`} class="${short(String(element.className))}">`;
  };
  const scrolls = (overflow) => overflow === 'auto' || overflow === 'scroll';
  const clips = (overflow) => overflow === 'hidden' || overflow === 'clip';

  /** Whether a part of a line of text can't be brought into sight. */
  function isCut(element, line) {
    let { left, right, top, bottom } = line;
    // What waits above the page or beside it comes when it is needed.
    if (bottom <= 0 || right <= 0) return false;
    // The letters need less than their line.
    const slack = (bottom - top) / 3;
    for (let box = element; box && box !== document.body; box = box.parentElement) {
      const { overflowX, overflowY } = getComputedStyle(box);
      const edge = box.getBoundingClientRect();
      // Only for screen readers, or folded up.
      if (edge.width < 2 || edge.height < 2) return false;
      if (clips(overflowX) && (left < edge.left - 1 || right > edge.right + 1)) return true;
      if (clips(overflowY) && (top < edge.top - slack || bottom > edge.bottom + slack)) return true;
      if (scrolls(overflowX)) [left, right] = [Math.max(left, edge.left), Math.min(right, edge.right)];
      if (scrolls(overflowY)) [top, bottom] = [Math.max(top, edge.top), Math.min(bottom, edge.bottom)];
      if (left >= right || top >= bottom) return false;
    }
    return false;
  }

  const { scrollWidth, clientWidth } = document.documentElement;
  if (scrollWidth > clientWidth) notices.push(['The page scrolls sideways:', `${clientWidth} of ${scrollWidth} px`]);
  for (const element of document.body.querySelectorAll('*')) {
    const { scrollWidth, clientWidth } = element;
    if (scrollWidth <= clientWidth + 1 || clientWidth < 2 || !element.checkVisibility()) continue;
    // A grid's scroll bar is an element beside what it scrolls.
    if (element.matches('.ag-body-horizontal-scroll-viewport')) continue;
    // Figures are looked for by themselves.
    if (element.localName === 'input') {
      if (!/\d/.test(element.value)) notices.push([`Cut off in its field: "${short(element.value)}"`]);
    } else if (scrolls(getComputedStyle(element).overflowX))
      notices.push([`Scrolls sideways: ${nameOf(element)}`, `${clientWidth} of ${scrollWidth} px`]);
  }

  /** By their elements, since a narrow column cuts every row. */
  const cut = new Map();
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { data, parentElement: element } = texts.currentNode;
    if (!data.trim() || !element.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
    if (element.closest('[title], [data-tooltip-content], [data-tooltip-id]')) continue;
    const range = document.createRange();
    range.selectNodeContents(texts.currentNode);
    if (![...range.getClientRects()].some((line) => isCut(element, line))) continue;
    const name = nameOf(element);
    cut.set(name, [...(cut.get(name) ?? []), `"${short(data.trim())}"`]);
  }
  for (const [name, all] of cut)
    notices.push([
      `Cut off in ${name}:`,
      all.slice(0, 5).join(', ') + (all.length > 5 ? ` and ${all.length - 5} more` : ''),
    ]);
  return notices;
}

async function findBarriers() {
  // The widget library's focus guards are meant to be focused and hidden at once. And the link that skips to the content
  // stands before it on purpose: axe knows such links only by an address that begins with "#".
  const exclude = [['[data-base-ui-focus-guard]'], ['[data-testid=skip-link]']];
  const { violations } = await window.axe.run({ exclude });
  return violations.map(({ id, impact, help, nodes }) => [
    `axe ${id} (${impact}): ${help},`,
    `${nodes.length} times, first ${nodes[0].target} ${nodes[0].html.slice(0, 150)}`,
  ]);
}
