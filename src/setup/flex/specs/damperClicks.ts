import { namesOf, placesByName } from '../../../domain/adjusters.ts';
import type { ServerValue } from '../../../domain/values.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';
import { chosenSpec, type OfferedSpec, placeOf } from './offered-specs.ts';

/** The clicks stay where the new damper has an adjuster of that name. The others are emptied. */
export function damperClicks(
  fieldKey: string,
  next: OfferedSpec | undefined,
  setup: FlexSetup | null | undefined,
  all: readonly OfferedSpec[] | undefined,
) {
  const place = placeOf(fieldKey) as 'frontLeft';
  const damper = setup?.[place]?.damper;
  const adjusters = damper?.adjusters;
  const chosen = damper && chosenSpec(damper, all);
  const places = placesByName(namesOf(chosen?.damperAdjusters), namesOf(next?.damperAdjusters));
  const clicksAt = (index: number) => adjusters?.[index]?.value ?? null;
  const count = Math.max(adjusters?.length ?? 0, places.length);
  const clicks = Array.from({ length: count }, (_, index) => [index, clicksAt(places[index] ?? -1)] as const);
  return Object.fromEntries(
    clicks
      .filter(([index, value]) => value !== clicksAt(index))
      .map(([index, value]): [string, ServerValue] => [`${place}.damper.adjusters[${index}].value`, value]),
  );
}
