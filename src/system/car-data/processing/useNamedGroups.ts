import { useEffect, useRef, useState } from 'react';
import type { namedGroups } from './namedGroups.ts';

/** Milliseconds. No file name needs that long. */
const LIMIT = 1000;

type Groups = ReturnType<typeof namedGroups>;

/**
 * What an expression finds, while both are typed. Some take for ever, with one letter more than before, so this is worked
 * out beside the page, which goes on. "slow" is what was given up.
 */
export function useNamedGroups(expression: string, text: string): Groups | 'slow' | undefined {
  const worker = useRef<Worker>(undefined);
  const [groups, setGroups] = useState<Groups | 'slow'>();
  useEffect(() => {
    if (!text) return setGroups(undefined);
    const own = worker.current ?? new Worker(new URL('./regex.worker.ts', import.meta.url), { type: 'module' });
    worker.current = own;
    const stop = () => {
      clearTimeout(timer);
      own.terminate();
      worker.current = undefined;
    };
    const timer = setTimeout(() => {
      stop();
      setGroups('slow');
    }, LIMIT);
    let isAnswered = false;
    own.onmessage = ({ data }: MessageEvent<Groups>) => {
      clearTimeout(timer);
      isAnswered = true;
      setGroups(data);
    };
    own.postMessage([expression, text]);
    return () => {
      // What it still works on is of no use any more.
      if (!isAnswered) stop();
    };
  }, [expression, text]);
  useEffect(() => () => worker.current?.terminate(), []);
  return groups;
}
