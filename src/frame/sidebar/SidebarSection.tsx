/*
 * Renders a titled group of sidebar entries that a click on the title folds away, leaving out
 * those that the person's roles don't allow.
 */
import { useState } from 'react';
import { ChevronDown, ChevronRight } from '../../ui/icons.ts';
import { hasRequiredRoles } from '../base/loginChecks.ts';
import type { MenuSection } from '../menu.ts';
import { SidebarItem } from './SidebarItem.tsx';

type SidebarSectionProps = { section: MenuSection; collapsed: boolean };

export function SidebarSection({ section: { name, children }, collapsed }: SidebarSectionProps) {
  const [folded, setFolded] = useState(false);
  const items = children
    .filter(({ restrictToRoles }) => hasRequiredRoles(restrictToRoles))
    .map((entry) => <SidebarItem key={entry.name} entry={entry} collapsed={collapsed} />);
  // Without a title there is nothing to unfold with, so the collapsed sidebar shows the items even
  // of a folded section. The folded state is kept meanwhile and applies again once the sidebar
  // widens.
  if (collapsed) return <div className="mt-2 border-t border-line pt-2">{items}</div>;
  const Chevron = folded ? ChevronRight : ChevronDown;
  return (
    <div className="mt-2">
      <button
        type="button"
        aria-expanded={!folded}
        onClick={() => setFolded(!folded)}
        className="flex h-6 w-full items-center justify-between px-3 text-2xs font-medium tracking-wider text-muted uppercase outline-offset-[-2px] hover:text-strong"
      >
        {name}
        <Chevron size={12} aria-hidden />
      </button>
      {!folded && items}
    </div>
  );
}
