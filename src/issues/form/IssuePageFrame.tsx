import { type ReactNode, type RefObject, useImperativeHandle, useState } from 'react';
import { useFormContext } from 'react-hook-form';
import { FullPageForm } from '../../ui/older-form/FullPageForm.tsx';
import { IssueDiscussionPanel } from '../discussion/IssueDiscussionPanel.tsx';
import type { Issue, IssueValues } from '../issue.ts';
import { IssueForm } from './IssueForm.tsx';

interface IssuePageFrameProps {
  title: string;
  /** What is stored already; a new issue has none. */
  issue?: Issue;
  initialValues: IssueValues;
  onSubmit: (values: IssueValues) => Promise<unknown>;
  onClose?: () => void;
  /** The comment that is being written. */
  comment: string;
  setComment: (text: string) => void;
  addComment: (text: string) => Promise<unknown>;
  /** Gives the form's values at any time. */
  form?: RefObject<(() => IssueValues) | null>;
  /** Above the form. */
  children?: ReactNode;
}

/** The form of an issue, and its discussion beside it. */
export function IssuePageFrame(props: IssuePageFrameProps) {
  const { title, issue, initialValues, onSubmit, onClose, comment, setComment, addComment, form, children } = props;
  const [isUploading, setUploading] = useState(false);
  return (
    <div className="flex items-start gap-3">
      <FullPageForm<IssueValues>
        title={title}
        backButton
        stickyFooter
        denyNavigationWhenUnsavedChanges
        isDirtyExternal={!!comment.trim()}
        disabled={isUploading}
        disabledTooltip={isUploading ? 'Please wait for file upload to complete' : undefined}
        className="@container max-w-none min-w-0 flex-1"
        validateOnBlur={false}
        initialValues={initialValues}
        onSubmit={onSubmit}
        onClose={onClose}
      >
        {form && <ValuesTo form={form} />}
        {children}
        <IssueForm issue={issue} />
      </FullPageForm>
      <IssueDiscussionPanel
        issue={issue}
        text={comment}
        setText={setComment}
        addComment={addComment}
        onUploadingChange={setUploading}
      />
    </div>
  );
}

function ValuesTo({ form }: Required<Pick<IssuePageFrameProps, 'form'>>) {
  const { getValues } = useFormContext<IssueValues>();
  useImperativeHandle(form, () => getValues);
  return null;
}
