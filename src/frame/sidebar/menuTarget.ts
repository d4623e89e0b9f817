import { hasRequiredRoles } from '../base/loginChecks.ts';
import { mayOpen } from '../mayOpen.ts';
import type { MenuEntry } from '../menu.ts';

/** The first screen below the entries that the person may open. */
function firstOpen(entries: readonly MenuEntry[]): string | undefined {
  for (const { link = '', restrictToRoles, isactive, children = [] } of entries) {
    if (!isactive || !hasRequiredRoles(restrictToRoles)) continue;
    const found = link && mayOpen(link) ? link : firstOpen(children);
    if (found) return found;
  }
  return undefined;
}

/**
 * Where a click on the entry leads: to its own screen, or to the first of its children's where the person's role may
 * open only those. `visible` are the children that the person sees.
 */
export function menuTarget({ href, link }: MenuEntry, visible: readonly MenuEntry[]): string {
  const own = href || link || '';
  return !own || mayOpen(own) ? own : (firstOpen(visible) ?? own);
}
