import { notNullish } from './guards.ts';

type Names = readonly (string | null | undefined)[];

type List<Entry> = readonly (Entry | null)[] | null | undefined;

/**
 * Where the entries of a list stood in its former version: the adjusters of a damper, the positions of an anti-roll bar.
 * One that kept its name is the same. Those between two such neighbours, or at an end of the list, were renamed if there
 * are as many as before. Otherwise nobody can tell which is which, and they have no former place.
 */
export function formerPlaces(before: Names, after: Names): (number | undefined)[] {
  const [former, present] = [numbered(before), numbered(after)];
  const isKept = (name: string) => former.includes(name);
  return present.map((name, place) => {
    if (isKept(name)) return former.indexOf(name);
    const start = present.findLastIndex((one, at) => at < place && isKept(one)) + 1;
    const next = present.find((one, at) => at > place && isKept(one));
    const end = next === undefined ? present.length : present.indexOf(next);
    const formerStart = start ? former.indexOf(present[start - 1]) + 1 : 0;
    const formerEnd = next === undefined ? former.length : former.indexOf(next);
    const areGone = former.slice(formerStart, formerEnd).every((one) => !present.includes(one));
    return areGone && formerEnd - formerStart === end - start ? formerStart + place - start : undefined;
  });
}

/**
 * The clicks of a setup that gets another damper: they stay where that has an adjuster of the same name, and the others are
 * emptied.
 */
export function clicksAfter(
  clicks: List<{ value?: number | null }>,
  before: List<{ name?: string | null }>,
  after: List<{ name?: string | null }>,
): (number | null)[] {
  const [former, next] = [namesOf(before), namesOf(after)];
  const length = Math.max(clicks?.length ?? 0, next.length);
  const formerAt = (at: number) => (next[at] ? former.indexOf(next[at]) : -1);
  return Array.from({ length }, (_, at) => clicks?.[formerAt(at)]?.value ?? null);
}

/** The second of two entries with one name is another one. */
const numbered = (names: Names): string[] =>
  names.map((name, place) => `${names.slice(0, place).filter((one) => one === name).length} ${name ?? ''}`);

/** What an entry is called in the new version of its list. One that is gone, or that nobody can tell, keeps its name. */
export function nameNow<Name extends string | null | undefined>(name: Name, before: Names, after: Names) {
  const place = formerPlaces(before, after).indexOf(before.indexOf(name));
  return name == null || place < 0 ? name : after[place];
}

export const namesOf = (entries: List<{ name?: string | null }>): string[] =>
  (entries ?? []).map((entry) => entry?.name ?? '');

/** The adjusters whose clicks are lost when a setup gets the damper in another version. */
export function lostAdjusters(
  clicks: List<{ value?: number | null }>,
  before: List<{ name?: string | null }>,
  after: List<{ name?: string | null }>,
): string[] {
  const kept = formerPlaces(namesOf(before), namesOf(after));
  return namesOf(before).filter((_, place) => notNullish(clicks?.[place]?.value) && !kept.includes(place));
}
