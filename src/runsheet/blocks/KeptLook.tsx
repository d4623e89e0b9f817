import {
  type CSSProperties,
  createContext,
  type ReactNode,
  use,
  useEffect,
  useEffectEvent,
  useRef,
  useState,
} from 'react';

const Looks = createContext<Map<string, unknown> | undefined>(undefined);

/** Around a card that gives way to that of another run: its blocks stay as they were folded and scrolled. */
export function KeptLook({ children }: { children: ReactNode }) {
  const [looks] = useState(() => new Map<string, unknown>());
  return <Looks value={looks}>{children}</Looks>;
}

/** Which block of the card it is. */
export const BlockPlace = createContext('');

/**
 * How somebody looks at a block: `before` is how they have left it at the run before. What they write in a run never
 * belongs in here, since the next one finds it.
 */
export function useLook<Value>(name: string) {
  const looks = use(Looks);
  const key = `${use(BlockPlace)} ${name}`;
  return { before: looks?.get(key) as Value | undefined, keep: (value: Value) => void looks?.set(key, value) };
}

/** The same as a state. */
export function useKeptLook<Value>(name: string, first: Value) {
  const { before, keep } = useLook<Value>(name);
  const [value, setValue] = useState(before ?? first);
  const change = (next: Value) => {
    keep(next);
    setValue(next);
  };
  return [value, change] as const;
}

/** What a block shows. While that is on its way, it is as high as at the run before, and the blocks below stay in place. */
export function KeptHeight({ isOpen, children }: { isOpen: boolean; children: ReactNode }) {
  const isKept = !!use(Looks);
  const { before, keep } = useLook<number>(isOpen ? 'height' : 'height when folded');
  const box = useRef<HTMLDivElement>(null);
  const keepHeight = useEffectEvent(() => {
    if (box.current && !box.current.querySelector('[data-loading]')) keep(box.current.offsetHeight);
  });
  useEffect(() => {
    if (!isKept || !box.current) return;
    const observer = new ResizeObserver(() => keepHeight());
    observer.observe(box.current);
    return () => observer.disconnect();
  }, [isKept]);
  return (
    <div
      ref={box}
      className="min-h-0 min-w-0 flex-1 has-[[data-loading]]:min-h-(--height-before)"
      style={before === undefined ? undefined : ({ '--height-before': `${before}px` } as CSSProperties)}
    >
      {children}
    </div>
  );
}
