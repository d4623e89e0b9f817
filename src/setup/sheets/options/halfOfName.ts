import type { PartOfValue } from '../car.ts';

const textOf = (whole: unknown) => (typeof whole === 'string' ? whole : '');

/** Letters and number of a name such as "AD13", which is stored whole. An empty half is two blanks, and two are no name. */
export const halfOfName = (path: string, half: 'letters' | 'number'): PartOfValue => ({
  path,
  fromServer(whole) {
    const name = textOf(whole);
    return name.length === 4 ? (half === 'letters' ? name.slice(0, 2) : name.slice(2)).trim() : '';
  },
  toServer(typed, whole) {
    const own = textOf(typed).padEnd(2);
    const name = textOf(whole);
    const changed = half === 'letters' ? own + name.slice(2).padEnd(2) : name.slice(0, 2).padEnd(2) + own;
    return changed.trim() ? changed : null;
  },
});
