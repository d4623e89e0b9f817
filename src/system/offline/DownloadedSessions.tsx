/*
 * Shows the downloads that are still valid on this machine and clears them together with the
 * cache. The list comes from storage on mount and again after a change to it, so a download that
 * finishes or a clearing appears here without being passed in. Clearing runs at once while the
 * connection is open and goes through a confirmation otherwise; both ways end in `clear`.
 */
import { useEffect, useState } from 'react';
import { useConnection } from '../../api/connection.ts';
import { emptyCache } from '../../api/persistence.ts';
import { distanceInWords } from '../../frame/home/sessionGroups.ts';
import { Button } from '../../ui/Button.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { forgetDownloads, type OfflineDownload, readDownloads, watchDownloads } from './downloads.ts';
import { endDownload } from './offlineDownload.ts';

/**
 * One shared array: setting the same reference again after another failed read gives React nothing
 * new to render.
 */
const none: OfflineDownload[] = [];

function useDownloads() {
  // Undefined until the first read settles, so the page doesn't say "Nothing" too early.
  const [downloads, setDownloads] = useState<OfflineDownload[]>();
  useEffect(() => {
    // A failed read counts as an empty list.
    const read = () => void readDownloads().then(setDownloads, () => setDownloads(none));
    read();
    // What the watch returns becomes the effect's cleanup.
    return watchDownloads(read);
  }, []);
  return downloads;
}

/** What is on this machine, and for how long. */
export function DownloadedSessions({ openedAt }: { openedAt: Date }) {
  const downloads = useDownloads();
  const isConnected = useConnection() === 'open';
  const [isAsking, setIsAsking] = useState(false);

  async function clear() {
    setIsAsking(false);
    // Ended before the list is emptied: a download that is still reading then fails at its next
    // look at the signal and doesn't get to the step that adds it to the list.
    endDownload();
    forgetDownloads();
    await emptyCache();
  }

  return (
    <section className="flex flex-col items-start gap-2">
      <h2 className="font-semibold text-strong">Currently downloaded for offline usage:</h2>
      {downloads && !downloads.length && <p>Nothing. Start by selecting sessions below.</p>}
      {downloads?.map(({ validUntil, sessionsName, missing }, place) => (
        <div key={place} className="w-full">
          <p>{sessionsName.join(', ')}</p>
          <p className="text-xs text-muted">
            Still valid for {distanceInWords(openedAt.getTime(), Date.parse(validUntil))}
          </p>
          {missing && (
            <p className="truncate text-xs text-warning" title={missing.join('\n')}>
              Without: {missing.join('; ')}
            </p>
          )}
        </div>
      ))}
      {!!downloads?.length && (
        <Button destructive onClick={() => (isConnected ? clear() : setIsAsking(true))}>
          Clear cache
        </Button>
      )}
      <ModalConfirm
        title="Clear the cache without a connection?"
        open={isAsking}
        setOpen={setIsAsking}
        confirmButtonLabel="Clear cache"
        onConfirm={clear}
      >
        Until the connection is back, nothing of this can be read again.
      </ModalConfirm>
    </section>
  );
}
