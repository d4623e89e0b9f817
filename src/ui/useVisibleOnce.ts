import { startTransition, useEffect, useState } from 'react';
import { settle } from './settle.ts';

/** Milliseconds near the screen: less, and the person is only passing. */
const STAY = 100;

/** What has not come near so far, from the top of the page on, and what makes it visible. */
export const waiting = new Map<Element, () => void>();

/** Milliseconds for which an element keeps the others waiting at most. */
const TURN = 300;
const queue = new Map<Element, () => void>();
let isTaken = false;

/** One after the other: each that is drawn may push the next ones away, which then needn't be drawn at all. */
async function takeTurn(element: Element, draw: () => void) {
  queue.set(element, draw);
  if (isTaken) return;
  isTaken = true;
  for (const [next, draw] of queue) {
    queue.delete(next);
    draw();
    await settle(TURN);
  }
  isTaken = false;
}

/** One for all elements with the same margins: a table may have hundreds of rows. */
const observers = new Map<string, IntersectionObserver>();
const listeners = new WeakMap<Element, (isNear: boolean) => void>();

function observerOf(margin: string) {
  const known = observers.get(margin);
  if (known) return known;
  const observer = new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting } of entries) listeners.get(target)?.(isIntersecting);
    },
    {
      rootMargin: margin,
      // The pages scroll inside elements of their own. Older browsers don't know this and show the element a little later.
      scrollMargin: margin,
    } as IntersectionObserverInit,
  );
  observers.set(margin, observer);
  return observer;
}

/** Tells whether the element is near the visible area, now and at each change. Gives back what ends it. */
export function watchNearness(element: Element, margin: string, listener: (isNear: boolean) => void) {
  const observer = observerOf(margin);
  listeners.set(element, listener);
  observer.observe(element);
  return () => observer.unobserve(element);
}

interface Options {
  fromStart?: boolean;
  inTurn?: boolean;
}

/**
 * Whether an element has come near the visible area, and the function that takes it as `ref`: nothing until that is
 * known, and true for good from then on. `top` and `bottom` are px around the visible area that count as near. What is to
 * be seen at once has it `fromStart`, and what is large comes `inTurn`.
 */
export function useVisibleOnce(top: number, bottom: number, { fromStart, inTurn }: Options = {}) {
  const [element, setElement] = useState<Element | null>(null);
  const [isVisible, setIsVisible] = useState(fromStart);
  // Nobody needs the element of what is visible at once, and to keep it would draw every row of a table twice.
  const [isWatched] = useState(!fromStart);
  // It may come to be wanted only later.
  if (fromStart && !isVisible) setIsVisible(true);
  const isDone = isVisible === true;

  useEffect(() => {
    if (isDone || !element) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isKnown = false;
    // A transition is worked off between frames, so that scrolling and typing go on.
    const set = (isNear: boolean) => startTransition(() => setIsVisible(isNear));
    const show = () => (inTurn ? void takeTurn(element, () => set(true)) : set(true));
    const unwatch = watchNearness(element, `${top}px 0px ${bottom}px`, (isNear) => {
      clearTimeout(timer);
      queue.delete(element);
      if (!isNear) set(false);
      else if (isKnown) timer = setTimeout(show, STAY);
      else show();
      isKnown = true;
    });
    waiting.set(element, () => setIsVisible(true));
    return () => {
      clearTimeout(timer);
      queue.delete(element);
      unwatch();
      waiting.delete(element);
    };
  }, [element, isDone, top, bottom, inTurn]);

  return [isVisible, isWatched ? setElement : undefined] as const;
}
