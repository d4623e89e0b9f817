/*
 * Shows an issue's stored comments in a collapsible side panel, with an input for a new one below
 * them and a question before one is removed. The text being written isn't held here but in the
 * draft store passed in: the input writes to it, and submit reads it from there and hands it to
 * addComment. Sending changes a key that gives the input a fresh editor, then scrolls to the
 * newest comment. Whether an upload is running goes straight from the input to the caller, which
 * can hold back its form meanwhile.
 */
import { useCallback, useRef, useState } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { useRowDialogs } from '../../records/useRowDialogs.tsx';
import { IconButton } from '../../ui/Button.tsx';
import { cn } from '../../ui/cn.ts';
import { ChevronLeft, ChevronRight } from '../../ui/icons.ts';
import { lazily } from '../../ui/lazily.tsx';
import { useIssueChoices } from '../form/useIssueChoices.ts';
import type { Issue } from '../issue.ts';
import type { CommentDraft } from './comment-draft.ts';
import { type Comment, IssueComment } from './IssueComment.tsx';
import { RemoveCommentModal, type RemovedComment } from './RemoveCommentModal.tsx';

// The editor is larger than all the rest of the page.
const room = <div className="h-88" />;
/**
 * The same room also stands in while the form's choices are loading, so the panel keeps its layout
 * from the one wait to the next.
 */
const NewIssueCommentInput = lazily(() => import('./NewIssueCommentInput.tsx'), 'NewIssueCommentInput', room);

/**
 * Made once, outside the component, so that useRowDialogs gets the same object at every render.
 */
const removal = { DeleteConfirmation: RemoveCommentModal };

interface IssueDiscussionPanelProps {
  issue?: Issue;
  draft: CommentDraft;
  addComment: (text: string) => Promise<unknown>;
  onUploadingChange: (isUploading: boolean) => void;
}

/** What people say about an issue, beside its form. A comment is stored at once. */
export function IssueDiscussionPanel({ issue, draft, addComment, onUploadingChange }: IssueDiscussionPanelProps) {
  // Collapsing hides the content but leaves it mounted, so the editor and a running upload survive
  // it.
  const [isOpen, setOpen] = useState(true);
  const [isSending, setSending] = useState(false);
  // Goes from 0 to 1 after the first comment sent, and up by one with each further one. The input
  // compares nothing itself; it passes the number on to the editor.
  const [renderKey, setRenderKey] = useState(0);
  // The form comes first: the editor's code keeps the page busy for a moment.
  const { isLoading: isFormWaiting } = useIssueChoices();
  const end = useRef<HTMLDivElement>(null);
  const input = useRef<HTMLDivElement>(null);
  // A new issue has no list, and a stored list may have null entries; the rendering below relies
  // on both being gone.
  const comments = (issue?.comments ?? []).filter(notNullish);
  const issueID = issue?._id ?? '';
  const { onDelete, dialogs } = useRowDialogs<RemovedComment>(removal);
  const askToRemove = useCallback(
    (comment: Comment, article: Element | null) => onDelete?.({ comment, issueID, article }),
    [onDelete, issueID],
  );

  // The draft is emptied after addComment has resolved, not before. A rejection jumps to the
  // catch, past the emptying, the new key and the scrolling, so one can simply press again.
  async function submit() {
    setSending(true);
    try {
      await addComment(draft.getState());
      draft.setState('');
      setRenderKey((key) => key + 1);
      // The stored comment and the fresh editor need a moment to be drawn; looked up at once, the
      // editable element could still be the old one. The panel may have been closed within these
      // 200 ms, hence the check of the ref.
      setTimeout(() => {
        if (!end.current) return;
        end.current.scrollIntoView({ block: 'end' });
        // The button can't be pressed again before something is written, and so has lost the focus.
        const hasLostFocus = document.activeElement === document.body;
        if (hasLostFocus) input.current?.querySelector<HTMLElement>('[contenteditable=true]')?.focus();
      }, 200);
    } catch {
      // It has been said why, and the text is still there.
    } finally {
      // Runs after a failure too; otherwise the editor would stay read-only and the button
      // disabled.
      setSending(false);
    }
  }
  return (
    <aside
      aria-label="Discussion"
      className={cn(
        'sticky -top-2 -my-2 -mr-2 flex h-screen flex-col border-l border-line bg-surface print:static print:h-auto',
        isOpen ? 'w-168 max-w-[max(42%,17rem)] shrink-0' : 'w-12 shrink-0',
      )}
    >
      <div className="flex h-10 shrink-0 items-center gap-2 px-3">
        <IconButton
          icon={isOpen ? ChevronRight : ChevronLeft}
          label={isOpen ? 'Collapse discussion' : 'Expand discussion'}
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
        {isOpen && <h2 className="text-md font-semibold text-strong">Discussion</h2>}
      </div>
      <div className="flex min-h-0 flex-1 flex-col" hidden={!isOpen}>
        <div className="min-h-0 flex-1 divide-y divide-line-soft overflow-y-auto px-3">
          {comments.map((comment) => (
            <IssueComment key={comment._id} comment={comment} onRemove={askToRemove} />
          ))}
          {!comments.length && <p className="text-muted">No comments yet.</p>}
          <div ref={end} />
        </div>
        <div ref={input} className="shrink-0 border-t border-line p-3">
          {isFormWaiting ? (
            room
          ) : (
            <NewIssueCommentInput
              draft={draft}
              renderKey={renderKey}
              isSending={isSending}
              onUploadingChange={onUploadingChange}
              submit={() => void submit()}
            />
          )}
        </div>
      </div>
      {dialogs}
    </aside>
  );
}
