import type { Context } from '../context.ts';
import { inOrder } from '../list.ts';
import type { Stored } from '../store.ts';
import { update } from '../write.ts';
import { link, runBeforeSession } from './run-sheets.ts';
import { runsBeside } from './runs-of-car.ts';

/**
 * Gives the run sheets of a car in a session the free numbers in the order of `ids`, and links all of them by their
 * numbers. Those that have begun keep theirs.
 */
export function orderRuns(context: Context, car: Stored, ids: readonly string[], begun: ReadonlySet<string>) {
  const runs = runsBeside(context.store, car);
  const numbersOf = (name: string) =>
    numbersFor(ids, new Map(runs.flatMap((run) => (begun.has(run._id) ? [[run._id, run[name] ?? 0]] : []))));
  const [data, timing] = [numbersOf('NRun'), numbersOf('NRunTiming')];
  for (const { _id, NRun, NRunTiming } of runs) {
    const own = { NRun: data.get(_id), NRunTiming: timing.get(_id) };
    const isOther = own.NRun !== NRun || own.NRunTiming !== NRunTiming;
    if (!begun.has(_id) && isOther) update(context, 'RunSheet', _id, own);
  }
  linkByNumber(context, car, begun);
}

/** What was planned before a run that has begun stays before it, if a number is free there. All others come after these. */
function numbersFor(ids: readonly string[], given: ReadonlyMap<string, number>): Map<string, number> {
  const numbers = new Map(given);
  const toCome: string[] = [];
  let last = 0;
  for (const [place, id] of ids.entries()) {
    const next = ids.slice(place).flatMap((one) => given.get(one) ?? [])[0] ?? 0;
    let number = last + 1;
    while ([...numbers.values()].includes(number)) number++;
    if (!given.has(id)) {
      if (number < next) numbers.set(id, number);
      else toCome.push(id);
    }
    last = numbers.get(id) ?? last;
  }
  const latest = Math.max(0, ...numbers.values());
  for (const [place, id] of toCome.entries()) numbers.set(id, latest + 1 + place);
  return numbers;
}

/**
 * The first and the last stay neighbours of the sessions around. A first one that was drafted before the car had any run
 * gets the one before it now, unless it has begun.
 */
function linkByNumber(context: Context, car: Stored, begun: ReadonlySet<string>) {
  const runs = inOrder(runsBeside(context.store, car), 'NRunTiming');
  const ids = runs.map(({ _id }) => _id);
  const outside = (...linked: (string | undefined)[]) => linked.find((id) => id && !ids.includes(id));
  const known = outside(...runs.map((run) => run.prevRunSheetID));
  const last = known || begun.has(ids[0]) ? undefined : runBeforeSession(context, car);
  const next = outside(...runs.map((run) => run.nextRunSheetID), last?.nextRunSheetID);
  const chain = [known ?? last?._id, ...ids, next];
  for (const [place, id] of chain.slice(1).entries()) link(context, chain[place], id);
}
