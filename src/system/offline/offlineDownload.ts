import { create } from 'zustand';
import { saveCache } from '../../api/persistence.ts';
import { logger } from '../../frame/base/log.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { config_default } from '../../frame/base/settings.ts';
import type { Series } from './downloadable.ts';
import { downloadSessionsForOffline, type Progress } from './downloadSessionsForOffline.ts';
import { addDownload, type OfflineDownload } from './downloads.ts';
import { Keeper } from './Keeper.ts';
import { nameSome } from './nameSome.ts';

type Status =
  | { name: 'initial' | 'finished' }
  | ({ name: 'running' } & Progress)
  /** It ended before everything was asked for. */
  | { name: 'stopped'; reason: string }
  /** The server has refused some of it. */
  | { name: 'incomplete'; missing: ReadonlyMap<string, string> };

interface Order extends OfflineDownload {
  series: readonly Series[];
}

/** The download of this window goes on while its person is elsewhere in the program. */
export const useOfflineDownload = create<Status>(() => ({ name: 'initial' }));
const show = (status: Status) => useOfflineDownload.setState(status, true);

let order: Order | undefined;
let keeper = new Keeper();
let running: AbortController | undefined;

export function startDownload(next: Order) {
  if (running) return;
  order = next;
  keeper = new Keeper();
  void continueDownload();
}

/** Reads what an earlier try has not. */
export async function continueDownload() {
  if (running || !order) return;
  const { series, ...download } = order;
  const { missing } = keeper;
  const end = new AbortController();
  running = end;
  missing.clear();
  // Without it a browser may make room for others here.
  void navigator.storage?.persist?.().catch(() => {});
  try {
    const keep = keeper.keeping(end.signal);
    const showProgress = (progress: Progress) => end.signal.aborted || show({ name: 'running', ...progress });
    await downloadSessionsForOffline(series, download.sessions, showProgress, keep);
    // The frame around all pages, too.
    await saveCache();
    end.signal.throwIfAborted();
    await addDownload({ ...download, ...(missing.size && { missing: nameSome([...missing.keys()]) }) });
    show(missing.size ? { name: 'incomplete', missing: new Map(missing) } : { name: 'finished' });
    if (!missing.size) showSuccessNotification('Download for Offline-Mode successful!');
  } catch (error) {
    logger.error('The download for use without a connection has ended', error);
    if (!end.signal.aborted) show({ name: 'stopped', reason: error instanceof Error ? error.message : '' });
    end.abort();
  }
  if (running === end) running = undefined;
}

/** Its answers are gone, or belong to somebody who has left. */
export function endDownload() {
  running?.abort();
  running = undefined;
  order = undefined;
  show({ name: 'initial' });
}
config_default.onDidChange('security.jwt', endDownload);
