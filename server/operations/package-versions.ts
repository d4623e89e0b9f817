import { formerPlaces, namesOf } from '../../src/domain/adjusters.ts';
import type { Context } from '../context.ts';
import type { Fields, Stored, Value } from '../store.ts';
import { elementsOf, rootIDOf, versionIn } from './specification-versions.ts';

/**
 * The items with the versions of the specifications that the setup's chassis has. A car is built of these, and of nothing
 * else.
 */
export function withOwnVersions({ store }: Context, { chassisSpecID, title }: Stored, items: Fields[]): Fields[] {
  if (!chassisSpecID) return items;
  const own = new Map(elementsOf(store, chassisSpecID).map((one) => [rootIDOf(one), one._id]));
  const ownVersion = (value: Value): Value => {
    const named = store.get('AnySpecification', value);
    if (!named) return value;
    const version = own.get(rootIDOf(named));
    if (!version) throw new Error(`The chassis of the setup "${title}" has no "${named.name ?? named.reference}"`);
    return version;
  };
  return items.map(({ path, value }) => {
    for (const step of path.split('.')) ownVersion(step);
    return { path, value: ownVersion(value) };
  });
}

/**
 * Items name an adjuster by its place in the damper, as that was when they were made: in the version that they choose
 * themselves, else in that of the chassis that they were made for. This gives its place in the setup's damper.
 */
export function clicksPath({ store }: Context, setup: Stored, path: string, items: Fields[], madeFor?: string): string {
  const [, start, end, at, rest] = /^((\w+)\.damper\.adjusters)[[.](\d+)\]?(.*)$/.exec(path) ?? [];
  const damper = store.get('AnySpecification', setup[end]?.damper?.specificationID);
  if (!damper) return path;
  const chosen = items.find((item) => item.path === `${end}.damper.specification`);
  const former = store.get('AnySpecification', chosen?.value) ?? (madeFor ? versionIn(store, madeFor, damper) : damper);
  const names = namesOf(former?.damperAdjusters);
  const place = formerPlaces(names, namesOf(damper.damperAdjusters)).indexOf(Number(at));
  if (!names[Number(at)] || place === Number(at)) return path;
  if (place < 0)
    throw new Error(`"${damper.name}" of the setup "${setup.title}" has no adjuster "${names[Number(at)]}" any more`);
  return `${start}[${place}]${rest}`;
}
