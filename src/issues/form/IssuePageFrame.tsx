/*
 * Sets the issue form and its discussion side by side and connects the two. They share the draft
 * and the upload state: a written comment counts as an unsaved change of the form, and a running
 * upload disables it. Saving the issue and storing a comment are separate ways out, both supplied
 * by the caller, who also gets hold of the form through a ref.
 */
import { type ReactNode, type RefObject, useImperativeHandle, useState } from 'react';
import { type UseFormReturn, useFormContext } from 'react-hook-form';
import { useStore } from 'zustand';
import { FullPageForm } from '../../ui/stateful-form/FullPageForm.tsx';
import type { StatefulFormProps } from '../../ui/stateful-form/StatefulForm.tsx';
import { type CommentDraft, isWritten } from '../discussion/comment-draft.ts';
import { IssueDiscussionPanel } from '../discussion/IssueDiscussionPanel.tsx';
import type { Issue, IssueValues } from '../issue.ts';
import { IssueForm } from './IssueForm.tsx';
import { issueRules } from './issue-values.ts';

interface IssuePageFrameProps {
  title: string;
  /** What is stored already; a new issue has none. */
  issue?: Issue;
  initialValues: IssueValues;
  onSubmit: StatefulFormProps<IssueValues>['onSubmit'];
  onSaved?: () => void;
  /** It is being stored already. */
  disabled?: boolean;
  onClose?: () => void;
  /**
   * Owned by the caller, so the text outlives the discussion panel when discussionKey mounts that
   * anew.
   */
  draft: CommentDraft;
  addComment: (text: string) => Promise<unknown>;
  /** Another one begins the discussion anew, after its comment was taken from the draft. */
  discussionKey?: number;
  /** Takes the form, for what happens beside it. */
  form: RefObject<UseFormReturn<IssueValues> | null>;
  /** Above the form. */
  children?: ReactNode;
}

/** The form of an issue, and its discussion beside it. */
export function IssuePageFrame(props: IssuePageFrameProps) {
  const { title, issue, initialValues, onSubmit, onSaved, onClose, draft, addComment, form, children } = props;
  // Set by the comment input through the panel. The setter keeps its identity, so the input's
  // effect doesn't run again at each redraw.
  const [isUploading, setUploading] = useState(false);
  // Selects a yes or no instead of the text: typing "a" into an empty draft redraws the page once,
  // going on to "ab" doesn't.
  const isCommentWritten = useStore(draft, isWritten);
  return (
    <div className="flex items-start gap-3">
      <FullPageForm<IssueValues>
        title={title}
        backButton
        stickyFooter
        denyNavigationWhenUnsavedChanges
        isDirtyExternal={isCommentWritten}
        disabled={isUploading || props.disabled}
        disabledTooltip={isUploading ? 'Please wait for file upload to complete' : undefined}
        className="@container max-w-none min-w-0 flex-1"
        validateOnBlur={false}
        initialValues={initialValues}
        mergeRules={issueRules}
        onSubmit={onSubmit}
        onSaved={onSaved}
        onClose={onClose}
      >
        <FormTo form={form} />
        {children}
        <IssueForm issue={issue} />
      </FullPageForm>
      <IssueDiscussionPanel
        key={props.discussionKey}
        issue={issue}
        draft={draft}
        addComment={addComment}
        onUploadingChange={setUploading}
      />
    </div>
  );
}

/**
 * Draws nothing. It has to stand inside FullPageForm, because the form's context can't be read in
 * IssuePageFrame, which is outside it.
 */
function FormTo({ form }: Pick<IssuePageFrameProps, 'form'>) {
  const own = useFormContext<IssueValues>();
  // The ref is filled when the form is mounted and set back to null when it goes, so callers must
  // expect null.
  useImperativeHandle(form, () => own);
  return null;
}
