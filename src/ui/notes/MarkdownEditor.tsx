import { defaultSvgIcons, type IconKey, MDXEditor, type MDXEditorMethods } from '@mdxeditor/editor';
import '@mdxeditor/editor/style.css';
import { type KeyboardEvent, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { goOnToText } from '../besideField.ts';
import { cn } from '../cn.ts';
import { useDialogPanel } from '../dialog/DialogShell.tsx';
import { Plus } from '../icons.ts';
import { WarningMessage } from '../WarningMessage.tsx';
import { type Caret, caretIn, placeCaret } from './caret.ts';
import { ComingFiles, withoutMarks } from './comingFiles.ts';
import { cellPlugins, type NoteTools, NoteToolsContext, notePlugins } from './editorFeatures.tsx';
import { FirstLetters } from './FirstLetters.tsx';
import './notes.css';
import { replaceMark } from './replaceMark.ts';
import { SourceEditor } from './SourceEditor.tsx';
import { type NoteUpload, UploadOverlay } from './UploadOverlay.tsx';
import { type NoteUploadHandlers, useNoteFiles } from './useNoteFiles.ts';

export interface MarkdownEditorProps extends NoteUploadHandlers {
  /** Read when the editor is built; a new `renderKey` builds a new one. */
  markdown: string;
  /** The flag is true when only the editor rewrote the loaded text in its own way: nothing to save. */
  onChange?: (markdown: string, isOwnRewrite: boolean) => void;
  onBlur?: (event: FocusEvent) => void;
  className?: string;
  /** Given by whoever keeps the note, its files find it though this editor is gone before they are stored. */
  comingFiles?: ComingFiles;
  uploadingImages?: readonly NoteUpload[];
  uploadingFiles?: readonly NoteUpload[];
  showUploadProgress?: boolean;
  readOnly?: boolean;
  /** Takes the focus when it is built, and goes on at the end of the text. */
  autoFocus?: boolean;
  renderKey?: string | number;
  /** The compact mode for one cell of a note table. Its toolbar stands at the top of the positioned element around it. */
  tableMode?: boolean;
  cellBackgroundColor?: string | null;
  onCellBackgroundColorChange?: (color: string | null) => void;
  cellTextCentered?: boolean;
  onCellTextCenteredChange?: (centered: boolean) => void;
}

/** The buttons that make a table bigger have no name of their own. */
const iconComponentFor = (name: IconKey) => {
  if (name === 'add_row') return <Plus size={14} role="img" aria-label="Add row" />;
  if (name === 'add_column') return <Plus size={14} role="img" aria-label="Add column" />;
  return defaultSvgIcons[name];
};

function placeholder(hasImages: boolean, hasFiles: boolean) {
  if (hasImages && hasFiles) return 'Start typing or drop/paste an image, video, or PDF';
  if (hasImages) return 'Start typing or drop/paste an image';
  return hasFiles ? 'Start typing or drop/paste a video or PDF' : 'Start typing…';
}

/** In a list Tab moves an entry in, and in a table it goes on to the next cell. */
const hasOwnTab = (target: EventTarget | null) =>
  [target, getSelection()?.anchorNode?.parentElement].some(
    (place) => place instanceof Element && place.closest('li, td, th'),
  );

/** A new editor takes the place of the last one when another text is to be edited. */
interface Build {
  textKey: string;
  count: number;
  takesFocus: boolean;
  caret?: Caret;
  scrollTop?: number;
}

const scrollerIn = (frame: Element | null) => frame?.querySelector('.mdxeditor-root-contenteditable');

/** The editor of every note, comment and debrief. It fills its container; the caller holds the text and saves it. */
export function MarkdownEditor({
  markdown,
  onChange,
  onBlur,
  className,
  imageUploadHandler,
  fileUploadHandler,
  comingFiles,
  uploadingImages = [],
  uploadingFiles = [],
  showUploadProgress = true,
  readOnly = false,
  autoFocus = false,
  renderKey,
  tableMode = false,
  cellBackgroundColor,
  onCellBackgroundColorChange,
  cellTextCentered = false,
  onCellTextCenteredChange,
}: MarkdownEditorProps) {
  const frame = useRef<HTMLDivElement>(null);
  const editor = useRef<MDXEditorMethods>(null);
  const [isFocused, setFocused] = useState(false);
  const isInside = (target: EventTarget | null) => !!frame.current?.contains(target as Node | null);
  const overlayContainer = useDialogPanel();
  const hasImages = !tableMode && !!imageUploadHandler;
  const hasFiles = !tableMode && !!fileUploadHandler;
  const textKey = `${tableMode}-${renderKey}`;
  const [build, setBuild] = useState<Build>({ textKey, count: 0, takesFocus: autoFocus });
  // Whoever reads or writes in a text that a colleague changes goes on where they are.
  if (build.textKey !== textKey)
    setBuild({
      textKey,
      count: 0,
      takesFocus: !readOnly && isInside(document.activeElement),
      caret: caretIn(frame.current?.querySelector('[contenteditable=true]')),
      scrollTop: scrollerIn(frame.current)?.scrollTop,
    });
  const scrollBack = () => {
    const scroller = scrollerIn(frame.current);
    if (scroller && build.scrollTop) scroller.scrollTop = build.scrollTop;
  };
  const editorKey = `${build.textKey}-${build.count}`;
  // A text that the editor can't read whole would look empty, and what is typed would never be reported.
  const [unreadableKey, setUnreadableKey] = useState<string>();
  const isSource = unreadableKey === editorKey;
  const takesFiles = !readOnly && !isSource && (hasImages || hasFiles);

  const [ownFiles] = useState(() => new ComingFiles());
  const coming = comingFiles ?? ownFiles;
  const told = useRef({ editorKey, text: markdown });
  const tell = (text: string, isOwnRewrite: boolean) => {
    coming.follow(text);
    const next = withoutMarks(text);
    const before = told.current.editorKey === editorKey ? told.current.text : markdown;
    // Nobody else sees the mark of a file that is still on its way.
    if (next !== text && next === before) return;
    told.current = { editorKey, text: next };
    onChange?.(next, isOwnRewrite);
    // A table tells its last cell, and a dialog its picture, when the text has been left.
    if (!isOwnRewrite && !isInside(document.activeElement)) onBlur?.(new FocusEvent('blur'));
  };
  const changeText = useEffectEvent((change: (text: string) => string) => {
    const text = frame.current?.querySelector('[contenteditable=true]');
    setBuild({ ...build, count: build.count + 1, takesFocus: isInside(document.activeElement), caret: caretIn(text) });
    tell(change(withoutMarks(markdown)), false);
  });
  useEffect(
    () =>
      coming.showIn({
        replace: (mark, address) => replaceMark(frame.current, mark, address),
        change: (change) => changeText(change),
      }),
    [coming],
  );

  const { storeImage, attach, takeFiles } = useNoteFiles(frame, editor, coming, {
    imageUploadHandler: hasImages ? imageUploadHandler : undefined,
    fileUploadHandler: hasFiles ? fileUploadHandler : undefined,
  });
  const storePicture = useEffectEvent(storeImage);
  const plugins = useMemo(() => (tableMode ? cellPlugins() : notePlugins(storePicture)), [tableMode]);
  const tools: NoteTools = {
    tableMode,
    onShown: scrollBack,
    hasImages,
    attach: hasFiles ? attach : undefined,
    cellBackgroundColor,
    onCellBackgroundColorChange,
    cellTextCentered,
    onCellTextCenteredChange,
  };
  /** Elsewhere, and in any place after Escape, it leads out of the text: the editor would write a tab. */
  const isLeaving = useRef(false);
  const leaveByTab = (event: KeyboardEvent) => {
    const isText = event.target instanceof HTMLElement && event.target.isContentEditable;
    if (event.key === 'Tab' && isText && (isLeaving.current || !hasOwnTab(event.target))) event.stopPropagation();
    if (event.key !== 'Shift') isLeaving.current = event.key === 'Escape';
  };

  return (
    <NoteToolsContext value={tools}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: watches the focus of the editor inside */}
      <div
        ref={frame}
        data-cell={tableMode ? (isFocused ? 'active' : 'idle') : undefined}
        className={cn(
          'flex h-full min-h-0 flex-col border border-line bg-page',
          !tableMode && 'relative',
          isFocused && 'border-accent',
          cellBackgroundColor && 'border-3',
          className,
        )}
        style={cellBackgroundColor ? { borderColor: cellBackgroundColor } : undefined}
        onFocusCapture={(event) => {
          if (event.target.closest('[role=toolbar]'))
            goOnToText(event, event.currentTarget.querySelector<HTMLElement>('[contenteditable=true]'));
        }}
        // Also told of the editor's own menus, which stand elsewhere in the page.
        onFocus={() => setFocused(true)}
        onBlur={({ relatedTarget }) => isInside(relatedTarget) || setFocused(false)}
        onKeyDownCapture={leaveByTab}
        onDragOver={(event) => {
          if (takesFiles && event.dataTransfer.types.includes('Files')) event.preventDefault();
        }}
        onDropCapture={(event) => takesFiles && isInside(event.target) && takeFiles(event, event.dataTransfer)}
        onPasteCapture={(event) => takesFiles && isInside(event.target) && takeFiles(event, event.clipboardData)}
      >
        {build.takesFocus && (
          <FirstLetters
            key={editorKey}
            onEntered={(text) => {
              if (!build.caret) return;
              placeCaret(text, build.caret);
              scrollBack();
            }}
            onLeft={(typed) => {
              // They find these letters in a new one, which leaves the focus where it is.
              setBuild({ ...build, count: build.count + 1, takesFocus: false });
              if (!typed) return;
              onChange?.(markdown + typed, false);
              onBlur?.(new FocusEvent('blur'));
            }}
          />
        )}
        {isSource ? (
          <>
            <WarningMessage level="neutral" condensed isFullWidth>
              The editor can't show all of this text, so you see its source.
            </WarningMessage>
            <SourceEditor
              key={editorKey}
              defaultValue={markdown}
              readOnly={readOnly}
              className="border-0"
              onChange={onChange}
              onBlur={({ nativeEvent }) => onBlur?.(nativeEvent)}
            />
          </>
        ) : (
          <MDXEditor
            key={editorKey}
            ref={editor}
            markdown={coming.withMarks(markdown)}
            // It would let any tag through: the note's own reading does this.
            suppressHtmlProcessing
            onChange={tell}
            onBlur={onBlur}
            onError={() => queueMicrotask(() => setUnreadableKey(editorKey))}
            readOnly={readOnly}
            autoFocus={build.takesFocus && { defaultSelection: 'rootEnd', preventScroll: true }}
            placeholder={readOnly ? '' : placeholder(hasImages, hasFiles)}
            plugins={plugins}
            iconComponentFor={iconComponentFor}
            overlayContainer={overlayContainer}
            className="note-editor"
            contentEditableClassName={cn('note-text', cellTextCentered && 'text-center')}
          />
        )}
        {showUploadProgress && (
          <>
            <UploadOverlay title="Uploading Images" uploads={uploadingImages} showPreview />
            <UploadOverlay title="Uploading Files" uploads={uploadingFiles} />
          </>
        )}
      </div>
    </NoteToolsContext>
  );
}
