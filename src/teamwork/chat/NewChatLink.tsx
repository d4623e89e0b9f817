/*
 * Draws a link to the page for a new chat, but only for somebody whom `mayOpen` lets onto that
 * page.
 */
import { Link } from 'react-router';
import { chatPaths } from '../../frame/base/paths.ts';
import { mayOpen } from '../../frame/mayOpen.ts';
import { Plus } from '../../ui/icons.ts';

export const NewChatLink = () =>
  mayOpen(chatPaths.getIndexPath()) && (
    <Link
      to={chatPaths.getIndexPath()}
      className="inline-flex h-7 shrink-0 items-center gap-1.5 rounded-sm border border-line bg-surface px-3 font-medium hover:bg-hover"
    >
      <Plus size={14} aria-hidden />
      New chat
    </Link>
  );
