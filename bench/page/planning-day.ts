import type { Page } from 'playwright-core';
import type { World } from '../../e2e/world.ts';
import { create } from '../../server/write.ts';
import { addLongDay, type Day } from './long-day.ts';

const tab = (name: string, component: string, config?: object) => ({ type: 'tab', name, component, config });

/** A run sheet, and beside it the planner behind another tab. */
function layoutOf({ server }: World) {
  const [style] = server.store.where('RunSheetStyle', 'name', 'Dashboard');
  const runSheet = tab('Run Sheet', 'runSheetWrapper', { scope: 'primary', runSheetLayoutID: style._id });
  const children = [
    { type: 'tabset', selected: 0, children: [tab('Timeline', 'sessionTimeline'), tab('Run Planner', 'runPlanner')] },
    { type: 'tabset', children: [runSheet] },
  ];
  const model = { global: {}, borders: [], layout: { type: 'row', children } };
  return { _id: '', name: 'Measured', intendedFor: 'RUNSHEET', model };
}

/** A day that was driven as it was planned, and one run more that is still to come. */
export function addPlannedDay(world: World, runs: number, laps: number) {
  const day = addLongDay(world, runs, laps);
  const { store } = world.server;
  const context = { ...world.server, claims: null, address: '' };
  const [{ runs: known }] = store.where('RunPlan', 'contestantID', day.contestantID);
  const lapSequence = Array.from({ length: laps }, (_, lap) => ({
    NLap: lap + 1,
    lapType: lap === 0 ? 'OUT' : lap === laps - 1 ? 'IN' : 'PUSH',
  }));
  const planned = Array.from({ length: runs + 1 }, (_, run) => {
    const { _id, ...record } = known[run % known.length];
    return { ...record, NRun: run + 1, lapSequence, fuelDrainedBeforeRun: false };
  });
  const { sessionID, contestantID } = day;
  const plan = store.transaction(() =>
    create(context, 'RunPlan', { title: 'Long plan', sessionID, contestantID, runs: planned }),
  );
  return { day, plan };
}

/** A window with the dashboard, in which all runs of the plan will be open. */
export async function openBesidePlan(world: World, day: Day, plan: { _id: string; runs?: { _id: string }[] }) {
  const page = await world.open({ viewport: { width: 1920, height: 1080 } });
  const open = Object.fromEntries((plan.runs ?? []).map(({ _id }) => [_id, true]));
  const stored = {
    'RUNSHEET-layoutConfig': layoutOf(world),
    [`run-plan-runs-is-open-${plan._id}`]: open,
    'runPlan.showHeader': false,
  };
  await page.evaluate((entries) => {
    for (const [key, value] of entries) localStorage.setItem(key, JSON.stringify(value));
  }, Object.entries(stored));
  const [run] = world.server.store.where('RunSheet', 'sessionID', day.sessionID);
  await world.signIn(page, 'tom', `/protocol/dashboard?run=${run._id}`);
  await page.locator(`[data-run="${run._id}"] [data-testid="runsheetfield-info"]`).waitFor();
  await page.waitForFunction(() => !document.querySelector('[data-run-tab] .opacity-60'));
  return page;
}

/** Milliseconds from the click on its tab until the first run of the plan can be read and filled in. */
export const showPlan = (page: Page) =>
  page.evaluate(async () => {
    const title = [...document.querySelectorAll('[role=tab], .flexlayout__tab_button')].find((one) =>
      one.textContent?.includes('Run Planner'),
    );
    const start = performance.now();
    for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click'])
      title?.dispatchEvent(new MouseEvent(type, { bubbles: true }));
    const isThere = () =>
      document.querySelector('tbody [data-testid="runplanfield-description"]') &&
      document.querySelectorAll('tbody [aria-label^="Lap 30,"]').length > 0;
    while (!isThere()) await new Promise(requestAnimationFrame);
    // The next frame comes when this one is painted.
    await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
