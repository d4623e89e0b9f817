/*
 * Renders groups of links as a navigation landmark. It keeps no state: `NavLink` compares each
 * link with the current location, and the active one gets the accent colours.
 */
import { NavLink } from 'react-router';
import { cn } from '../../ui/cn.ts';

interface TyreManagerTabsProps {
  /** Names the landmark. */
  label: string;
  /**
   * A group without a label has no heading and is keyed by its position. Labels must differ
   * between groups, and links within a group, since they serve as React keys. From the second
   * group on, a line sets it apart.
   */
  groups: readonly { label?: string; tabs: readonly { name: string; link: string }[] }[];
}

/** Links to the pages of one manager, in groups. */
export const TyreManagerTabs = ({ label, groups }: TyreManagerTabsProps) => (
  <nav aria-label={label} className="flex min-w-0 flex-wrap items-center gap-x-3 gap-y-1">
    {groups.map((group, index) => (
      <div
        key={group.label ?? index}
        className={cn('flex flex-wrap items-center gap-1', index > 0 && 'border-l border-line pl-3')}
      >
        {group.label && (
          <span className="mr-1 text-2xs font-semibold tracking-wide text-muted uppercase">{group.label}</span>
        )}
        {group.tabs.map(({ name, link }) => (
          <NavLink
            key={link}
            to={link}
            className={({ isActive }) =>
              cn(
                'inline-flex h-6 items-center rounded-sm border border-transparent px-2 font-medium whitespace-nowrap text-muted hover:bg-hover hover:text-strong',
                isActive && 'border-line bg-raised text-accent hover:bg-raised hover:text-accent',
              )
            }
          >
            {name}
          </NavLink>
        ))}
      </div>
    ))}
  </nav>
);
