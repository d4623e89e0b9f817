import { groupBy, isEqual } from 'es-toolkit';
import type { AllKPIRunSheetData } from '../../api/generated/types.ts';
import type { AvailableRun } from './overview-data.ts';
import type { OverviewPage, PageState } from './page.ts';
import { renamed } from './renamed.ts';
import { renewed } from './renewed.ts';

type Asked = {
  /** The events whose runs the answer holds, as far as it holds all of them */
  eventIDs: readonly string[];
  /** The runs that were known when it was asked for */
  before: readonly AvailableRun[];
};

export const eventOf = (run: AvailableRun) => run.session?.event?._id ?? '';

const isOfSameCar = (a: AvailableRun) => (b: AvailableRun) =>
  a.session?._id === b.session?._id && a.contestant?._id === b.contestant?._id;

/**
 * What the tree shows of a whole run, given the same run as it was there, or another one of its car: a whole run doesn't
 * tell whether its car is hidden there.
 */
export function treeRun(run: AllKPIRunSheetData, known: AvailableRun): AvailableRun {
  const { _id, contestant, driver, info, NRun, NRunTiming, session, setupID } = run;
  const isSameSetup = known.setup?._id === run.setup?._id;
  const setup = run.setup && {
    _id: run.setup._id,
    setupInfo: run.setup.setupInfo,
    ...(!isSameSetup && { title: '', chassisSpec: null }),
  };
  return renewed(known, { _id, contestant, driver, info, NRun, NRunTiming, session, setup, setupID });
}

/** Whoever looks at all runs of a car wants to see its next one, too, also if it began while the page was closed. */
function nextRuns({ listedRuns, selectedRuns }: PageState, list: readonly AvailableRun[], isPushed: boolean) {
  const listed = new Map(Object.entries(listedRuns).map(([eventID, ids]) => [eventID, new Set(ids)]));
  const chosen = new Set(selectedRuns.map(({ value }) => value));
  const isListed = (run: AvailableRun) => !!listed.get(eventOf(run))?.has(run._id);
  const isChosen = (run: AvailableRun) => chosen.has(run._id);
  return list.filter((run) => {
    if (!listed.has(eventOf(run)) || isListed(run) || isChosen(run)) return false;
    const before = list.filter(isOfSameCar(run)).filter(isListed);
    // The first of a car in its session is wanted where its event is looked at.
    const isWanted =
      before.length > 0 || isPushed || list.some((one) => eventOf(one) === eventOf(run) && isChosen(one));
    return isWanted && before.every(isChosen);
  });
}

/** Takes runs into the tree, whether they were read or pushed. Those that have changed since they were asked for are newer. */
export function putAvailableRuns({ gone, update }: OverviewPage, runs: readonly AvailableRun[], asked: Asked) {
  const old = new Set(asked.before);
  const answered = new Set(asked.eventIDs);
  update((state) => {
    const selected = new Set(state.selectedEvents.map(({ value }) => value));
    const pushed = state.availableRunsForTree.filter((run) => !old.has(run));
    const others = state.availableRunsForTree.filter((run) => !answered.has(eventOf(run)));
    const all = new Map([...others, ...runs, ...pushed].map((run) => [run._id, run]));
    const list = [...all.values()].filter((run) => selected.has(eventOf(run)) && !gone.has(run._id));
    const byEvent = groupBy(list, eventOf);
    const events = [...Object.keys(state.listedRuns), ...asked.eventIDs].filter((id) => selected.has(id));
    const listedRuns = Object.fromEntries(events.map((id) => [id, (byEvent[id] ?? []).map(({ _id }) => _id)]));
    const next = nextRuns(state, list, answered.size === 0).map(({ _id }) => ({ label: _id, value: _id }));
    return {
      ...renamed({ ...state, availableRunsForTree: list }, runs),
      listedRuns: isEqual(listedRuns, state.listedRuns) ? state.listedRuns : listedRuns,
      selectedRuns: next.length > 0 ? [...state.selectedRuns, ...next] : state.selectedRuns,
    };
  });
}
