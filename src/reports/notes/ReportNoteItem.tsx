/*
 * Joins one stored note to the shared editor. The text and mode go through `useNoteText`, while
 * the index and title are single fields that `store` sends to `saveValue`; both use the same
 * mutation kind and the event's ID, and tell notes and fields apart by path. Inclusion is no part
 * of the note: the checkbox only reports the wanted state to the parent. Removal runs in a dialog,
 * which is rendered beside its button.
 */
import { type RefObject, useMemo } from 'react';
import { saveValue } from '../../api/edits/edits.ts';
import { reportNotePath } from '../../api/edits/report-texts.ts';
import type { EnumReportPage } from '../../api/generated/enumerations/EnumReportPage.ts';
import { IconButton } from '../../ui/Button.tsx';
import { useDialog } from '../../ui/dialog/useDialog.tsx';
import { X } from '../../ui/icons.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import type { SaveValue } from '../../ui/live-field/useFieldEdit.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { toNoteMode } from '../note-editor/note-content.ts';
import { ReportNoteEditorShell } from '../note-editor/ReportNoteEditorShell.tsx';
import { useNoteText } from '../note-editor/useNoteText.ts';
import { RemoveReportNoteDialog } from './RemoveReportNoteDialog.tsx';
import type { ReportNote } from './report-notes.ts';

interface ReportNoteItemProps {
  eventID: string;
  page: EnumReportPage;
  note: ReportNote;
  isExcluded: boolean;
  /**
   * `exclude` is the wanted state, not the present one: true leaves the note out of the report.
   */
  onToggleExclusion: (noteID: string, exclude: boolean) => void;
  /** Takes the focus when the note is gone. */
  next: RefObject<HTMLElement | null>;
}

/**
 * `RemovedNotes` looks for this same kind among the refused edits, so the two have to change
 * together.
 */
const kind = 'UpdateReportNoteMutation';

/** One note of a report page, as all who have the report open write it. */
export function ReportNoteItem({ eventID, page, note, isExcluded, onToggleExclusion, next }: ReportNoteItemProps) {
  const { _id, index, mode, text, title } = note;
  // Memoised so that `useNoteText` gets a new object only when the stored text or mode has
  // changed, not on every render. A note without text counts as ''.
  const remote = useMemo(() => ({ text: text ?? '', mode: toNoteMode(mode) }), [text, mode]);
  // Also kept stable between renders; it changes only with the page or the note.
  const path = useMemo(() => reportNotePath(page, _id, 'text'), [page, _id]);
  const content = useNoteText({ kind, id: eventID, path, remote });
  // The dialog gets `next`, the element outside this item that can hold the focus once the item is
  // unmounted.
  const removal = useDialog((dialog) => (
    <RemoveReportNoteDialog {...dialog} eventID={eventID} page={page} note={note} next={next} />
  ));

  // Makes the save function for one field. The live field hands over its value and callbacks, and
  // the promise of `saveValue` is turned into a call of either `onSuccess` or `onError`. Numbers
  // are rounded before they are sent, so 2.6 is stored as 3; a title passes unchanged.
  const store =
    (name: 'index' | 'title'): SaveValue =>
    (value, { onSuccess, onError, typing }) => {
      // An index is a whole number.
      const stored = typeof value === 'number' ? Math.round(value) : value;
      saveValue(kind, eventID, reportNotePath(page, _id, name), stored, typing).then(onSuccess, onError);
    };
  return (
    <ReportNoteEditorShell
      note={content}
      editorKey={_id}
      name={title || 'Note'}
      pictures={{ targetType: 'reportNote', targetId: _id }}
      headerContent={
        <>
          <StyledCheckBox label="Include" checked={!isExcluded} onChange={() => onToggleExclusion(_id, !isExcluded)} />
          <div className="w-14">
            <BaseFieldErrorBoundary
              label="Index"
              type="number"
              limitDecimals={0}
              currentServerValue={index}
              valueSourceId={_id}
              updateValueOnServer={store('index')}
            />
          </div>
          <div className="min-w-32 flex-1">
            <BaseFieldErrorBoundary
              label="Title"
              currentServerValue={title}
              valueSourceId={_id}
              updateValueOnServer={store('title')}
            />
          </div>
        </>
      }
      extraActions={
        <>
          <IconButton icon={X} label="Remove note" onClick={removal.open} />
          {removal.dialog}
        </>
      }
    />
  );
}
