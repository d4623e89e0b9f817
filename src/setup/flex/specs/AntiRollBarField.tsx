/*
 * Shows the selector for an anti-roll bar with up to two position selects beside it. The setup's
 * chosen bar is resolved first, and its configs supply the choices that each position select
 * offers. A position without choices or a former option draws nothing, so a hint can take the
 * place of both.
 */
import { uniq } from 'es-toolkit';
import { useMemo } from 'react';
import { pathOf } from '../../../api/edits/record-path.ts';
import { useFormerOption } from '../../fields/useFormerOption.tsx';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldHint, FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField, type FlexSetupSheetFieldProps } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { placeOf } from './offered-specs.ts';
import { SpecificationSelect } from './SpecificationSelect.tsx';
import { specificationKinds } from './specification-kinds.ts';
import { useChosenSpec } from './useChosenSpec.ts';

const positions = ['position1', 'position2'] as const;

/** The anti-roll bar, and the positions of its blades. */
export function AntiRollBarField(props: LayoutFieldProps) {
  const { fieldKey, label, backgroundColour, userCanEdit } = props;
  // The part of the key before the first dot, so "front.antiRollBar" gives "front", which also
  // begins the names of the position fields.
  const axle = placeOf(fieldKey) as 'front' | 'rear';
  const isHere = useSetupFlexContext(({ carSetup }) => !!carSetup);
  const configs = useChosenSpec('antiRollBar', fieldKey)?.antiRollBarConfigs;
  const hasPosition = useSetupFlexContext(({ carSetup }) => !!carSetup?.[axle]?.antiRollBar?.position1);
  // Stands after the hooks, since React needs the same hooks in the same order on each render.
  if (!isHere) return <FieldNote>No Car Setup Defined.</FieldNote>;
  // A stored position1 is enough to drop the hint, even while the configs are not there yet.
  // Position2 has no say in it.
  const hasChoice = hasPosition || configs?.some((config) => config?.position1);
  return (
    <div className="flex min-w-0 gap-1">
      <div className="min-w-0 flex-2">
        <SpecificationSelect {...props} kind={specificationKinds.antiRollBar} />
      </div>
      {!hasChoice && <FieldHint text="Please select an anti-roll-bar before the positions are displayed." />}
      {positions.map((position, index) => (
        <Position
          key={position}
          name={`${axle}.antiRollBar.${position}`}
          choices={uniq((configs ?? []).flatMap((config) => config?.[position] || []))}
          aria-label={`${label} position ${index + 1}`}
          backgroundColour={backgroundColour}
          userCanEdit={userCanEdit}
        />
      ))}
    </div>
  );
}

function Position({ choices, ...field }: FlexSetupSheetFieldProps & { choices: readonly string[] }) {
  const path = useMemo(() => pathOf(field.name), [field.name]);
  // Must run before the early return below, because it is a hook. What counts as offered follows
  // the choices of the bar that is chosen now.
  const former = useFormerOption({ path, isOffered: (text) => choices.includes(text) });
  if (!choices.length && !former) return null;
  return (
    <div className="min-w-11 flex-1">
      <FlexSetupSheetField {...field} type="select" savesChoice>
        <option value="" />
        {former}
        {choices.map((choice) => (
          <option key={choice} value={choice} children={choice} />
        ))}
      </FlexSetupSheetField>
    </div>
  );
}
