/*
 * Shows a yellow warning for a refused text edit whose note is missing from the list it is given,
 * and offers to add that text as a new note or to drop it. The refused edits come from the shared
 * edit store; the only state held here is the last known title of each note, because a note that
 * is gone no longer brings its own. Adding waits for the mutation before it discards the edit.
 */
import { useState } from 'react';
import { discardEdit, useRefusedEdits } from '../../api/edits/edits.ts';
import type { EnumReportPage } from '../../api/generated/enumerations/EnumReportPage.ts';
import { useReport_AddReportNoteMutation } from '../../api/generated/operations/Report_AddReportNote.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { conflictPreview } from '../note-editor/conflictPreview.ts';
import { parseTableNote } from '../note-editor/table/table-note.ts';
import type { ReportNote } from './report-notes.ts';

interface RemovedNotesProps {
  eventID: string;
  page: EnumReportPage;
  notes: readonly ReportNote[];
}

/** What this person was writing in notes that somebody else has removed, or replaced by those of a template. */
export function RemovedNotes({ eventID, page, notes }: RemovedNotesProps) {
  const refused = useRefusedEdits();
  // Titles by note ID. An entry stays when its note leaves `notes`, so the warning can still name
  // it.
  const [titles, setTitles] = useState<Readonly<Record<string, string>>>({});
  const isNew = notes.some(({ _id, title }) => titles[_id] !== (title ?? ''));
  // State is set while rendering, which ends after one more pass: the merged titles make `isNew`
  // false. A missing title is stored as '' on both sides of the comparison, otherwise it would
  // count as new forever.
  if (isNew) setTitles({ ...titles, ...Object.fromEntries(notes.map(({ _id, title }) => [_id, title ?? ''])) });
  const add = useWrite({
    useMutation: useReport_AddReportNoteMutation,
    failed: 'Unable to add the note',
    refresh: ['report_notes'],
  });

  return refused.map((edit) => {
    const { kind, id, path, value } = edit;
    // The fourth step of the path names the note: `_id=abc` gives `abc`.
    const noteID = path[3]?.slice('_id='.length);
    const isOfPage = kind === 'UpdateReportNoteMutation' && id === eventID && path[0] === page && path[4] === 'text';
    if (!isOfPage || notes.some(({ _id }) => _id === noteID)) return null;
    const text = `${value ?? ''}`;
    const mode = parseTableNote(text) ? 'table' : 'markdown';
    // With `||`, an empty title falls back to 'New Note' just as an unknown one does.
    const title = titles[noteID] || 'New Note';
    // The order matters: if `add` rejects, `discardEdit` is not reached and the person's text
    // stays in the store for another try.
    const keep = async () => {
      await add({ eventID, page, title, text, mode });
      discardEdit(edit);
    };
    return (
      <WarningMessage
        key={noteID}
        level="yellow"
        condensed
        isFullWidth
        classNames="flex-wrap justify-start gap-2 text-left"
      >
        <span className="min-w-48 flex-1">Somebody has removed the note "{title}" while you were writing in it.</span>
        <Button
          condensed
          toolTip={conflictPreview(text)}
          disabled={add.isPending}
          onClick={() => void keep().catch(() => {})}
        >
          Add mine as a new note
        </Button>
        <Button condensed onClick={() => discardEdit(edit)}>
          Discard
        </Button>
      </WarningMessage>
    );
  });
}
