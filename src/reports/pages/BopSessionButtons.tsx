/*
 * Renders a button for each chosen session and opens the limits dialog for the one that was
 * clicked. Only the ID of the open session is state; the session itself is looked up in the
 * query's result on each render, so the dialog gets current data.
 */
import { useState } from 'react';
import { useBopReportSessionsQuery } from '../../api/generated/operations/BopReportSessions.ts';
import { queryClient } from '../../api/queryClient.ts';
import { createIsHighlightEditable } from '../../domain/createIsHighlightEditable.ts';
import { Button } from '../../ui/Button.tsx';
import { CreateBopModal } from '../../workspace/dialogRegistry.tsx';
import { sessionsInOrder } from './bop-sessions.ts';

/** One for the limits of each session. */
export function BopSessionButtons({ sessionIDs }: { sessionIDs: string[] }) {
  // Without sessions the query does not run and the list stays empty, which leaves no buttons.
  const { data: sessions = [] } = useBopReportSessionsQuery(
    { sessionIDs },
    { enabled: sessionIDs.length > 0, select: sessionsInOrder },
  );
  const [openID, open] = useState<string>();
  // Undefined when nothing is open, and also when the open session is no longer in the list; the
  // dialog is then not rendered.
  const session = sessions.find(({ _id }) => _id === openID);
  // Edits may have been made in the dialog, so both queries are marked stale on closing. A key of
  // the name alone matches them with whatever variables they were run.
  const close = () => {
    open(undefined);
    for (const name of ['GetBopForTrackerTable', 'BopReportSessions'])
      void queryClient.invalidateQueries({ queryKey: [name] });
  };
  return (
    <div className="flex flex-wrap gap-2">
      {sessions.map(({ _id, name, shortName }) => (
        <Button key={_id} onClick={() => open(_id)}>
          Add/Edit BoP For: {[name, shortName].filter(Boolean).join(' - ')}
        </Button>
      ))}
      {session && (
        <CreateBopModal
          open
          onClose={close}
          sessionID={session._id}
          previousSessionId={session.previousSessionId}
          isHighlightEditable={createIsHighlightEditable(sessions, session)}
        />
      )}
    </div>
  );
}
