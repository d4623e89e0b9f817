/*
 * Draws one comment of an issue with its author, its time and its content. A comment with files
 * shows its text unformatted above a grid of attachments, and one without files is drawn as
 * Markdown. The remove button appears only on the person's own comments and leaves the removal
 * itself to the caller.
 */
import { memo } from 'react';
import { notNullish } from '../../domain/guards.ts';
import { readableDayCommaTime } from '../../domain/time.ts';
import { isOwn } from '../../frame/base/loginChecks.ts';
import { IconButton } from '../../ui/Button.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { FileIcon, Minus } from '../../ui/icons.ts';
import { currentAddress } from '../../ui/notes/currentAddress.ts';
import { MarkdownView } from '../../ui/notes/MarkdownView.tsx';
import type { Issue } from '../issue.ts';

/**
 * One entry of the issue's comments, without the null that the list or an entry in it may be.
 */
export type Comment = NonNullable<NonNullable<Issue['comments']>[number]>;

interface IssueCommentProps {
  comment: Comment;
  /**
   * Also gets the article element around the pressed button, so the caller knows which part of the
   * page the comment fills.
   */
  onRemove: (comment: Comment, article: Element | null) => void;
}

/**
 * Through memo a comment is drawn again only if its props or something its hooks watch changes.
 * This helps a long discussion only as long as the caller passes the same onRemove function each
 * time.
 */
export const IssueComment = memo(function IssueComment({ comment, onRemove }: IssueCommentProps) {
  useClock();
  // A missing list counts as empty, and null entries are dropped, so a list of nothing but nulls
  // still leads to the Markdown view.
  const files = (comment.files ?? []).filter(notNullish);
  return (
    <article className="min-w-0 py-2">
      <header className="flex items-center gap-2 text-xs text-muted">
        <span className="min-w-0 flex-1">
          <b className="font-semibold text-strong">{comment.author?.name ?? 'unknown user'}</b>
          {' commented at '}
          {readableDayCommaTime(comment.createdAt)}:
        </span>
        {isOwn(comment.authorID) && (
          <IconButton
            icon={Minus}
            label="Click to remove comment"
            onClick={({ currentTarget }) => onRemove(comment, currentTarget.closest('article'))}
          />
        )}
      </header>
      {files.length ? (
        <IssueCommentWithFiles text={comment.text} files={files} />
      ) : (
        <MarkdownView markdown={comment.text} className="wrap-anywhere" />
      )}
    </article>
  );
});

type Files = NonNullable<NonNullable<Comment['files']>[number]>[];

/** Its text as it was written, since the pictures that it names follow below. */
const IssueCommentWithFiles = ({ text, files }: { text: string | null; files: Files }) => (
  <>
    <p className="whitespace-pre-wrap wrap-anywhere">{text}</p>
    <div className="mt-2 grid grid-cols-3 gap-2">
      {files.map(({ id, name, url, thumbnailUrl }) => (
        <a
          key={id}
          href={currentAddress(url ?? '')}
          target="_blank"
          rel="noopener noreferrer"
          className="grid min-h-16 place-items-center overflow-hidden rounded-sm border border-line bg-surface"
        >
          {thumbnailUrl ? (
            <img src={currentAddress(thumbnailUrl)} alt={name ?? 'Attachment'} className="max-h-40 object-contain" />
          ) : (
            <span className="flex items-center gap-1 p-2 text-xs wrap-anywhere">
              <FileIcon size={14} aria-hidden />
              {name}
            </span>
          )}
        </a>
      ))}
    </div>
  </>
);
