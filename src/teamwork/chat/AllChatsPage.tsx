/*
 * Lists the chats from useThreads on a page of their own, each as a link to its conversation, with
 * the time of its update and a menu beside the link. The list is not cut short, and it keeps the
 * order in which the threads come.
 */
import { Link } from 'react-router';
import { chatPaths } from '../../frame/base/paths.ts';
import { DataState } from '../../ui/DataState.tsx';
import { ChatHeading, ChatLayout } from './ChatLayout.tsx';
import { ChatThreadMenu } from './ChatThreadMenu.tsx';
import { ChatThreadTime } from './ChatThreadTime.tsx';
import { NewChatLink } from './NewChatLink.tsx';
import { useThreads } from './useThreads.ts';

export function AllChatsPage() {
  // Undefined threads and an empty array both bring up DataState, which gets the data and the
  // error flag to tell them apart.
  const { data: threads, isError } = useThreads();
  return (
    <ChatLayout>
      <ChatHeading title="All chats">
        <NewChatLink />
      </ChatHeading>
      {!threads?.length && <DataState data={threads} isError={isError} empty="No chats yet" />}
      <ul className="min-h-0 flex-1 divide-y divide-line-soft overflow-y-auto">
        {threads?.map((thread) => (
          <li key={thread._id} className="group flex items-center gap-2 px-4 hover:bg-hover">
            <Link
              to={chatPaths.getThreadIdPath({ threadId: thread._id })}
              className="min-w-0 flex-1 truncate py-2 text-strong hover:text-accent"
            >
              {thread.title || 'New chat'}
            </Link>
            <ChatThreadTime updatedAt={thread.updatedAt} />
            <ChatThreadMenu chatThread={thread} />
          </li>
        ))}
      </ul>
    </ChatLayout>
  );
}
