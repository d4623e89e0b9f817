import type { Path, Value } from './record-path.ts';

type Names = readonly string[];

/** A damper as a person saw it who typed clicks. */
export interface SeenDamper {
  readonly name: string;
  readonly adjusters: Names;
}

const placesByName = (before: Names, after: Names) => after.map((name) => before.indexOf(name));

/** Where the adjusters of a damper stood in its former version. The program also tells those that were renamed. */
export const adjusters: { formerPlaces(before: Names, after: Names): readonly (number | undefined)[] } = {
  formerPlaces: placesByName,
};

/** frontLeft, damper, adjusters, $list, 2, value */
const isClicks = (path: Path) => path[1] === 'damper' && path[2] === 'adjusters' && path[3] === '$list';

/** Nothing while the record doesn't show the damper yet that was chosen: its adjusters stand at their places in that one. */
export function damperAt(setup: Value, path: Path): SeenDamper | undefined {
  const { specification, specificationID } = (isClicks(path) && setup?.[path[0]]?.damper) || {};
  return specification && specification._id === specificationID
    ? {
        name: specification.name ?? '',
        adjusters: (specification.damperAdjusters ?? []).map((adjuster: Value) => adjuster?.name ?? ''),
      }
    : undefined;
}

const NAME = 'name=';

/**
 * Where clicks belong that were typed when the setup had another damper, or this one with other adjusters. Those whose
 * adjuster is gone keep its name in the place of its number, and so meet no other one.
 */
export function clicksPath(path: Path, seen: SeenDamper, now: SeenDamper): Path {
  const entry = path[4];
  if (entry.startsWith(NAME)) return withAdjuster(path, now.adjusters.indexOf(entry.slice(NAME.length)), entry);
  const formerPlaces = seen.name === now.name ? adjusters.formerPlaces : placesByName;
  const place = formerPlaces(seen.adjusters, now.adjusters).indexOf(Number(entry));
  return withAdjuster(path, place, NAME + seen.adjusters[Number(entry)]);
}

const withAdjuster = (path: Path, place: number, missing: string): Path =>
  path.with(4, place < 0 ? missing : `${place}`);

/** Why such clicks can't be stored, as their person reads it. */
export const withoutAdjuster = (path: Path): string | undefined =>
  isClicks(path) && path[4].startsWith(NAME)
    ? `The damper has no adjuster "${path[4].slice(NAME.length)}" any more.`
    : undefined;
