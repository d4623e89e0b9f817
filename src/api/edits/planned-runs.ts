import { isEqual, mapValues, omit, pick } from 'es-toolkit';
import { AddRunToRunPlanDocument } from '../generated/operations/AddRunToRunPlan.ts';
import { InsertRunInRunPlanDocument } from '../generated/operations/InsertRunInRunPlan.ts';
import { RemoveRunFromRunPlanDocument } from '../generated/operations/RemoveRunFromRunPlan.ts';
import { ReorderRunPlanRunsDocument } from '../generated/operations/ReorderRunPlanRuns.ts';
import { UpdateRunInRunPlanDocument } from '../generated/operations/UpdateRunInRunPlan.ts';
import type { Edit } from './edit.ts';
import type { Amend, Way } from './kinds.ts';
import { type Fields, isSame, isSameAt, NEW, namedBy, ORDER, type Path, toInput, type Value } from './record-path.ts';

// The server knows planned runs by their numbers alone, which change whenever somebody adds, moves or deletes one. So
// each change names its run by `_id`, and takes the number from the plan as it is right before it is sent. The answer lists
// the runs as they are then: it tells whether somebody has moved them on the way, and what that has hit.

/** runs, $items, _id=5f, description */
const runID = ({ path }: Edit) => namedBy(path[2])?._id ?? '';
const runsOf = ({ runs }: Fields): readonly Fields[] => (runs ?? []).filter(Boolean);
const numberOf = (plan: Fields, id: string) => runsOf(plan).findIndex(({ _id }) => _id === id) + 1;

const GONE = 'This run does not exist any more.';

/** As the server takes the laps: a new one has no `_id` yet. */
const valueInput = (name: string, value: Value) =>
  name === 'lapSequence' && value ? value.map((lap: Fields) => pick(lap, ['_id', 'NLap', 'lapType'])) : value;

const runValues: Way = {
  document: UpdateRunInRunPlanDocument,
  readsFirst: true,
  target: runID,
  misses: (edit, plan) => (numberOf(plan, runID(edit)) ? undefined : GONE),
  variables: (edits, _, before) => ({
    runPlanID: edits[0].id,
    NRun: numberOf(before, runID(edits[0])),
    updatedFields: Object.fromEntries(edits.map(({ path: [, , , name], value }) => [name, valueInput(name, value)])),
  }),
  isSaved: (answer) => !!answer?.updateRunInRunPlan,
  amends(edits, before, { updateRunInRunPlan: after }) {
    const hitID = runsOf(after)[numberOf(before, runID(edits[0])) - 1]?._id;
    if (!hitID || hitID === runID(edits[0])) return undefined;
    // One that isn't known yet was added at this moment, and is still empty.
    const hit = runsOf(before).find(({ _id }) => _id === hitID);
    return edits.map(({ path: [, , , name], value }) => ({
      path: [...plannedRunAt(hitID), name],
      value: hit?.[name] ?? (Array.isArray(value) ? [] : null),
      wrong: value,
    }));
  },
};

/**
 * The runs that a deletion may have hit in place of the one that was meant: those that have gone since and could have had
 * its number. What is left before them stood there then, too. What has gone from there, or is new, may have.
 */
function backAfterRemoval([edit]: readonly Edit[], before: Fields, after: Fields): readonly Amend[] | undefined {
  const number = numberOf(before, runID(edit));
  const isLeft = ({ _id }: Fields) => !!numberOf(after, _id);
  const isMeant = ({ _id }: Fields) => _id === runID(edit);
  const left = runsOf(after).flatMap(({ _id }) => numberOf(before, _id) || []);
  const added = runsOf(after).length - left.length;
  const isMoved = !isEqual(
    left,
    left.toSorted((a, b) => a - b),
  );
  const hit = runsOf(before).filter((run, i) => {
    if (isLeft(run) || isMeant(run)) return false;
    return isMoved || (left.filter((one) => one <= i).length < number && number <= i + 1 + added);
  });
  if (!hit.length && !runsOf(after).some(isMeant)) return undefined;
  // A run too many can be seen and deleted, a lost one can't. So all of them come back.
  return hit.map((run) => {
    const behind = runsOf(before).slice(numberOf(before, run._id));
    const neighbour = behind.find((one) => isLeft(one) && !isMeant(one));
    return {
      path: ['runs', NEW, `${run._id} back`],
      value: [omit(toInput(run), ['NRun']), neighbour?._id ?? null],
    };
  });
}

const removal: Way = {
  document: RemoveRunFromRunPlanDocument,
  readsFirst: true,
  target: runID,
  variables: ([edit], _, before) => ({ runPlanID: edit.id, NRun: numberOf(before, runID(edit)) }),
  isSaved: (answer) => !!answer?.removeRunFromRunPlan,
  amends: (edits, before, { removeRunFromRunPlan: after }) => backAfterRemoval(edits, before, after),
  unheard: { keeps: (plan) => ({ runs: runsOf(plan).map(toInput) }), amends: backAfterRemoval },
};

const order: Way = {
  document: ReorderRunPlanRunsDocument,
  readsFirst: true,
  variables: ([{ id }], after, before) => ({
    runPlanID: id,
    newNRunOrder: runsOf(after).map(({ _id }) => numberOf(before, _id)),
  }),
  isSaved: (answer) => !!answer?.reorderRunPlanRuns,
  amends([{ path, value }], _, { reorderRunPlanRuns: after }) {
    const ids = runsOf(after).map(({ _id }) => _id);
    return isSameAt(path, ids, value) ? undefined : [{ path, value, wrong: ids }];
  },
};

/** Of the run before which the new one shall stand, if that is still there. */
const placeOf = ({ value: [, beforeID] }: Edit, plan: Fields) => (beforeID ? numberOf(plan, beforeID) : 0);

const addition: Way = {
  document: (before, [edit]) => (placeOf(edit, before) ? InsertRunInRunPlanDocument : AddRunToRunPlanDocument),
  readsFirst: true,
  target: ({ path }) => path.join(),
  variables([edit], _, before) {
    const run = mapValues(edit.value[0] as Fields, (value, name) => valueInput(name, value));
    const NRun = placeOf(edit, before);
    return { runPlanID: edit.id, ...(NRun ? { run, NRun } : { runs: [run] }) };
  },
  isSaved: (answer) => !!(answer?.addRunToRunPlan ?? answer?.insertRunInRunPlan),
  pathMade: (id) => plannedRunAt(id),
  idsIn: (plan) => runsOf(plan).map(({ _id }) => _id),
  idMade(edit, before, answer) {
    const runs = runsOf(answer.addRunToRunPlan ?? answer.insertRunInRunPlan);
    return runs.at(placeOf(edit, before) - 1)?._id;
  },
  isMade({ value: [run] }, plan, id) {
    const made = runsOf(plan).find(({ _id }) => _id === id) ?? {};
    const filled = Object.entries(run as Fields).filter(([, value]) => value != null && value.length !== 0);
    // Somebody may have written into it already.
    return filled.filter(([name, value]) => isSame(value, made[name])).length >= filled.length / 2;
  },
};

/** How a value of a plan's runs goes to the server; nothing for one of the plan itself. */
export function wayOfRun({ path, value }: Edit): Way | undefined {
  if (path[0] !== 'runs') return undefined;
  if (path[1] === ORDER) return order;
  if (path[1] === NEW) return addition;
  return path.length === 3 && value === null ? removal : runValues;
}

/** The runs of a plan are always numbered from 1 in their order. */
export function withRunNumbers(plan: Fields): Fields {
  const runs = runsOf(plan);
  if (runs.every(({ NRun }, i) => NRun === i + 1)) return plan;
  return { ...plan, runs: runs.map((run, i) => (run.NRun === i + 1 ? run : { ...run, NRun: i + 1 })) };
}

export const plannedRunAt = (id: string): Path => ['runs', '$items', `_id=${id}`];
