import { groupBy } from 'es-toolkit';
import type { RunSheetForEventSelectionVars as Run } from '../../api/generated/types.ts';
import { getSubLabel } from '../../runs/run-tree.ts';
import type { TreeViewItemData } from '../../ui/form/treeViewSelection.ts';

const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0);

const inOrder = (a: Run, b: Run) =>
  compare(a.session?.tSessionStart ?? '', b.session?.tSessionStart ?? '') ||
  compare(a.contestant?.startNumber ?? '', b.contestant?.startNumber ?? '') ||
  (a.NRunTiming ?? 0) - (b.NRunTiming ?? 0);

/** The runs of an event by session and car. Each stands for its setup; one without a setup can't be chosen. */
export function groupRunSheetsForPackageTree(runs: readonly Run[]): TreeViewItemData[] {
  const sorted = runs.filter(({ setupID }) => setupID).toSorted(inOrder);
  const sessions = Object.entries(groupBy(sorted, ({ session }) => session?._id ?? ''));
  return sessions.map(([sessionID, ofSession]) => ({
    value: sessionID,
    label: getSubLabel(ofSession[0], 'session'),
    children: Object.entries(groupBy(ofSession, ({ contestant }) => contestant?._id ?? '')).map(([id, ofCar]) => ({
      // A car is in many sessions.
      value: `${sessionID} ${id}`,
      label: getSubLabel(ofCar[0], 'contestant'),
      children: ofCar.map(({ setupID, NRunTiming, NRun }) => ({
        value: setupID ?? '',
        label: `Run ${NRunTiming ?? ''} (${NRun ?? ''})`,
      })),
    })),
  }));
}
