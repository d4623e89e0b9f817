import { type ReactNode, type RefObject, useImperativeHandle, useState } from 'react';
import { useFormContext } from 'react-hook-form';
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
  onClose?: () => void;
  draft: CommentDraft;
  addComment: (text: string) => Promise<unknown>;
  /** Gives the form's values at any time. */
  form?: RefObject<(() => IssueValues) | null>;
  /** Above the form. */
  children?: ReactNode;
}

/** The form of an issue, and its discussion beside it. */
export function IssuePageFrame(props: IssuePageFrameProps) {
  const { title, issue, initialValues, onSubmit, onClose, draft, addComment, form, children } = props;
  const [isUploading, setUploading] = useState(false);
  const isCommentWritten = useStore(draft, isWritten);
  return (
    <div className="flex items-start gap-3">
      <FullPageForm<IssueValues>
        title={title}
        backButton
        stickyFooter
        denyNavigationWhenUnsavedChanges
        isDirtyExternal={isCommentWritten}
        disabled={isUploading}
        disabledTooltip={isUploading ? 'Please wait for file upload to complete' : undefined}
        className="@container max-w-none min-w-0 flex-1"
        validateOnBlur={false}
        initialValues={initialValues}
        mergeRules={issueRules}
        onSubmit={onSubmit}
        onClose={onClose}
      >
        {form && <ValuesTo form={form} />}
        {children}
        <IssueForm issue={issue} />
      </FullPageForm>
      <IssueDiscussionPanel issue={issue} draft={draft} addComment={addComment} onUploadingChange={setUploading} />
    </div>
  );
}

function ValuesTo({ form }: Required<Pick<IssuePageFrameProps, 'form'>>) {
  const { getValues } = useFormContext<IssueValues>();
  useImperativeHandle(form, () => getValues);
  return null;
}
