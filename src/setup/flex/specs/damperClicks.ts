import { namesOf, placesByName } from '../../../domain/adjusters.ts';
import type { ServerValue } from '../../../domain/values.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';
import { type OfferedSpec, placeOf } from './offered-specs.ts';

/** The clicks stay where the new damper has an adjuster of that name. The others are emptied. */
export function damperClicks(fieldKey: string, chosen: OfferedSpec | undefined, setup: FlexSetup | null | undefined) {
  const place = placeOf(fieldKey) as 'frontLeft';
  const { adjusters, specification } = setup?.[place]?.damper ?? {};
  const places = placesByName(namesOf(specification?.damperAdjusters), namesOf(chosen?.damperAdjusters));
  const clicksAt = (index: number) => adjusters?.[index]?.value ?? null;
  const count = Math.max(adjusters?.length ?? 0, places.length);
  const clicks = Array.from({ length: count }, (_, index) => [index, clicksAt(places[index] ?? -1)] as const);
  return Object.fromEntries(
    clicks
      .filter(([index, value]) => value !== clicksAt(index))
      .map(([index, value]): [string, ServerValue] => [`${place}.damper.adjusters[${index}].value`, value]),
  );
}
