import { matchPath, useLocation } from 'react-router';
import type { MenuEntry } from '../menu.ts';

function menuEntryOpenState(entry: MenuEntry, path: string) {
  const { href, link = '', children = [], activePaths = [] } = entry;
  const target = href ?? link;
  const fits = (pattern: string) => pattern !== '' && !!matchPath(pattern, path);
  // An entry without children also stands for what lies below its path.
  const standsForMore = !!href && children.length === 0 && href !== '/';
  const isSelfOpen = fits(target) || (standsForMore && fits(`${target}/*`)) || activePaths.some(fits);
  const isChildOpen = children.some((child) => menuEntryOpenState(child, path).isOpen);
  return { isSelfOpen, isChildOpen, isOpen: isSelfOpen || isChildOpen };
}

/** Is the person where the entry leads, or where one of its children does? */
export const useMenuEntryOpenState = (entry: MenuEntry): ReturnType<typeof menuEntryOpenState> =>
  menuEntryOpenState(entry, useLocation().pathname);
