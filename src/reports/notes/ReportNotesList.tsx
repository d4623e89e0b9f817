/*
 * Loads all notes of an event, keeps those of one page and renders an editor for each, followed by
 * the warnings about removed notes and a button that adds an empty one. Both the items and
 * `RemovedNotes` get the same filtered list, so a note is either editable or, if an edit of it was
 * refused, reported as removed. The exclusions belong to the parent and are only passed through.
 */
import { useRef } from 'react';
import type { EnumReportPage } from '../../api/generated/enumerations/EnumReportPage.ts';
import { useReport_AddReportNoteMutation } from '../../api/generated/operations/Report_AddReportNote.ts';
import { useReport_NotesQuery } from '../../api/generated/operations/Report_Notes.ts';
import { useWrite } from '../../api/useWrite.ts';
import { Button } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Plus } from '../../ui/icons.ts';
import { RemovedNotes } from './RemovedNotes.tsx';
import { ReportNoteItem } from './ReportNoteItem.tsx';
import { notesOf } from './report-notes.ts';

interface ReportNotesListProps {
  eventID: string;
  page: EnumReportPage;
  excludedNoteIDs: readonly string[];
  onToggleExclusion: (noteID: string, exclude: boolean) => void;
}

/** The notes of one page of an event's report. */
export function ReportNotesList({ eventID, page, excludedNoteIDs, onToggleExclusion }: ReportNotesListProps) {
  const { data, isError } = useReport_NotesQuery({ eventID });
  const add = useWrite({
    useMutation: useReport_AddReportNoteMutation,
    failed: 'Unable to add a note',
    refresh: ['report_notes'],
  });
  // Shared by all items as the place for the focus after a removal, as the button stays when a
  // note goes.
  const addButton = useRef<HTMLButtonElement>(null);
  // Nothing below may render before the notes are there: with an empty list in their place,
  // `RemovedNotes` would take every refused edit of this page for one of a removed note.
  if (!data) return <DataState data={data} isError={isError} loading="Loading notes" />;
  const notes = notesOf(data.reportNotes, page);
  return (
    <div className="flex flex-col gap-2">
      {notes.map((note) => (
        <ReportNoteItem
          key={note._id}
          eventID={eventID}
          page={page}
          note={note}
          isExcluded={excludedNoteIDs.includes(note._id)}
          onToggleExclusion={onToggleExclusion}
          next={addButton}
        />
      ))}
      <RemovedNotes eventID={eventID} page={page} notes={notes} />
      <Button
        ref={addButton}
        addsOne
        icon={Plus}
        width="w-fit"
        isLoading={add.isPending}
        disabled={add.isPending}
        onClick={() => add.start({ page, eventID, title: 'New Note', text: '' })}
      >
        Add note
      </Button>
    </div>
  );
}
