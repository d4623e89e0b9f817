/*
 * Builds the input for a run that is added to a plan, either blank or taken from a run already
 * planned. The copy names its fields one by one, so whatever isn't listed, such as the run's own
 * `_id`, stays behind, and a new field is copied only once it is listed, too.
 */
import type { RunPlanRunInput } from '../../../api/generated/types.ts';
import { notNullish } from '../../../domain/guards.ts';
import { toLapSequenceInput } from '../../lap-sequence/lap-sequence.ts';
import type { PlannedRun } from './run-plan.ts';

/** A run that is still to be filled in. */
export const newRun = (number: number): RunPlanRunInput => ({
  description: `New Run ${number}`,
  lapSequence: [],
  actionItemsPreRun: [],
  actionItemsPostRun: [],
  tyreFLID: null,
  tyreFRID: null,
  tyreRLID: null,
  tyreRRID: null,
});

/** The same run again, without what is changed for it alone. */
export const copyOfRun = (run: PlannedRun): RunPlanRunInput => ({
  description: `***Copy of run ${run.NRun}*** - ${run.description ?? ''}`,
  selectedDriverID: run.selectedDriverID,
  runSheetID: run.runSheetID,
  actionItemsPreRun: itemsOf(run.actionItemsPreRun),
  actionItemsPostRun: itemsOf(run.actionItemsPostRun),
  priority: run.priority,
  // Its laps are laps of their own.
  lapSequence: toLapSequenceInput((run.lapSequence ?? []).filter(notNullish).map(({ lapType }) => ({ lapType }))),
  tWaitBeforeRun: run.tWaitBeforeRun,
  mFuelRefuel: run.mFuelRefuel,
  tFuelRefuel: run.tFuelRefuel,
  tyreFLID: run.tyreFLID,
  tyreFRID: run.tyreFRID,
  tyreRLID: run.tyreRLID,
  tyreRRID: run.tyreRRID,
  tyreSetID: run.tyreSetID,
  backgroundColor: run.backgroundColor,
  fuelDrainedBeforeRun: run.fuelDrainedBeforeRun,
  reminder: run.reminder,
});

/**
 * Keeps just `_id` and `name` of each item, so nothing else from the query gets into the input. No
 * list becomes an empty one, and empty entries are dropped.
 */
const itemsOf = (items: PlannedRun['actionItemsPreRun']) =>
  (items ?? []).filter(notNullish).map(({ _id, name }) => ({ _id, name }));
