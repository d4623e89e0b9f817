/*
 * Draws the side list of chats: a link to a new one, the first threads in the order in which
 * useThreads gives them, and a link to all when some are left out. The open chat is marked by
 * comparing its id with threadId; without one, no chat is marked.
 */
import { Link } from 'react-router';
import { chatPaths, chatsPaths } from '../../frame/base/paths.ts';
import { cn } from '../../ui/cn.ts';
import { DataState } from '../../ui/DataState.tsx';
import { ChatThreadMenu } from './ChatThreadMenu.tsx';
import { ChatThreadTime } from './ChatThreadTime.tsx';
import { NewChatLink } from './NewChatLink.tsx';
import { useThreads } from './useThreads.ts';

/**
 * With 14 threads all are listed and "View all" is absent; with 15 one is left out and the link
 * appears.
 */
const SHOWN = 14;

/** The last conversations. */
export function ChatThreadList({ threadId }: { threadId?: string }) {
  // DataState shows only while there are no data: threads that are here stay in sight after an
  // error, and an empty list leaves just the link to a new chat.
  const { data: threads, isError } = useThreads();
  return (
    <nav aria-label="Chats" className="flex w-64 shrink-0 flex-col gap-1 overflow-y-auto">
      <NewChatLink />
      {!threads && <DataState data={threads} isError={isError} />}
      <ul>
        {threads?.slice(0, SHOWN).map((thread) => (
          <li
            key={thread._id}
            className={cn(
              'group relative flex items-center rounded-sm hover:bg-hover',
              thread._id === threadId && 'bg-accent-soft',
            )}
          >
            <Link
              to={chatPaths.getThreadIdPath({ threadId: thread._id })}
              aria-current={thread._id === threadId ? 'page' : undefined}
              className="min-w-0 flex-1 px-2 py-1"
            >
              <span className="block truncate text-strong">{thread.title || 'New chat'}</span>
              <ChatThreadTime updatedAt={thread.updatedAt} />
            </Link>
            <ChatThreadMenu chatThread={thread} />
          </li>
        ))}
      </ul>
      {threads && threads.length > SHOWN && (
        <Link to={chatsPaths.getIndexPath()} className="px-2 py-1 text-accent hover:underline">
          View all
        </Link>
      )}
    </nav>
  );
}
