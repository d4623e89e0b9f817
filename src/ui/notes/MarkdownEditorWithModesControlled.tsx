import { type ReactNode, useEffect, useRef, useState } from 'react';
import { goOnToText } from '../besideField.ts';
import { cn } from '../cn.ts';
import { Modal } from '../dialog/Modal.tsx';
import { ComingFiles } from './comingFiles.ts';
import { MarkdownEditor, type MarkdownEditorProps } from './MarkdownEditor.tsx';
import { SourceEditor } from './SourceEditor.tsx';

type CellProps =
  'tableMode' | 'cellBackgroundColor' | 'onCellBackgroundColorChange' | 'cellTextCentered' | 'onCellTextCenteredChange';

interface MarkdownEditorWithModesProps extends Omit<MarkdownEditorProps, CellProps | 'onBlur'> {
  onBlur?: () => void;
  title?: ReactNode;
  /** edits the Markdown source as plain text */
  showRaw?: boolean;
  /** shows the editor in a large dialog, not in place */
  popoutOpen?: boolean;
  onPopoutOpenChange?: (open: boolean) => void;
  modalTestId?: string;
  modalGrowHorizontal?: boolean;
  /** Another height than the usual one, in place. */
  areaClassName?: string;
}

const textIn = (frame: Element | null) => frame?.querySelector<HTMLElement>('[contenteditable=true], textarea');

/** The note editor with a title, a mode for the Markdown source, and a dialog that gives it more room. */
export function MarkdownEditorWithModesControlled({
  title,
  showRaw,
  popoutOpen = false,
  onPopoutOpenChange,
  modalTestId = 'markdown-editor',
  modalGrowHorizontal = true,
  areaClassName,
  onBlur,
  ...editor
}: MarkdownEditorWithModesProps) {
  const frame = useRef<HTMLDivElement>(null);
  // The dialog has another editor.
  const [comingFiles] = useState(() => new ComingFiles());
  const wasPoppedOut = useRef(popoutOpen);
  useEffect(() => {
    const isBack = wasPoppedOut.current && !popoutOpen;
    wasPoppedOut.current = popoutOpen;
    if (!isBack) return;
    // The button that opened the dialog was drawn anew with the editor: one goes on writing in place.
    const timer = setTimeout(() => {
      if (document.activeElement === document.body) textIn(frame.current)?.focus();
    }, 100);
    return () => clearTimeout(timer);
  }, [popoutOpen]);

  const blur = () => onBlur?.();
  const content = (
    <div ref={frame} className="flex h-full min-h-0 flex-col">
      <div className="contents" onFocusCapture={(event) => goOnToText(event, textIn(frame.current))}>
        {title}
      </div>
      <div
        className={cn(
          'min-h-0',
          popoutOpen ? 'flex-1' : showRaw ? 'h-60' : 'h-72 max-h-[36vh]',
          !popoutOpen && areaClassName,
        )}
      >
        {showRaw ? (
          <SourceEditor
            value={editor.markdown}
            readOnly={editor.readOnly}
            className={editor.className}
            onChange={editor.onChange}
            onBlur={blur}
          />
        ) : (
          <MarkdownEditor comingFiles={comingFiles} {...editor} onBlur={blur} />
        )}
      </div>
    </div>
  );
  if (!popoutOpen) return content;
  return (
    <Modal
      open
      onClose={() => onPopoutOpenChange?.(false)}
      label={typeof title === 'string' ? title : 'Note'}
      showCloseButton
      testid={modalTestId}
      modalGrowHorizontal={modalGrowHorizontal}
      modalClassNames="h-[80vh] w-[80vw]"
    >
      {content}
    </Modal>
  );
}
