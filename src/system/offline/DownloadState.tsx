/*
 * Turns the state of the offline download into a message, or into nothing. The state comes from
 * `useOfflineDownload`, and a stopped and an incomplete download share the same way on,
 * `continueDownload`.
 */
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { nameSome } from './nameSome.ts';
import { continueDownload, useOfflineDownload } from './offlineDownload.ts';

/** How far the download is, and what has become of it. */
export function DownloadState() {
  const status = useOfflineDownload();
  switch (status.name) {
    case 'running': {
      // The 1 added keeps the share below 1 while it runs, and avoids a division by zero if `max`
      // is 0: 5 of 9 gives 50%, 9 of 9 gives 90%.
      const share = status.current / (status.max + 1);
      return (
        <WarningMessage
          level="yellow"
          isFixed
          classNames="mx-0"
          text={`Download in progress: ${Math.round(100 * share)}%`}
        />
      );
    }
    case 'stopped':
      return (
        <WarningMessage classNames="mx-0 gap-3" text={`The download has stopped. ${status.reason}`}>
          <Button onClick={continueDownload}>Continue</Button>
        </WarningMessage>
      );
    // `missing` yields pairs of what is absent and why. Each joined text is also the key of its
    // list item.
    case 'incomplete':
      return (
        <WarningMessage level="yellow" classNames="mx-0 gap-3 text-left">
          <div>
            <p>The server has not given everything. The rest is here.</p>
            <ul className="list-disc pl-4">
              {nameSome([...status.missing].map(([what, reason]) => `${what}: ${reason}`)).map((text) => (
                <li key={text}>{text}</li>
              ))}
            </ul>
          </div>
          <Button onClick={continueDownload}>Try again</Button>
        </WarningMessage>
      );
    default:
      return null;
  }
}
