/*
 * Lets a person tick sessions in a tree and hands them over as one order to `startDownload`. The
 * server's answer becomes series, the series become the tree, and the ticked entries refer back to
 * the ids in both. The state of the download lives in a store outside the page, so it outlasts the
 * page; while it runs, the tree is read-only and the button is gone.
 */
import { useMemo, useState } from 'react';
import { useGetDownloadableSessionsQuery } from '../../api/generated/operations/GetDownloadableSessions.ts';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import { findAllSelectedNodes, type SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { DownloadedSessions } from './DownloadedSessions.tsx';
import { DownloadState } from './DownloadState.tsx';
import { seriesIn, sessionTree } from './downloadable.ts';
import { startDownload, useOfflineDownload } from './offlineDownload.ts';

/** The same time of day, seven days later. */
function weekFrom(moment: Date) {
  // A copy, because `setDate` changes its object in place and the caller's date is React state.
  const end = new Date(moment);
  // Days past the end of a month roll over: 28 January gives day 35, which is 4 February. It
  // counts in local time, so a clock change in between keeps the hour.
  end.setDate(end.getDate() + 7);
  return end.toISOString();
}

/** Takes sessions onto this machine, for a time without a connection. */
export function OfflineStatusPage() {
  // Fixed at the first render. The remaining time in the list and the end of a new download both
  // count from it: a page opened at 9:00 gives an end at 9:00, even if the download starts at
  // 11:00.
  const [openedAt] = useState(() => new Date());
  const [selection, setSelection] = useState<SelectedEntry[]>([]);
  // Picks a boolean, so steps of progress don't render the whole page again.
  const isRunning = useOfflineDownload(({ name }) => name === 'running');
  const { data, isError } = useGetDownloadableSessionsQuery();
  // Stays undefined until there is data, and the tree with it; the page then shows the loading or
  // error state instead.
  const series = useMemo(() => data && seriesIn(data), [data]);
  const tree = useMemo(() => series && sessionTree(series), [series]);

  function download() {
    if (!series || !tree) return;
    // The ids keep the order of ticking, while the names come from the tree, where a fully ticked
    // event gives its own name instead of those of its sessions.
    startDownload({
      series,
      validUntil: weekFrom(openedAt),
      sessions: selection.map(({ value }) => value),
      sessionsName: findAllSelectedNodes(tree, selection).map(({ label }) => label),
    });
  }

  return (
    <div className="flex max-w-200 flex-col gap-6">
      <PageTitleHeader title="Offline Status" />
      <DownloadedSessions openedAt={openedAt} />
      <section className="flex flex-col items-start gap-2">
        <p>Please select the sessions to download and keep in the offline cache:</p>
        {tree ? (
          <div className="w-full">
            <TreeView
              data={tree}
              value={selection}
              onChange={setSelection}
              overflowSelection
              isReadOnly={isRunning}
              label="Sessions"
              testid="offline-sessions"
            />
          </div>
        ) : (
          <DataState data={tree} isError={isError} />
        )}
        <DownloadState />
        {!isRunning && (
          <>
            <p className="text-xs text-muted">
              {selection.length
                ? `You selected ${selection.length} sessions for offline download.`
                : 'No sessions selected.'}
            </p>
            <Button primary disabled={!selection.length || !tree} onClick={download}>
              Download now
            </Button>
          </>
        )}
      </section>
    </div>
  );
}
