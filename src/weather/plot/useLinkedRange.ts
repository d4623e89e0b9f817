import { useCallback, useState } from 'react';
import type { XRange } from '../../ui/domain/TracePlot.tsx';

type Options = {
  /** Shows all, also what is still to come. */
  autoUpdate: boolean;
  /** From the first to the last value that there is */
  whole: XRange | undefined;
  /** What is shown. Where something else is chosen, all of it comes into sight. */
  content: string;
  /** How places on the axis come about. On another one a zoom means nothing. */
  axis: string;
};

type Held = { of: string; axis: string; whole?: XRange; zoom?: XRange };

/** The range that the plots of one view share. Without `autoUpdate` a zoom moves all of them, and a new value none. */
export function useLinkedRange({ autoUpdate, axis, content, whole }: Options) {
  const of = JSON.stringify([axis, content, autoUpdate ? whole : !whole]);
  const [held, setHeld] = useState<Held>({ of, axis, whole });
  if (held.of !== of) {
    const zoom = autoUpdate || held.axis !== axis ? undefined : held.zoom;
    setHeld({ of, axis, whole, zoom });
  }
  /** Without a range all is shown again, as it is by now. */
  const handleUpdate = useCallback(
    (zoom: XRange | undefined) => setHeld((now) => ({ ...now, zoom, of: zoom ? now.of : '' })),
    [],
  );
  const range = autoUpdate ? whole : (held.zoom ?? held.whole);
  return { x0: range?.[0], x1: range?.[1], handleUpdate };
}
