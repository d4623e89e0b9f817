import { driverName } from '../../../src/domain/names.ts';
import type { Fields, Stored } from '../../store.ts';
import { pageNotes } from '../notes.ts';
import { kilograms, type Report } from '../report.ts';
import { block, type Column, table } from '../table.ts';

/** "OUT, PREP, 16 × PUSH, IN" */
function sequenceText(laps: readonly Fields[] | undefined): string {
  const parts: { lapType: string; count: number }[] = [];
  for (const { lapType } of laps ?? []) {
    const last = parts[parts.length - 1];
    if (last && last.lapType === lapType) last.count++;
    else parts.push({ lapType, count: 1 });
  }
  return parts.map(({ lapType, count }) => (count > 1 ? `${count} × ${lapType}` : lapType)).join(', ');
}

export function runPlanPage(report: Report) {
  const { store, sessions, covers, name, config } = report;
  const { excludedNoteIDs, selectedRunPlanIDs } = config.pageConfigs.runPlan;
  const columns: Column<Stored>[] = [
    { head: 'Run', kind: 'figure', show: ({ NRun }) => NRun },
    { head: 'Driver', show: ({ selectedDriverID }) => driverName(store.get('Person', selectedDriverID)) },
    { head: 'Description', kind: 'sentence', show: ({ description }) => description },
    { head: 'Laps', show: ({ lapSequence }) => sequenceText(lapSequence) },
    { head: 'Refuel', unit: 'kg', kind: 'figure', show: ({ mFuelRefuel }) => kilograms(mFuelRefuel) },
    { head: 'Tyre set', show: ({ tyreSetID }) => name('TyreSet', tyreSetID) },
    { head: 'Setup changes', kind: 'sentence', show: ({ setupChanges }) => setupChanges },
  ];
  const plans = sessions
    .flatMap(({ _id }) => store.where('RunPlan', 'sessionID', _id))
    .filter(({ _id, contestantID }) => selectedRunPlanIDs?.includes(_id) && (!contestantID || covers(contestantID)));
  return [
    ...plans.map(({ title, runs, sessionID, contestantID }) => {
      const of = [`Car ${name('Contestant', contestantID, 'startNumber')}`, name('Session', sessionID), title];
      return block(of.filter(Boolean).join(' · '), table(columns, [{ rows: (runs ?? []).filter(Boolean) }]));
    }),
    pageNotes(report, 'pageRunPlan', excludedNoteIDs, 'Notes'),
  ];
}
