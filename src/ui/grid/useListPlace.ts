import { type RefObject, useLayoutEffect, useState } from 'react';

/** px by which each list was scrolled when it was left. */
const places = new Map<string, number>();

/** Back from a record, one goes on in its list where one was. Call the answer when the first rows are drawn. */
export function useListPlace(area: RefObject<HTMLElement | null>, list?: string) {
  // A visit to a page has a key of its own, to which "Back" returns.
  const [name] = useState(() => list && `${window.history.state?.key} ${list}`);
  const rows = () => area.current?.querySelector('.ag-grid-viewport');
  useLayoutEffect(
    () => () => {
      if (name) places.set(name, rows()?.scrollTop ?? 0);
    },
    [name],
  );
  return () => {
    const top = name && places.get(name);
    if (top) rows()?.scrollTo({ top });
  };
}
