/*
 * Lets somebody choose the anti-roll bar of an axle and then its two blade positions. The
 * configurations of the chosen bar say which pairs of positions exist. The second choice is
 * narrowed by the first one saved in the setup, and a new first position also tells whether the
 * second can stay.
 */
import { uniq } from 'es-toolkit';
import { useMemo } from 'react';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { notNullish } from '../../domain/guards.ts';
import type { LayoutFieldProps } from '../flex/layout-field.ts';
import { placeOf } from '../flex/specs/offered-specs.ts';
import { SpecificationSelect } from '../flex/specs/SpecificationSelect.tsx';
import { specificationKinds } from '../flex/specs/specification-kinds.ts';
import { useChosenSpec } from '../flex/specs/useChosenSpec.ts';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import { options } from '../sheets/options/options.ts';
import { ChoiceField } from './ChoiceField.tsx';

type AntiRollBarPart = 'position1' | 'position2';

/** The anti-roll bar of an axle, and the positions of its blades. The second is offered as it goes with the first. */
export const CarARBFromSpecField = (props: LayoutFieldProps) => (
  <div className="flex min-w-0 gap-1">
    <div className="min-w-0 flex-2">
      <SpecificationSelect {...props} kind={specificationKinds.antiRollBar} />
    </div>
    <Position {...props} position="position1" />
    <Position {...props} position="position2" />
  </div>
);

function Position({ fieldKey, label, position }: LayoutFieldProps & { position: AntiRollBarPart }) {
  const axle = placeOf(fieldKey) as 'front' | 'rear';
  const antiRollBar = useSetupContext(({ carSetup }) => carSetup?.[axle]?.antiRollBar);
  const configs = useChosenSpec('antiRollBar', fieldKey)?.antiRollBarConfigs;
  const first = antiRollBar?.position1;
  // With the pairs 1/1, 1/2 and 2/3, the first choice offers 1 and 2. The second offers 1 and 2
  // while the first is 1, and just 3 while it is 2. Positions that several pairs share are offered
  // once.
  const offered = useMemo(() => {
    const fitting = configs?.filter((config) => position === 'position1' || config?.position1 === first);
    return options(
      ...uniq((fitting ?? []).map((config) => config?.[position]))
        .filter(notNullish)
        .filter(Boolean),
    );
  }, [configs, first, position]);
  const name = `${axle}.antiRollBar.${position}`;
  const path = useMemo(() => setupPathOf(name), [name]);
  // A second position that is already set stays visible even if the bar offers none. The return
  // has to come after the hooks above, which must run in the same order on every render.
  if (position === 'position2' && !offered.length && !antiRollBar?.position2) return null;
  // Takes a newly chosen first position and gives the other values that change with it. With the
  // pairs 1/2 and 2/3 and a second position of 2, choosing 2 as the first gives null for the
  // second, as no configuration has 2/2. An unset second position needs no change.
  const secondLeftBy = (first: unknown): Record<string, null> => {
    const second = antiRollBar?.position2;
    const isLeft = !second || configs?.some((config) => config?.position1 === first && config?.position2 === second);
    return isLeft ? {} : { [`${axle}.antiRollBar.position2`]: null };
  };
  return (
    <div className="min-w-11 flex-1">
      <ChoiceField
        name={name}
        path={path}
        options={offered}
        below={position === 'position1' ? secondLeftBy : undefined}
        aria-label={`${label} position ${position === 'position1' ? 1 : 2}`}
      />
    </div>
  );
}
