import { createContext, type ReactNode, use, useState } from 'react';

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
