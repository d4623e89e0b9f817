/*
 * Shows the selected run plans, each as a titled table of its runs, with the page's notes after
 * them. runPlanPage goes through the sessions in the report's order and sorts the plans of each by
 * car number before it filters them. The columns are the same for all plans; sequenceText and
 * refuelText turn the laps and the fuel of a run into text.
 */
import { driverName } from '../../../src/domain/names.ts';
import { compareNaturally } from '../../../src/domain/sorting.ts';
import type { Fields, Stored } from '../../store.ts';
import { pageNotes } from '../notes.ts';
import { kilograms, type Report } from '../report.ts';
import { block, type Column, table } from '../table.ts';

/** "OUT, PREP, 16 × PUSH, IN" */
function sequenceText(laps: readonly Fields[] | undefined): string {
  // Only neighbours are merged, which keeps the order of driving: PUSH, PUSH, IN, PUSH becomes "2
  // × PUSH, IN, PUSH".
  const parts: { lapType: string; count: number }[] = [];
  for (const { lapType } of laps ?? []) {
    const last = parts[parts.length - 1];
    if (last && last.lapType === lapType) last.count++;
    else parts.push({ lapType, count: 1 });
  }
  return parts.map(({ lapType, count }) => (count > 1 ? `${count} × ${lapType}` : lapType)).join(', ');
}

/** "Add 60.0" to what is in the tank, or "Start 60.0" after it was drained. */
function refuelText({ fuelDrainedBeforeRun, mFuelRefuel }: Stored): string {
  // After draining, a missing amount counts as 0, since the tank is then known to be empty.
  // Otherwise a missing amount leaves the cell blank, while an explicit 0 is still shown as added.
  if (fuelDrainedBeforeRun) return `Start ${kilograms(mFuelRefuel ?? 0)}`;
  return mFuelRefuel == null ? '' : `Add ${kilograms(mFuelRefuel)}`;
}

export function runPlanPage(report: Report) {
  const { store, sessions, covers, name, config } = report;
  const { excludedNoteIDs, selectedRunPlanIDs } = config.pageConfigs.runPlan;
  const columns: Column<Stored>[] = [
    { head: 'Run', kind: 'figure', show: ({ NRun }) => NRun },
    { head: 'Driver', show: ({ selectedDriverID }) => driverName(store.get('Person', selectedDriverID)) },
    { head: 'Description', kind: 'sentence', show: ({ description }) => description },
    { head: 'Laps', show: ({ lapSequence }) => sequenceText(lapSequence) },
    { head: 'Refuel', unit: 'kg', kind: 'figure', show: refuelText },
    { head: 'Tyre set', show: ({ tyreSetID }) => name('TyreSet', tyreSetID) },
    { head: 'Setup changes', kind: 'sentence', show: ({ setupChanges }) => setupChanges },
  ];
  const numberOf = ({ contestantID }: Stored) => name('Contestant', contestantID, 'startNumber');
  // Without a list of selected plans none is shown. A selected plan that has no car yet is kept,
  // as there is nothing to check against the report's cars.
  const plans = sessions
    .flatMap(({ _id }) =>
      store.where('RunPlan', 'sessionID', _id).toSorted((a, b) => compareNaturally(numberOf(a), numberOf(b))),
    )
    .filter(({ _id, contestantID }) => selectedRunPlanIDs?.includes(_id) && (!contestantID || covers(contestantID)));
  return [
    ...plans.map((plan) => {
      const { title, runs, sessionID } = plan;
      const of = [`Car ${numberOf(plan)}`, name('Session', sessionID), title];
      return block(of.filter(Boolean).join(' · '), table(columns, [{ rows: (runs ?? []).filter(Boolean) }]));
    }),
    pageNotes(report, 'pageRunPlan', excludedNoteIDs, 'Notes'),
  ];
}
