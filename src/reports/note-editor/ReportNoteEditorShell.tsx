/*
 * Renders the editor of one note, whose text, saving and conflicts are handled by the NoteText it
 * is given. The mode of the content decides between the table and the Markdown editor. Typing goes
 * through setContent and leaving the Markdown text saves, while templates, table settings and a
 * change of mode go through replace. The Markdown editor's own rewrites are not passed on as
 * typing. Raw view, popout and the question before a change of mode are state of this component
 * alone.
 */
import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { IconButton } from '../../ui/Button.tsx';
import { goOnToText } from '../../ui/besideField.ts';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { Code, ExternalLink, FileText, Table2 } from '../../ui/icons.ts';
import { MarkdownEditorWithModesControlled } from '../../ui/notes/MarkdownEditorWithModesControlled.tsx';
import type { UploadTargetType } from '../../ui/upload/uploadFile.ts';
import { useImageUploadHandler } from '../../ui/upload/useImageUploadHandler.ts';
import { comingFilesOf } from './comingFilesOf.ts';
import { NoteConflict } from './NoteConflict.tsx';
import { NoteTemplateMenu } from './NoteTemplateMenu.tsx';
import type { NoteMode } from './note-content.ts';
import { TableNoteEditor } from './table/TableNoteEditor.tsx';
import { TableNoteSettings } from './table/TableNoteSettings.tsx';
import { emptyTableText } from './table/table-note.ts';
import type { NoteText } from './useNoteText.ts';

interface ReportNoteEditorShellProps {
  note: NoteText;
  /** Another one gives a fresh editor. */
  editorKey: string;
  /** What the pictures of the text belong to. */
  pictures: { targetType: UploadTargetType; targetId: string };
  /** "Balance" */
  name: string;
  /**
   * At the left of the toolbar, where it takes the width that the buttons leave.
   */
  headerContent?: ReactNode;
  /**
   * Comes after the built-in buttons and within the same focus handling.
   */
  extraActions?: ReactNode;
}

/**
 * What a note holds right after a change of mode. It is also the measure of whether such a change
 * would lose anything: a text equal to this one is switched without a question.
 */
const emptyTexts: Record<NoteMode, string> = { markdown: '', table: emptyTableText };

/** The editor of every note and debrief: Markdown or a table, in place or in a large dialog. */
export function ReportNoteEditorShell({
  note,
  editorKey,
  pictures,
  name,
  headerContent,
  extraActions,
}: ReportNoteEditorShellProps) {
  const { conflict, reloadKey, value: content } = note;
  const { mode, text } = content;
  const isTable = mode === 'table';
  const other = isTable ? 'markdown' : 'table';
  // Keeps the search for the text or the first cell within this editor, as a page may hold
  // several.
  const frame = useRef<HTMLElement>(null);
  const [isRaw, setRaw] = useState(false);
  const [isPoppedOut, setPoppedOut] = useState(false);
  const [isSwitching, setSwitching] = useState(false);
  // Counts the replacements made here, so that the key of the editor changes even if the note's
  // own keys stay the same.
  const [replaced, setReplaced] = useState(0);
  const images = useImageUploadHandler({ ...pictures, outlivesPage: true });
  const comingFiles = comingFilesOf(pictures.targetId);
  // Without a dependency list it runs after every render, so the shared object has the latest
  // note.change. That object is kept per targetId beyond the life of this component, and with no
  // cleanup the last function stays set after the editor is gone.
  useEffect(() => {
    comingFiles.changeUnseen = note.change;
  });
  const { setContent } = note;
  // Stays the same function as long as setContent does, so the table editor isn't given a new
  // onChange with each render.
  const typeTable = useCallback((text: string) => setContent({ mode: 'table', text }), [setContent]);

  // For texts that weren't typed in the open editor. Content and count change together, which
  // gives the editor a new key along with the new text. The table settings call note.replace
  // directly and leave this count alone.
  const replace = (next: typeof content) => {
    note.replace(next);
    setReplaced(replaced + 1);
  };
  // Nothing is converted: a table gives way to an empty text, and Markdown to emptyTableText.
  // Popout and raw view are reset too, so the other editor starts in place and a later return to
  // Markdown doesn't open in its source.
  const switchMode = () => {
    setSwitching(false);
    setPoppedOut(false);
    setRaw(false);
    replace({ mode: other, text: emptyTexts[other] });
  };
  // With editorKey "n1", reloadKey 0 and no replacement it is "n1 0 0". Applying a template makes
  // it "n1 0 1", while typing leaves it as it is, so the editor isn't started afresh under the
  // cursor.
  const renderKey = `${editorKey} ${reloadKey} ${replaced}`;

  return (
    <section
      ref={frame}
      aria-label={name}
      className="flex min-w-0 flex-col rounded-sm border border-line-soft bg-surface"
    >
      {conflict && (
        <NoteConflict mine={text} theirs={conflict.remote.text} reason={conflict.reason} onResolve={note.resolve} />
      )}
      <div className="flex items-end gap-1 p-1 pl-2">
        <div className="flex min-w-0 flex-1 items-end gap-2">{headerContent}</div>
        <div
          className="contents"
          onFocusCapture={(event) =>
            // A text, its source, or the first cell of a table.
            goOnToText(event, frame.current?.querySelector<HTMLElement>('[role=textbox], textarea'))
          }
        >
          {isTable ? (
            <TableNoteSettings text={text} onChange={(text) => note.replace({ mode, text })} />
          ) : (
            <IconButton
              icon={isRaw ? FileText : Code}
              label={isRaw ? 'Text mode' : 'Raw mode'}
              toolTip={isRaw ? 'Text mode' : 'Raw mode: the source of the text'}
              onClick={() => setRaw(!isRaw)}
            />
          )}
          <NoteTemplateMenu content={content} onApply={(text) => replace({ mode, text })} />
          <IconButton
            icon={ExternalLink}
            label={isPoppedOut ? 'Close popout' : 'Popout'}
            onClick={() => setPoppedOut(!isPoppedOut)}
          />
          <IconButton
            icon={isTable ? FileText : Table2}
            label={isTable ? 'Text mode' : 'Table mode'}
            onClick={() => (text === emptyTexts[mode] ? switchMode() : setSwitching(true))}
          />
          {extraActions}
        </div>
      </div>
      {isTable ? (
        <TableNoteEditor
          textKey={renderKey}
          text={text}
          onChange={typeTable}
          onSave={note.save}
          name={name}
          isPoppedOut={isPoppedOut}
          setPoppedOut={setPoppedOut}
        />
      ) : (
        <MarkdownEditorWithModesControlled
          markdown={text}
          renderKey={renderKey}
          onChange={(text, isOwnRewrite) => isOwnRewrite || note.setContent({ mode, text })}
          onBlur={note.save}
          className="border-0 border-t border-line-soft"
          areaClassName="h-56"
          imageUploadHandler={images.imageUploadHandler}
          uploadingImages={images.uploadingImages}
          comingFiles={comingFiles}
          showRaw={isRaw}
          popoutOpen={isPoppedOut}
          onPopoutOpenChange={setPoppedOut}
          modalTestId="report-note"
        />
      )}
      <ModalConfirm open={isSwitching} setOpen={setSwitching} confirmButtonLabel="Switch mode" onConfirm={switchMode}>
        Switching to <b>{isTable ? 'text' : 'table'}</b> mode will clear this note's current content. Continue?
      </ModalConfirm>
    </section>
  );
}
