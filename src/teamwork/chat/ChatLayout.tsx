import type { ReactNode } from 'react';
import { PageTitleHeader } from '../../ui/PageTitleHeader.tsx';
import { ChatThreadList } from './ChatThreadList.tsx';

/** The frame of all screens with the assistant. */
export const ChatLayout = ({ threadId, children }: { threadId?: string; children: ReactNode }) => (
  <div className="flex h-full flex-col gap-2">
    <PageTitleHeader title="AI Chat" />
    <div className="flex min-h-0 flex-1 gap-2">
      <ChatThreadList threadId={threadId} />
      <div className="flex min-w-0 flex-1 flex-col rounded-sm border border-line bg-page">{children}</div>
    </div>
  </div>
);

/** The head of what stands in the frame. */
export const ChatHeading = ({ title, children }: { title: string; children?: ReactNode }) => (
  <header className="flex h-10 shrink-0 items-center gap-2 border-b border-line-soft px-4">
    <h2 className="min-w-0 flex-1 truncate text-md font-semibold text-strong" title={title}>
      {title}
    </h2>
    {children}
  </header>
);
