/*
 * Shows one chat, or an empty one when the address holds no thread id. The first question of a new
 * chat creates the thread, puts its conversation into the shared map and only then changes the
 * page. The thread's page therefore finds a conversation that is already going on and can draw it
 * before its own query has answered. Stored messages and the running conversation are reconciled
 * by `conversationOf`.
 */
import { useChat } from '@ai-sdk/react';
import { useLayoutEffect, useMemo, useRef } from 'react';
import { useParams } from 'react-router';
import { useChatThreadQuery } from '../../api/generated/operations/ChatThread.ts';
import { useCreateChatThreadMutation } from '../../api/generated/operations/CreateChatThread.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import { chatPaths } from '../../frame/base/paths.ts';
import { moveDraft } from '../../frame/useDraft.ts';
import { DataState } from '../../ui/DataState.tsx';
import { useLeavePage } from '../../ui/useLeavePage.ts';
import { draftOf } from './ChatComposer.tsx';
import { ChatConversation } from './ChatConversation.tsx';
import { ChatHeading, ChatLayout } from './ChatLayout.tsx';
import type { Conversation } from './Conversation.ts';
import { conversationGoingOn, conversationOf } from './conversations.ts';
import { fromStored } from './messages.ts';
import { NewChatLink } from './NewChatLink.tsx';
import { useThreads } from './useThreads.ts';

export function ChatThreadPage() {
  const { threadId } = useParams();
  const title = useThreads().data?.find(({ _id }) => _id === threadId)?.title;
  // The key mounts a fresh Thread for each id, so nothing held for one chat carries over to the
  // next.
  return (
    <ChatLayout threadId={threadId}>
      <ChatHeading title={title || 'New chat'} />
      {threadId ? <Thread key={threadId} id={threadId} /> : <NewChat />}
    </ChatLayout>
  );
}

/** The thread is made with the first question, which is on its way before its page opens. */
function NewChat() {
  const leave = useLeavePage();
  const create = useWrite({
    useMutation: useCreateChatThreadMutation,
    failed: 'Unable to start a chat',
    refresh: ['MyChatThreads'],
  });
  // Undefined until a thread exists. A ref, because the cleanup below must read the newest value
  // and not that of the first render.
  const made = useRef<string>(undefined);
  // Who types on does so in the chat that opens. Letters also come between the way there and its first drawing.
  const takeDraftAlong = () => made.current && moveDraft(draftOf(), draftOf(made.current));
  // The cleanup moves letters typed after the move in `submit`. If no thread was made,
  // `made.current` is unset and the draft stays where it is.
  useLayoutEffect(() => () => void takeDraftAlong(), []);
  async function submit(text: string) {
    const id = (await create({ text })).createChatThread?._id;
    if (!id) throw new Error('The server has given no id for the chat.');
    // Must come before `leave`: this registers the conversation under its id, where the next page
    // looks for it.
    conversationOf(id, []).ask(text);
    made.current = id;
    takeDraftAlong();
    leave(chatPaths.getThreadIdPath({ threadId: id }));
  }
  return <ChatConversation messages={[]} isBusy={create.isPending} submit={submit} />;
}

/**
 * Compares the exact text of the reason, so any other failure counts as an error and not as a
 * missing chat.
 */
const isMissing = (error: unknown) => reasonOf(error) === 'Thread not found';

function Thread({ id }: { id: string }) {
  const { data, isError, error } = useChatThreadQuery(
    { id },
    {
      select: ({ chatThread }) => chatThread,
      gcTime: 0,
      meta: { isNotStored: true },
      // `tries` starts at 0, so a failure is followed by up to three more attempts, while a
      // missing thread is not asked for again.
      retry: (tries, error) => !isMissing(error) && tries < 3,
    },
  );
  // Without data, only a conversation already in the map can show. With data the two are compared:
  // an idle one with 4 messages stays against 4 stored ones, but is replaced when the server has
  // 5.
  const conversation = useMemo(
    () => (data ? conversationOf(id, fromStored(data.messages)) : conversationGoingOn(id)),
    [id, data],
  );
  // Stands before the checks below, so a chat going on here stays visible while its query is
  // loading or has failed.
  if (conversation) return <GoingOn conversation={conversation} />;
  // `null` is an answer without a thread; `undefined` means that there is no answer yet, which
  // falls through to DataState.
  if (data === null || isMissing(error))
    return (
      <div className="flex flex-1 flex-col items-center justify-center gap-3 text-muted">
        Chat not found.
        <NewChatLink />
      </div>
    );
  return <DataState data={undefined} isError={isError} />;
}

/** ms between two drawings of an answer that grows */
const PACE = 50;

function GoingOn({ conversation }: { conversation: Conversation }) {
  const { messages, status } = useChat({ chat: conversation.chat, experimental_throttle: PACE });
  const isPending = status === 'submitted' || status === 'streaming';
  // `submit` resolves as soon as the question is handed over and doesn't wait for the answer;
  // `isBusy` covers that time.
  return (
    <ChatConversation
      threadId={conversation.chat.id}
      messages={messages}
      isPending={isPending}
      isBusy={isPending}
      submit={async (text) => conversation.ask(text)}
      retry={() => conversation.retry()}
    />
  );
}
