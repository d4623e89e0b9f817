import { useEffect, useLayoutEffect, useRef, useState } from 'react';

interface ListedRuns {
  /** Which list it is. */
  name: string;
  runs: readonly { _id: string }[];
  /** The run that was just added or chosen. */
  chosenID?: string | null;
}

/** Where somebody was in a list when they left it. */
interface Place extends Pick<ListedRuns, 'name' | 'chosenID'> {
  runSheetID: string;
  /** px from the upper edge of what is to be seen to the run */
  top: number;
}

/** After a look at an issue or a setup people go on where they were. */
const places = new Map<string, Place>();

const topIn = (list: Element, run: Element) =>
  run.getBoundingClientRect().top - (list.parentElement?.getBoundingClientRect().top ?? 0);

function remember(list: Element, { name, runs, chosenID }: ListedRuns) {
  places.delete(name);
  const { scrollTop = 0, clientHeight = 0 } = list.parentElement ?? {};
  const index = [...list.children].findLastIndex((run) => topIn(list, run) < clientHeight / 2);
  if (scrollTop && runs[index])
    places.set(name, { name, chosenID, runSheetID: runs[index]._id, top: topIn(list, list.children[index]) });
}

/** Milliseconds without a change after which the cards above a run have got their content, and with it their height. */
const SETTLED = 2000;

/**
 * Scrolls to a run when another one is meant, or to where the list was left, and follows until the page has settled.
 * The reference is for the list, whose parent scrolls.
 */
export function useKeptInView(listed: ListedRuns) {
  const { name, runs, chosenID } = listed;
  const list = useRef<HTMLDivElement>(null);
  const latest = useRef(listed);
  useLayoutEffect(() => {
    latest.current = listed;
  });

  const [left, setLeft] = useState(() => places.get(name));
  if (left && (left.name !== name || left.chosenID !== chosenID)) setLeft(undefined);
  const meantID = left?.runSheetID ?? chosenID;
  const runSheetID = runs.some(({ _id }) => _id === meantID) ? meantID : undefined;
  const top = left?.top ?? 0;

  useEffect(() => {
    const frame = list.current;
    if (!runSheetID || !frame) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const observer = new ResizeObserver(() => {
      const run = frame.children[latest.current.runs.findIndex(({ _id }) => _id === runSheetID)];
      if (run) frame.parentElement?.scrollBy({ top: topIn(frame, run) - top });
      clearTimeout(timer);
      timer = setTimeout(stop, SETTLED);
    });
    observer.observe(frame);
    const end = new AbortController();
    const stop = () => {
      clearTimeout(timer);
      observer.disconnect();
      end.abort();
    };
    // From the first move on the person decides.
    for (const move of ['wheel', 'pointerdown', 'keydown']) addEventListener(move, stop, { signal: end.signal });
    return stop;
  }, [runSheetID, top]);

  useLayoutEffect(
    () => () => {
      if (list.current) remember(list.current, latest.current);
    },
    [],
  );
  return list;
}
