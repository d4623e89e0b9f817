import { useEffect, useEffectEvent, useState } from 'react';
import type { PartsListFilter } from './parts-filter.ts';

/** ms without a further change */
const PAUSE = 1000;
const nothing: PartsListFilter = {};

/** What is typed into a filter counts after a pause, or as soon as somebody asks for it. `shown` is what its inputs hold. */
export function usePendingFilter(
  stored: PartsListFilter,
  store: (change: (before?: PartsListFilter) => PartsListFilter) => void,
) {
  const [pending, setPending] = useState(nothing);
  const apply = (change = pending) => {
    setPending(nothing);
    if (Object.keys(change).length) store((before) => ({ ...before, ...change }));
  };
  const applyLater = useEffectEvent(() => apply());
  useEffect(() => {
    if (pending === nothing) return;
    const timer = setTimeout(applyLater, PAUSE);
    return () => clearTimeout(timer);
  }, [pending]);

  return {
    shown: { ...stored, ...pending },
    type: (change: PartsListFilter) => setPending({ ...pending, ...change }),
    choose: (change: PartsListFilter) => apply({ ...pending, ...change }),
    apply: () => apply(),
    forget: () => setPending(nothing),
  };
}
