import { useEffect, useState } from 'react';
import type { SelectionScope } from '../../analysis/dashboard-tab.ts';

const marked = (scope: SelectionScope) => document.querySelectorAll<HTMLElement>(`[data-setup-scope=${scope}]`);

/**
 * Two setups beside each other scroll together: the one under the pointer takes the other along. Gives the function that
 * takes the scrolled element as `ref`, which needs the mark `data-setup-scope`.
 */
export function useSetupScopeScrollSync(scope: SelectionScope) {
  const [element, attach] = useState<HTMLElement | null>(null);
  useEffect(() => {
    if (!element) return;
    const end = new AbortController();
    const { signal } = end;
    let partner: HTMLElement | undefined;
    element.addEventListener(
      'pointerenter',
      () => {
        const others = [...marked(scope === 'secondary' ? 'primary' : 'secondary')];
        partner = others.find((one) => one.checkVisibility({ visibilityProperty: true }));
      },
      { signal },
    );
    const leave = () => {
      partner = undefined;
    };
    element.addEventListener('pointerleave', leave, { signal });
    const follow = () => {
      if (partner && partner.scrollTop !== element.scrollTop) partner.scrollTop = element.scrollTop;
    };
    element.addEventListener('scroll', follow, { signal, passive: true });
    return () => end.abort();
  }, [element, scope]);
  return attach;
}
