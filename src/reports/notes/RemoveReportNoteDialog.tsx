/*
 * Asks before a note is removed from a report page, and closes once the removal has gone through.
 * It remembers whether that happened, as the focus goes to another element only if the note is
 * gone.
 */
import { type RefObject, useRef } from 'react';
import type { EnumReportPage } from '../../api/generated/enumerations/EnumReportPage.ts';
import { useReport_RemoveReportNoteMutation } from '../../api/generated/operations/Report_RemoveReportNote.ts';
import { useWrite } from '../../api/useWrite.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import type { ReportNote } from './report-notes.ts';

interface RemoveReportNoteDialogProps {
  open: boolean;
  setOpen: (open: boolean) => void;
  eventID: string;
  page: EnumReportPage;
  note: ReportNote;
  /** Takes the focus when the note is gone. */
  next: RefObject<HTMLElement | null>;
}

export function RemoveReportNoteDialog({ open, setOpen, eventID, page, note, next }: RemoveReportNoteDialogProps) {
  // A ref, since it is read when the dialog gives the focus back and changes nothing that is
  // drawn.
  const isRemoved = useRef(false);
  const remove = useWrite({
    useMutation: useReport_RemoveReportNoteMutation,
    failed: 'Unable to remove the note',
    refresh: [['report_notes', { eventID }]],
  });
  return (
    <ModalConfirm
      open={open}
      setOpen={setOpen}
      confirmButtonLabel="Remove"
      onConfirm={async () => {
        // If this rejects, the lines below don't run: the dialog is not closed here and the note
        // does not count as removed.
        await remove({ noteID: note._id, page, eventID });
        // Has to be set before closing, which is when finalFocus asks for it.
        isRemoved.current = true;
        setOpen(false);
      }}
      finalFocus={() => (isRemoved.current ? next.current : undefined)}
    >
      Are you sure you want to remove this note
      {note.title && (
        <>
          : <b>{note.title}</b>
        </>
      )}
      ?
    </ModalConfirm>
  );
}
