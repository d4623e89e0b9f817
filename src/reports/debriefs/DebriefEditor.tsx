/*
 * Edits the debrief of an event or of one of its sessions in the shared note editor. Both exported
 * editors hand their record to `DebriefEditor`, which joins the stored text to the editing state
 * of `useNoteText` and gives that to the shell.
 */
import { useMemo } from 'react';
import { eventDebriefPath, sessionDebriefPath } from '../../api/edits/report-texts.ts';
import { toNoteMode } from '../note-editor/note-content.ts';
import { ReportNoteEditorShell } from '../note-editor/ReportNoteEditorShell.tsx';
import { useNoteText } from '../note-editor/useNoteText.ts';

interface Debrief {
  _id: string;
  debriefNotes?: string | null;
  debriefNotesMode?: string | null;
}
type DebriefEditorProps = { eventID: string; debrief: Debrief; name: string; isOfSession?: boolean };

function DebriefEditor({ eventID, debrief, name, isOfSession = false }: DebriefEditorProps) {
  const { _id, debriefNotes, debriefNotesMode } = debrief;
  // A missing text counts as empty. The memo gives `useNoteText` a new object only when the text
  // or its mode has changed, not on each render.
  const remote = useMemo(
    () => ({ text: debriefNotes ?? '', mode: toNoteMode(debriefNotesMode) }),
    [debriefNotes, debriefNotesMode],
  );
  const path = useMemo(() => (isOfSession ? sessionDebriefPath(_id) : eventDebriefPath), [isOfSession, _id]);
  // `id` is the event's even for a session's debrief; `path` tells which text within the event is
  // meant.
  const note = useNoteText({ kind: 'UpdateDebriefMutation', id: eventID, path, remote });
  return (
    <ReportNoteEditorShell
      note={note}
      editorKey={_id}
      name={name}
      pictures={{ targetType: isOfSession ? 'sessionDebrief' : 'eventDebrief', targetId: _id }}
      headerContent={<h3 className="truncate self-center font-semibold text-strong">{name}</h3>}
    />
  );
}

/** What was learned from the whole event. */
export const EventDebriefEditor = ({ event }: { event: Debrief }) => (
  <DebriefEditor eventID={event._id} debrief={event} name="Event Debrief" />
);

/**
 * The short name comes first in the heading; an empty one falls through to the name.
 */
interface SessionDebrief extends Debrief {
  name?: string | null;
  shortName?: string | null;
}

/** What was learned from one session. */
export const ReportSessionDebriefEditor = ({ eventID, session }: { eventID: string; session: SessionDebrief }) => (
  <DebriefEditor
    eventID={eventID}
    debrief={session}
    name={`${session.shortName || session.name || 'Session'} Debrief`}
    isOfSession
  />
);
