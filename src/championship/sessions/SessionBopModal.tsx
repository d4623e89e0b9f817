/*
 * Opens the BoP dialog for a session and passes the session before it in the same event as the
 * previous one.
 */
import { maxBy } from 'es-toolkit';
import { createIsHighlightEditable } from '../../domain/createIsHighlightEditable.ts';
import { present } from '../../domain/guards.ts';
import { startOfSession } from '../../domain/session-times.ts';
import { CreateBopModal } from '../../workspace/dialogRegistry.tsx';
import type { LoadedSession } from './session-form.ts';

type SessionBopModalProps = { open: boolean; onClose: () => void; session: LoadedSession };

/** The limits of a session, which may begin with those of the session before it */
export function SessionBopModal({ open, onClose, session }: SessionBopModalProps) {
  const sessions = present(session.event?.sessions);
  // Strictly earlier, which rules out the session itself. With starts at 9, 11 and 14 o'clock, the
  // last gets the one at 11; the first gets undefined, as maxBy finds nothing in an empty list.
  const earlier = sessions.filter((other) => startOfSession(other) < startOfSession(session));
  return (
    <CreateBopModal
      open={open}
      onClose={onClose}
      sessionID={session._id}
      previousSessionId={maxBy(earlier, startOfSession)?._id}
      isHighlightEditable={createIsHighlightEditable(sessions, session)}
    />
  );
}
