/*
 * Puts a conversation together: the messages, below them a notice when the reply is missing or
 * some questions to start with, and the field for the next text. It holds no state of its own;
 * messages, flags and actions come from the caller.
 */
import { Button } from '../../ui/Button.tsx';
import { RotateCcw } from '../../ui/icons.ts';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import { ChatComposer } from './ChatComposer.tsx';
import { ChatMessageList } from './ChatMessageList.tsx';
import type { ChatMessage } from './messages.ts';

const starters = [
  'What are you able to do?',
  'Show me all events in the past month',
  'Show me the last sessions in the past month',
];

interface ChatConversationProps {
  /** Nothing before the first question. */
  threadId?: string;
  messages: readonly ChatMessage[];
  /** An answer is on its way. */
  isPending?: boolean;
  /** Nothing can be asked now. */
  isBusy: boolean;
  /**
   * Has to reject when the text is not taken, because the composer then puts it back into its
   * field. A starter ignores the rejection: its button is there to press again as long as there
   * are no messages.
   */
  submit: (text: string) => Promise<unknown>;
  retry?: () => void;
}

export function ChatConversation({
  threadId,
  messages,
  isPending = false,
  isBusy,
  submit,
  retry,
}: ChatConversationProps) {
  // A question that stands last with no answer on its way has failed. Without messages there is no
  // last one, so this notice and the starters never show together.
  const hasFailed = !isPending && messages.at(-1)?.role === 'user';
  return (
    <>
      <ChatMessageList messages={messages} isPending={isPending} />
      {hasFailed && (
        <div className="px-3 pb-2">
          <WarningMessage condensed isFullWidth>
            <span className="flex items-center gap-3">
              The reply did not finish.
              <Button condensed icon={RotateCcw} onClick={retry}>
                Retry
              </Button>
            </span>
          </WarningMessage>
        </div>
      )}
      {!messages.length && (
        <div className="flex flex-wrap justify-center gap-2 px-3 pb-3">
          {starters.map((text) => (
            <Button key={text} disabled={isBusy} onClick={() => void submit(text).catch(() => {})}>
              {text}
            </Button>
          ))}
        </div>
      )}
      <ChatComposer threadId={threadId} isBusy={isBusy} submit={submit} />
    </>
  );
}
