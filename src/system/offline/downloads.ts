import { isEqual } from 'es-toolkit';
import { makeStoreID, readStoreID } from '../../api/answer-store.ts';
import { config_default } from '../../frame/base/settings.ts';

const KEY = 'offlineData';

/** Sessions that were downloaded together. */
export interface OfflineDownload {
  /** UTC, ISO 8601 */
  validUntil: string;
  /** Their ids, in the order in which they were chosen. */
  sessions: string[];
  /** What the choice was called: an event stands for all its sessions. */
  sessionsName: string[];
  /** What could not be read. */
  missing?: string[];
  /** The answers that this machine kept then. They go at a sign-out, and this list stays. */
  storeID?: string;
}

const isDownload = (one: OfflineDownload | null) =>
  Date.parse(one?.validUntil ?? '') > Date.now() && Array.isArray(one?.sessions) && Array.isArray(one.sessionsName);

/** What is still there and valid, oldest first. */
export async function readDownloads(): Promise<OfflineDownload[]> {
  const storeID = await readStoreID();
  const stored: unknown = config_default.get(KEY);
  if (!storeID || !Array.isArray(stored)) return [];
  return stored.filter((one) => isDownload(one) && one.storeID === storeID);
}

/** Takes the place of one of the same sessions in which something was missing. */
export async function addDownload(download: OfflineDownload) {
  const storeID = await makeStoreID();
  const others = (await readDownloads()).filter((one) => !one.missing || !isEqual(one.sessions, download.sessions));
  config_default.set(KEY, [...others, { ...download, storeID }]);
}

export const forgetDownloads = () => config_default.set(KEY, []);

/** Calls `listener` when the list changes, in this window or another. */
export const watchDownloads = (listener: () => void) => config_default.onDidChange(KEY, listener);
