/*
 * Lets one write a comment with images and files, in the panel or in a large window. The text
 * comes from the draft store and goes back there with each change, except for those the editor
 * reports as its own rewrite, so that merely opening it doesn't count as writing. Sending is left
 * to the caller's submit, and the button waits until there is more than blanks, no upload is
 * running and nothing is being sent.
 */
import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { Button, IconButton } from '../../ui/Button.tsx';
import { ExternalLink } from '../../ui/icons.ts';
import { MarkdownEditorWithModesControlled } from '../../ui/notes/MarkdownEditorWithModesControlled.tsx';
import { useImageUploadHandler } from '../../ui/upload/useImageUploadHandler.ts';
import { type CommentDraft, isWritten } from './comment-draft.ts';
import { useFileUploadHandler } from './useFileUploadHandler.ts';

interface NewIssueCommentInputProps {
  draft: CommentDraft;
  /** Another one gives a fresh editor. */
  renderKey: number;
  isSending: boolean;
  submit: () => void;
  onUploadingChange: (isUploading: boolean) => void;
}

export function NewIssueCommentInput(props: NewIssueCommentInputProps) {
  const { draft, renderKey, isSending, submit, onUploadingChange } = props;
  // Follows the whole text, so this component redraws with every letter, while the panel around it
  // doesn't.
  const text = useStore(draft);
  // Neither upload is given the id of a comment, as the comment isn't stored until it is sent.
  const images = useImageUploadHandler({ targetType: 'issueComment', deferTarget: true });
  const files = useFileUploadHandler({ targetType: 'issueComment' });
  const [isPoppedOut, setPoppedOut] = useState(false);
  const isUploading = images.isUploading || files.isUploading;
  // The cleanup reports false when the input goes away in the middle of an upload; without it the
  // form beside it would stay disabled. It also runs whenever onUploadingChange changes, so
  // callers should pass a stable function, such as a state setter.
  useEffect(() => {
    onUploadingChange(isUploading);
    return () => onUploadingChange(false);
  }, [isUploading, onUploadingChange]);
  return (
    <div className="flex flex-col gap-2">
      <MarkdownEditorWithModesControlled
        title={
          <div className="flex items-center justify-between text-xs text-muted">
            New comment
            {!isPoppedOut && (
              <IconButton
                small
                icon={ExternalLink}
                label="Write in a large window"
                onClick={() => setPoppedOut(true)}
              />
            )}
          </div>
        }
        markdown={text}
        onChange={(next, isOwnRewrite) => isOwnRewrite || draft.setState(next)}
        renderKey={renderKey}
        readOnly={isSending}
        imageUploadHandler={images.imageUploadHandler}
        uploadingImages={images.uploadingImages}
        fileUploadHandler={files.fileUploadHandler}
        uploadingFiles={files.uploadingFiles}
        popoutOpen={isPoppedOut}
        onPopoutOpenChange={setPoppedOut}
        modalTestId="issue-comment"
      />
      <Button
        primary
        width="w-full"
        isLoading={isSending}
        disabled={!isWritten(text) || isUploading || isSending}
        onClick={submit}
      >
        Add comment/files
      </Button>
    </div>
  );
}
