import type { ServerValue } from '../../../domain/values.ts';
import type { FlexSetup } from '../../runtime/SetupContext.tsx';
import { type OfferedSpec, placeOf } from './offered-specs.ts';

const namesOf = (spec: Pick<OfferedSpec, 'damperAdjusters'> | null | undefined) =>
  spec?.damperAdjusters?.map((adjuster) => adjuster?.name) ?? [];

/** The clicks stay where the new damper has an adjuster of that name. The others are emptied. */
export function damperClicks(fieldKey: string, chosen: OfferedSpec | undefined, setup: FlexSetup | null | undefined) {
  const place = placeOf(fieldKey) as 'frontLeft';
  const { adjusters, specification } = setup?.[place]?.damper ?? {};
  const [before, after] = [namesOf(specification), namesOf(chosen)];
  const clicksAt = (index: number) => adjusters?.[index]?.value ?? null;
  const count = Math.max(adjusters?.length ?? 0, after.length);
  const clicks = Array.from({ length: count }, (_, index) => {
    const former = after[index] ? before.indexOf(after[index]) : -1;
    return [index, former < 0 ? null : clicksAt(former)] as const;
  });
  return Object.fromEntries(
    clicks
      .filter(([index, value]) => value !== clicksAt(index))
      .map(([index, value]): [string, ServerValue] => [`${place}.damper.adjusters[${index}].value`, value]),
  );
}
