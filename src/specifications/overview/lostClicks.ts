/*
 * Works out which adjusters disappear when setups move to the newest version of their chassis.
 * Setups outside the range are dropped first, then each damper's own specification is matched with
 * its counterpart in the newest one.
 */
import type { GetClicksForChassisSpecQuery } from '../../api/generated/types.ts';
import { lostAdjusters } from '../../domain/adjusters.ts';
import { present } from '../../domain/guards.ts';
import { isSetupOfTime } from '../../domain/setup-time.ts';
import { versionIn } from '../../domain/specification-versions.ts';

const PLACES = ['front', 'frontLeft', 'frontRight', 'rear', 'rearLeft', 'rearRight'] as const;

/** The adjusters whose clicks the setups of a time lose with the newest version, by the names of their dampers. */
export function lostClicks(
  { specification, carSetups }: GetClicksForChassisSpecQuery,
  range: Parameters<typeof isSetupOfTime>[1],
): Map<string, Set<string>> {
  // The `in` check narrows the union to the kind of specification that has dampers.
  const newest = specification && 'damperSpecs' in specification ? specification.damperSpecs : null;
  const lost = new Map<string, Set<string>>();
  const setups = present(carSetups?.items).filter((setup) => isSetupOfTime(setup, range));
  for (const damper of setups.flatMap((setup) => PLACES.map((place) => setup[place]?.damper))) {
    const before = damper?.specification;
    const after = versionIn(newest, before?._id);
    // A damper without a counterpart in the newest version adds nothing here.
    const names = after && lostAdjusters(damper?.adjusters, before?.damperAdjusters, after.damperAdjusters);
    // Names are merged per damper: if one place loses 'A' and another 'B' on dampers of the same
    // name, the entry holds both.
    if (names?.length) lost.set(before?.name ?? '', new Set([...(lost.get(before?.name ?? '') ?? []), ...names]));
  }
  return lost;
}
