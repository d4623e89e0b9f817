/*
 * Shows the messages in a virtualized list that opens at the last question. A placeholder stands
 * in for an answer until its own message is there. The list scrolls to a new question and once to
 * a new answer, then stays where it is while the text grows. Screen readers hear the answer only
 * when it is complete.
 */
import { useEffect, useRef, useState } from 'react';
import { Virtuoso, type VirtuosoHandle } from 'react-virtuoso';
import { Button } from '../../ui/Button.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { ArrowDown } from '../../ui/icons.ts';
import { ChatMessageItem } from './ChatMessageItem.tsx';
import { type ChatMessage, textOf } from './messages.ts';

interface ChatMessageListProps {
  messages: readonly ChatMessage[];
  /** An answer is on its way. */
  isPending: boolean;
}

const Spacer = () => <div className="h-8" />;
/**
 * Kept outside the component, so that Virtuoso gets the same components at each drawing and does
 * not mount them anew.
 */
const spacers = { Header: Spacer, Footer: Spacer };

/** Stands for an answer of which nothing is here yet. */
const awaited: ChatMessage = { id: 'pending', role: 'assistant', parts: [] };

/** The last question, with its answer below it. */
const lastQuestion = (messages: readonly ChatMessage[]) => ({
  index: Math.max(
    0,
    messages.findLastIndex(({ role }) => role === 'user'),
  ),
  align: 'start' as const,
  offset: -48,
});

export function ChatMessageList({ messages, isPending }: ChatMessageListProps) {
  const list = useRef<VirtuosoHandle>(null);
  const [isAtBottom, setAtBottom] = useState(true);
  // Worked out at the first drawing only: messages that come later don't change where the list
  // opens.
  const [start] = useState(() => lastQuestion(messages));
  const last = messages.at(-1);
  // One pending question makes two items. As soon as the message of the answer is last, the
  // placeholder drops out.
  const items = isPending && last?.role === 'user' ? [...messages, awaited] : messages;
  // An answer without any text yet still counts as thinking, so the dots stay when it takes the
  // place of the placeholder.
  const isThinking = isPending && (last?.role === 'user' || !last || !textOf(last));

  const answerID = last?.role === 'assistant' ? last.id : undefined;
  // Begins with the answer that is there on opening, which therefore causes no scrolling. The
  // effect runs after each drawing and notes a new id before it looks at isAtBottom, so an answer
  // that arrives while the reader is further up doesn't pull the list along later.
  const seen = useRef(answerID);
  useEffect(() => {
    if (!answerID || seen.current === answerID) return;
    seen.current = answerID;
    // A long answer is read from its start: it doesn't run away while it grows.
    if (isAtBottom) list.current?.scrollToIndex({ ...lastQuestion(messages), behavior: 'smooth' });
  });

  if (!items.length) return <Empty text="Ask about your events, sessions and laps." />;
  return (
    <div className="relative min-h-0 flex-1">
      <Virtuoso
        ref={list}
        data={items as ChatMessage[]}
        computeItemKey={(_, { id }) => id}
        alignToBottom
        initialTopMostItemIndex={start}
        components={spacers}
        atBottomStateChange={setAtBottom}
        // Whoever has just asked wants to see it, wherever the list was.
        followOutput={(isBelow) => ((last?.role === 'user' || (isBelow && isThinking)) && 'smooth') || false}
        itemContent={(index, message) => (
          <div className="px-4 py-2">
            <ChatMessageItem message={message} isThinking={isThinking && index === items.length - 1} />
          </div>
        )}
      />
      {!isAtBottom && (
        <Button
          icon={ArrowDown}
          aria-label="Scroll to end"
          toolTip="Scroll to end"
          className="absolute bottom-3 left-1/2 size-8 -translate-x-1/2 rounded-full bg-raised p-0 shadow-float"
          onClick={() => list.current?.scrollToIndex({ index: 'LAST', align: 'end', behavior: 'smooth' })}
        />
      )}
      <div aria-live="polite" aria-busy={isPending} className="sr-only">
        {!isPending && answerID && last && textOf(last)}
      </div>
    </div>
  );
}
