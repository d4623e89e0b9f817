/*
 * Stores the chosen sessions under selectedSessions and reads them back, as [] if there are none;
 * both functions must use the same key.
 */
import { ownData } from '../../frame/ownData.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';

export const saveBopTrackerSessions = (sessions: readonly SelectedEntry[]) =>
  ownData('bopTracker').keepChoices({ selectedSessions: sessions });

export async function loadBopTrackerSessions(): Promise<SelectedEntry[]> {
  const { selectedSessions = [] } = await ownData('bopTracker').readChoices(['selectedSessions']);
  return selectedSessions as SelectedEntry[];
}
