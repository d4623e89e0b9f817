/*
 * Measures the pages for working hours and the chat with large amounts of data: how soon a click
 * shows the hours, and how slow the slower frames are while scrolling. The store is filled before
 * any page opens. `show` takes a new window each time, whereas `scroll` goes through two pages
 * that are opened once, as the module loads, and kept.
 */
import type { Page } from 'playwright-core';
import { openWorld } from '../e2e/world.ts';
import { create } from '../server/write.ts';
import { addDays, dayKeysOf, presentMonday } from '../src/teamwork/hours/days.ts';
import { endOf } from '../src/teamwork/hours/hours.ts';
import type { Figure } from './figure.ts';

const PROJECTS = 40;
const PERSONS = 30;
const MESSAGES = 500;

const world = await openWorld();
const { store } = world.server;
const context = { ...world.server, claims: null, address: '' };
const idOf = (username: string) => store.where('Person', 'username', username)[0]._id;
const days = dayKeysOf(presentMonday(), addDays(presentMonday(), 6));

store.transaction(() => {
  // Projects and hours from before would raise the amounts above those in the names of the
  // figures.
  for (const type of ['Project', 'TimeSheetEntry']) for (const { _id } of store.all(type)) store.remove(type, _id);
  const names = Array.from({ length: PROJECTS }, (_, index) => `Project ${index + 1}`);
  const projects = names.map((name) => create(context, 'Project', { name })._id);
  const known = store.where('Person', 'timeTrackerApprovalByPersonID', idOf('marta')).map(({ _id }) => _id);
  // Fills up to 30: with 4 persons known, 26 are added. If there are more than 30 already, the
  // negative length gives an empty list.
  const others = Array.from({ length: PERSONS - known.length }, (_, index) => {
    const person = { name: `Mechanic ${index + 1}`, role: 'MECHANIC', timeTrackerApprovalByPersonID: idOf('marta') };
    return create(context, 'Person', person)._id;
  });
  for (const personID of [...known, ...others])
    for (const projectID of projects)
      for (const tStart of days)
        create(context, 'TimeSheetEntry', { personID, projectID, tStart, tEnd: endOf(tStart, 0.5) });
});
/**
 * Even numbers come from the user, odd ones from the assistant. Each text has bold type, a table
 * and a list, so that there is Markdown to draw.
 */
const messages = Array.from({ length: MESSAGES }, (_, index) => ({
  id: `${index}`,
  role: index % 2 ? 'assistant' : 'user',
  parts: [{ type: 'text', text: `Lap **${index}**\n\n| Run | Lap |\n| --- | --- |\n| 3 | 12 |\n\n- wet\n- dry` }],
}));
/**
 * A fixed ID, because the address of the chat below needs it.
 */
const thread = 'c'.repeat(24);
store.transaction(() => store.put('ChatThread', { _id: thread, personID: idOf('marta'), title: 'Long', messages }));

/** Milliseconds from the click in the menu until the hours can be read. */
async function show(from: string, path: string, first: string) {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  await world.signIn(page, 'marta', from);
  // The page before has to show its projects first, so that its own loading doesn't fall into the
  // measured time.
  await page.getByText('Project 7', { exact: true }).first().waitFor();
  await page.locator(`a[href="#${path}"]`).first().waitFor();
  const taken = await page.evaluate(
    async ([path, first]) => {
      const start = performance.now();
      document.querySelector<HTMLElement>(`a[href="#${path}"]`)?.click();
      // Compares the start of the label. The comma after "Project 1" in what is passed keeps
      // "Project 10" from matching.
      while (!document.querySelector(`[aria-label^="${first}"]`)) await new Promise(requestAnimationFrame);
      await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    [path, first],
  );
  await page.context().close();
  return taken;
}

/** Milliseconds of the slower frames, of which one in twenty takes longer, while the wheel goes through what scrolls. */
const scroll = (page: Page, selector: string) =>
  page.evaluate(async (selector) => {
    // Several elements can match the selector: the first with more than 1000 pixels out of sight
    // is the one that scrolls.
    const list = [...document.querySelectorAll(selector)].find(
      (element) => element.scrollHeight > element.clientHeight + 1000,
    ) as HTMLElement;
    list.scrollTop = 0;
    const frames = [];
    let last = performance.now();
    // Ends after 150 steps of 100 pixels, or earlier at the end of the list.
    while (frames.length < 150 && list.scrollTop + list.clientHeight < list.scrollHeight - 1) {
      list.scrollTop += 100;
      await new Promise(requestAnimationFrame);
      const now = performance.now();
      frames.push(now - last);
      last = now;
    }
    // Of 150 sorted frames this is the one at index 142, with seven after it. A single hitch
    // therefore doesn't decide the figure.
    return frames.sort((a, b) => a - b)[Math.floor(frames.length * 0.95)];
  }, selector);

const approvals = await world.open({ viewport: { width: 1920, height: 1080 } });
await world.signIn(approvals, 'marta', '/timetracker/time-tracker-admin');
await approvals.getByText('Approve All').first().waitFor();
const chat = await world.open({ viewport: { width: 1920, height: 1080 } });
await world.signIn(chat, 'marta', `/chat/${thread}`);
// The last of the 500 messages: once it is there, the thread is loaded.
await chat.getByText('Lap 499').waitFor();

export const figures: Figure[] = [
  {
    name: `A week of ${PROJECTS} projects shown`,
    unit: 'ms',
    limit: 500,
    measure: () => show('/timetracker/projects', '/timetracker', 'Project 1, '),
    times: 5,
  },
  {
    name: `The hours of ${PERSONS} persons and ${PROJECTS} projects shown to their approver`,
    unit: 'ms',
    limit: 1500,
    measure: () => show('/timetracker', '/timetracker/time-tracker-admin', 'Approve Tom Ashdown, Project 1, '),
    times: 5,
  },
  {
    name: 'A slow frame of scrolling through them',
    unit: 'ms',
    limit: 50,
    measure: () => scroll(approvals, 'main, main *'),
    times: 3,
  },
  {
    name: `… through ${MESSAGES} messages with the assistant`,
    unit: 'ms',
    limit: 50,
    measure: () => scroll(chat, '[data-virtuoso-scroller]'),
    times: 3,
  },
];
export const end = () => world.close();
