import { cacheOwner } from '../../api/cacheOwner.ts';
import { loadDatabase, saveFullObjectStore } from '../../frame/base/dashboardDatabase.ts';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';

/** Whoever signs in next, or on another server, has sessions of their own. */
const keyOfPerson = () => ['selectedSessions', ...cacheOwner().slice(1)].join(' ');

export const saveBopTrackerSessions = (sessions: readonly SelectedEntry[]) =>
  saveFullObjectStore('bopTracker', { [keyOfPerson()]: sessions });

export async function loadBopTrackerSessions(): Promise<SelectedEntry[]> {
  const key = keyOfPerson();
  return ((await loadDatabase('bopTracker', [key])())[key] ?? []) as SelectedEntry[];
}
