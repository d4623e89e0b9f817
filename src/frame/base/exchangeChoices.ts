import { logger } from './log.ts';
import { config_default } from './settings.ts';
import { BrowserStorageAdapter } from './storage-adapter.ts';

/** What screens keep of a person's choices, by the names that they know. */
const names = new Set([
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
]);
/** The same among the settings. */
const settings = ['runsheet.mainviewSelections', 'runsheet.secondarySelections', 'selected-run'];

/** Whoever has chosen no units yet goes on with those of the machine: nobody should read a pressure in others than yesterday. */
const UNIT = /units?$/i;

/** All names that were ever used here. */
const NAMES = 'choices.names';
/** Whose choices lie under these names: a server and a person there. Others' wait beside them. */
const OWNER = 'choices.owner';

/** One server has one name here, though its address may be typed, or given at the start, in several forms. */
export const serverName = (address = '') => address.replace(/^https:\/\//i, '').replace(/(\/graphql)?\/*$/i, '');

const storage = new BrowserStorageAdapter(() => [localStorage]);

function knownNames(): string[] {
  try {
    return [JSON.parse(localStorage.getItem(NAMES) ?? '[]')].flat().map(String);
  } catch {
    return [];
  }
}

/** From now on each person has a value of their own under this name. */
export function keepForEach(name: string) {
  if (names.has(name)) return;
  names.add(name);
  const known = knownNames();
  if (known.includes(name)) return;
  try {
    localStorage.setItem(NAMES, JSON.stringify([...known, name]));
  } catch {
    // The storage is full, so its value isn't kept either.
  }
}

function put(name: string, text: string | null) {
  try {
    if (text) return storage.setItem(name, text);
  } catch (error) {
    // A full storage keeps nobody from signing in.
    logger.error(`The choice ${name} could not be kept`, error);
  }
  storage.removeItem(name);
}

function keptSetting(name: string) {
  const value = config_default.get(name);
  return value ? JSON.stringify(value) : null;
}

/**
 * Lays aside what was chosen by whoever was here last, and takes up what this person has chosen on this server before. What
 * earlier versions have kept for everybody goes to the first who comes. Without a person nothing changes yet: `left` is
 * the server of what lies there.
 */
export function exchangeChoices(leftAddress: string, enteredAddress: string, person: string | undefined) {
  const [left, entered] = [leftAddress, enteredAddress].map(serverName);
  const before = localStorage.getItem(OWNER) ?? left;
  const now = person ? `${entered} ${person}` : before;
  if (person || left !== entered) put(OWNER, now);
  if (before !== now && before !== entered) {
    const takeUp = (name: string) => {
      const [own, anybodys] = [now, entered].map((owner) => `${name}@${owner}`);
      const text = storage.getSnapshot(own) ?? storage.getSnapshot(anybodys);
      for (const key of [own, anybodys]) storage.removeItem(key);
      return text;
    };
    for (const name of new Set([...names, ...knownNames()])) {
      const current = storage.getSnapshot(name);
      put(`${name}@${before}`, current);
      put(name, takeUp(name) ?? (UNIT.test(name) ? current : null));
    }
    for (const name of settings) {
      put(`${name}@${before}`, keptSetting(name));
      config_default.set(name, JSON.parse(takeUp(name) ?? 'null') ?? (name === 'selected-run' ? '' : {}));
    }
  }
  // Each window has its own, also of what it showed before it was loaded anew.
  if ((sessionStorage.getItem(OWNER) ?? now) !== now) for (const name of knownNames()) sessionStorage.removeItem(name);
  sessionStorage.setItem(OWNER, now);
}
