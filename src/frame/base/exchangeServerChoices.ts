import { BrowserStorageAdapter } from './storage-adapter.ts';

/** Choices among the records of a server. On another one they match nothing, and no select would show why. */
const choices = [
  'all-jobs.combinedFilter',
  'assemblies.filterStore',
  'data-overview-parts-preFilter',
  'issueManager.filterStore',
  'issueManager.lastIssueDropdownValues',
  'issueManager.selectedSpecIds',
  'my-jobs.combinedFilter',
  'my-jobs.issueIDs',
  'weatherPage-selectedEvents',
  'weatherPage-selectedWeatherIDs',
  'report.uiState.selectedNotesTemplateId',
  'report.uiState.selectedTemplateId',
];

const storage = new BrowserStorageAdapter(() => [localStorage]);

function put(key: string, text: string | null) {
  if (text) storage.setItem(key, text);
  else storage.removeItem(key);
}

/** Lays aside what was chosen on the server that is left, and takes up what was chosen on the other one before. */
export function exchangeServerChoices(left: string, entered: string) {
  if (left === entered) return;
  for (const key of choices) {
    put(`${key}@${left}`, storage.getSnapshot(key));
    put(key, storage.getSnapshot(`${key}@${entered}`));
    storage.removeItem(`${key}@${entered}`);
  }
}
