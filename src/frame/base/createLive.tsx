import { createContext, type ReactNode, use, useLayoutEffect, useState } from 'react';
import { createStore, useStore } from 'zustand';

/**
 * For a record of which many components on the screen show a small part each: when it changes, only those redraw whose
 * part changed. The provider takes the newest view, `useLive` reads one value of it, and `useLatest` gives event
 * handlers the view of that moment without following it. Without a provider around them they find `outside`.
 */
export function createLive<View>(outside: View) {
  const Context = createContext(createStore(() => outside));

  function LiveProvider({ view, children }: { view: View; children: ReactNode }) {
    const [store] = useState(() => createStore(() => view));
    // Before the browser paints, so that nobody sees old beside new.
    useLayoutEffect(() => store.setState(view, true), [store, view]);
    return <Context value={store}>{children}</Context>;
  }

  /** `select` picks what the view already holds; an object that it makes itself would be new, and redraw, every time. */
  const useLive = <Value,>(select: (view: View) => Value): Value => useStore(use(Context), select);
  const useLatest = () => use(Context).getState;

  return { LiveProvider, useLive, useLatest };
}
