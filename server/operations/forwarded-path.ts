import { formerPlaces, namesOf } from '../../src/domain/adjusters.ts';
import type { Store, Stored } from '../store.ts';
import { rootIDOf } from './specification-versions.ts';

/** Values that say something only of the element that is chosen beside them. */
const OF_ELEMENT = /\.(damper|antiRollBar)\.(?:adjusters|position).*$|\.differentialConfigName$/;

/**
 * Where a later setup has the value that stands at this path of the first: in another version of a damper, an adjuster may
 * have another place. Nothing if somebody has chosen another element there.
 */
export function forwardedPath(store: Store, first: Stored, later: Stored, path: string): string | undefined {
  const [isOfElement, slot] = OF_ELEMENT.exec(path) ?? [];
  if (!isOfElement) return path;
  const end = path.split('.', 1)[0];
  const [before, after] = [first, later].map(({ [end]: at }) =>
    store.get('AnySpecification', (slot ? at?.[slot]?.specificationID : at?.differentialSpecID) ?? ''),
  );
  if (before?._id === after?._id) return path;
  if (!before || !after || rootIDOf(before) !== rootIDOf(after)) return undefined;
  if (slot !== 'damper') return path;
  const places = formerPlaces(namesOf(before.damperAdjusters), namesOf(after.damperAdjusters));
  const place = places.indexOf(Number(/\d+/.exec(path)?.[0]));
  return place < 0 ? undefined : path.replace(/\d+/, `${place}`);
}
