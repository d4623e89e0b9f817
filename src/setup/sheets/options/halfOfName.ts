import type { PartOfValue } from '../car.ts';

const textOf = (whole: unknown) => (typeof whole === 'string' ? whole : '');
const HALF = 2;

/**
 * Letters and number of a name such as "AD13", which is stored whole. An empty half is two blanks, and two are no name.
 * Another name has no halves: it shows whole in place of the letters, and gives way to what is chosen.
 */
export const halfOfName = (path: string, half: 'letters' | 'number'): PartOfValue => ({
  path,
  fromServer(whole) {
    const name = textOf(whole);
    if (name.length !== 2 * HALF) return half === 'letters' ? name : '';
    return (half === 'letters' ? name.slice(0, HALF) : name.slice(HALF)).trim();
  },
  toServer(typed, whole) {
    const own = textOf(typed).padEnd(HALF);
    const name = textOf(whole).length === 2 * HALF ? textOf(whole) : '    ';
    const changed = half === 'letters' ? own + name.slice(HALF) : name.slice(0, HALF) + own;
    return changed.trim() ? changed : null;
  },
});
