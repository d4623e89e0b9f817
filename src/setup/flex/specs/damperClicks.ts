/*
 * Works out which adjuster values have to change when a damper is replaced, as a record from field
 * name to new value. The former damper is looked up from the setup, and its adjusters and those of
 * the next one go into the calculation together with the current clicks.
 */
import { clicksAfter } from '../../../domain/adjusters.ts';
import type { ServerValue } from '../../../domain/values.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';
import { chosenSpec, type OfferedSpec, placeOf } from './offered-specs.ts';

/** What becomes of the clicks when another damper is chosen, as far as they change. */
export function damperClicks(
  fieldKey: string,
  next: OfferedSpec | undefined,
  setup: FlexSetup | null | undefined,
  all: readonly OfferedSpec[] | undefined,
) {
  const place = placeOf(fieldKey) as 'frontLeft';
  const damper = setup?.[place]?.damper;
  const former = damper && chosenSpec(damper, all);
  const clicks = clicksAfter(damper?.adjusters, former?.damperAdjusters, next?.damperAdjusters);
  // A missing value counts as null, and equal values are left out. If only the second adjuster of
  // the front left changes, the sole key is "frontLeft.damper.adjusters[1].value".
  return Object.fromEntries(
    clicks.flatMap((value, index): [string, ServerValue][] =>
      value === (damper?.adjusters?.[index]?.value ?? null)
        ? []
        : [[`${place}.damper.adjusters[${index}].value`, value]],
    ),
  );
}
