import { Tabs as Base } from '@base-ui/react/tabs';
import { type ComponentProps, type MouseEvent, useRef } from 'react';
import { Outlet, useHref, useLocation, useNavigate } from 'react-router';
import { CustomTooltipWrapper } from './CustomTooltipWrapper.tsx';
import { cn } from './cn.ts';
import { isUnfinished } from './isUnfinished.ts';
import { type TabSize, tabLook } from './Tabs.tsx';

type NavigatorTab = { name: string; link: string; toolTip?: string };

type TabNavigatorProps = Omit<ComponentProps<typeof Base.Root>, 'className'> & {
  tabs: NavigatorTab[];
  tabSize?: TabSize;
  hideSeparator?: boolean;
  direction?: 'vertical';
  wrap?: boolean;
  /** One step back leaves the page with all its tabs, where they share a form. */
  replace?: boolean;
};

const pathOf = (link: string) => link.split(/[?#]/)[0].replace(/\/+$/, '');

/** The tab whose page is open: its own address or, the longest first, one above the current. */
function activeTab(tabs: NavigatorTab[], pathname: string) {
  const matches = tabs.filter(({ link }) => `${pathname}/`.startsWith(`${pathOf(link)}/`));
  return matches.sort((a, b) => pathOf(b.link).length - pathOf(a.link).length)[0];
}

/** Beside another vertical bar, a narrow window has no room for a second one: it lies above its page. */
const withinOther = {
  root: 'max-lg:in-data-beside:flex-col',
  list: 'max-lg:in-data-beside:flex-row max-lg:in-data-beside:flex-wrap max-lg:in-data-beside:border-r-0 max-lg:in-data-beside:border-b max-lg:in-data-beside:mb-2',
};

/** A bar of tabs, each of which opens a nested page; the page shows below, or beside a vertical bar. */
export function TabNavigator({ tabs, tabSize, hideSeparator, direction, wrap, replace, ...group }: TabNavigatorProps) {
  const { pathname } = useLocation();
  const navigate = useNavigate();
  // A click also brings the focus, and would open the page twice.
  const isPressed = useRef(false);
  const content = useRef<HTMLDivElement>(null);
  const vertical = direction === 'vertical';
  const sorted = tabs.toSorted((a, b) => a.name.localeCompare(b.name));
  return (
    <Base.Root
      value={activeTab(sorted, pathname)?.link ?? null}
      onValueChange={(link, { event }) => {
        if (event.type.startsWith('focus') && isPressed.current) return;
        if (replace && isUnfinished(content.current)) return;
        navigate(link, { replace });
      }}
      orientation={vertical ? 'vertical' : 'horizontal'}
      className={cn('flex min-h-0 flex-1 flex-col', vertical && 'flex-row', vertical && withinOther.root)}
      {...group}
    >
      <Base.List
        id="tab-list-parent"
        activateOnFocus
        onPointerDownCapture={() => {
          isPressed.current = true;
        }}
        onKeyDownCapture={() => {
          isPressed.current = false;
        }}
        className={cn(
          'flex shrink-0',
          !hideSeparator && 'border-b border-line',
          wrap && 'flex-wrap justify-center',
          vertical && 'flex-col border-r border-b-0 border-line',
          vertical && withinOther.list,
        )}
      >
        {sorted.map((tab) => (
          <CustomTooltipWrapper key={tab.name} content={tab.toolTip} className="flex">
            <LinkTab tab={tab} size={tabSize} vertical={vertical} />
          </CustomTooltipWrapper>
        ))}
      </Base.List>
      <div ref={content} data-beside={vertical || undefined} id="tab-content-parent" className="min-h-0 min-w-0 flex-1">
        <Outlet />
      </div>
    </Base.Root>
  );
}

function LinkTab({ tab, size, vertical }: { tab: NavigatorTab; size?: TabSize; vertical: boolean }) {
  const href = useHref(tab.link);
  return (
    <Base.Tab
      value={tab.link}
      nativeButton={false}
      data-testid={`${tab.name}-tab-option`}
      className={cn(tabLook(size), vertical && 'justify-start')}
      // A plain click is the group's; with a key held down the browser opens the link elsewhere.
      onClick={(event: MouseEvent) => event.ctrlKey || event.metaKey || event.shiftKey || event.preventDefault()}
      render={<a href={href} />}
    >
      {tab.name}
    </Base.Tab>
  );
}
