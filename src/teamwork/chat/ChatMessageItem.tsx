/*
 * Draws one message of a chat: moving dots while its answer is awaited, a question as plain text,
 * and the text parts of an answer as Markdown.
 */
import { memo } from 'react';
import { MarkdownView } from '../../ui/notes/MarkdownView.tsx';
import { type ChatMessage, textOf } from './messages.ts';

/**
 * Delays in milliseconds, so that the dots bounce one after the other. They are the keys, too, and
 * must differ.
 */
const dots = [0, 150, 300];

export const Thinking = () => (
  <p className="flex items-center gap-1 text-muted">
    {dots.map((delay) => (
      <span
        key={delay}
        aria-hidden
        className="size-1.5 animate-bounce rounded-full bg-current"
        style={{ animationDelay: `${delay}ms` }}
      />
    ))}
    <span className="ml-1">Thinking…</span>
  </p>
);

/** While an answer grows, only its own message is drawn again. */
export const ChatMessageItem = memo(function ChatMessageItem({
  message,
  isThinking,
}: {
  /**
   * memo compares by identity: a message that has grown must come as a new object.
   */
  message: ChatMessage;
  isThinking: boolean;
}) {
  if (isThinking) return <Thinking />;
  if (message.role === 'user')
    return (
      <p className="ml-auto w-fit max-w-4/5 rounded-md bg-accent-soft px-3 py-2 whitespace-pre-wrap text-strong wrap-anywhere">
        {textOf(message)}
      </p>
    );
  return message.parts.map(
    (part, index) => part.type === 'text' && <MarkdownView key={index} isForeign markdown={part.text} />,
  );
});
