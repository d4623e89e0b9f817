import { useSessionStorage } from '../../frame/base/storage.ts';

interface Selected {
  blockID: string;
  /** Each kind of sheet remembers its own. */
  intendedFor: string;
}

const none: Record<string, unknown> = {};

/** The tabs that were last open, by their blocks' ids. */
export const useTabSelections = (intendedFor: string) => useSessionStorage(`${intendedFor}TabSelections`, none);

/** The tab that was last open in a block, whichever setup it showed then. */
export function useBlockTabSelection({ blockID, intendedFor }: Selected) {
  const [selected, setSelected] = useTabSelections(intendedFor);
  const index = selected?.[blockID];
  return [
    typeof index === 'number' && Number.isFinite(index) ? index : 0,
    ({ index }: { index: number }) => setSelected((now) => ({ ...now, [blockID]: index })),
  ] as const;
}
