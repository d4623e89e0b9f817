/*
 * Offers the config names of the differential that the setup has chosen for one powertrain place,
 * and saves the picked name there. The chosen id is looked up among the specifications of the
 * chassis, and the configs of that entry become the options.
 */
import { useMemo } from 'react';
import { pathOf } from '../../../api/edits/record-path.ts';
import { notNullish } from '../../../domain/guards.ts';
import { versionIn } from '../../../domain/specification-versions.ts';
import { useFormerOption } from '../../fields/useFormerOption.tsx';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldHint, FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { fieldPropsOf } from '../plain-fields.tsx';
import { placeOf } from './offered-specs.ts';
import { specificationKinds } from './specification-kinds.ts';
import { useSpecsOfChassis } from './useSpecsOfChassis.tsx';

type Powertrain = 'powertrainFront' | 'powertrainCentral' | 'powertrainRear';

/** How the chosen differential is built: its ramps and faces. */
export function DifferentialConfigSelect(props: LayoutFieldProps) {
  const powertrain = placeOf(props.fieldKey) as Powertrain;
  const chosenID = useSetupFlexContext(({ carSetup }) => carSetup?.[powertrain]?.differentialSpecID);
  const specs = useSpecsOfChassis(specificationKinds.differential, props.fieldKey, chosenID);
  // Searched in all specifications, not just the offered ones, so a differential that no longer
  // fits the place still gives its configs.
  const chosen = versionIn(specs?.all, chosenID);
  // Null configs are dropped and a missing name becomes an empty text. Without a chosen
  // differential the list is empty, which lets the hook below run in any case.
  const names = chosen?.differentialConfigs?.filter(notNullish).map(({ name }) => name ?? '') ?? [];
  const name = `${powertrain}.differentialConfigName`;
  const path = useMemo(() => pathOf(name), [name]);
  const former = useFormerOption({ path, isOffered: (text) => names.includes(text) });
  // Comes before the check for a choice: until the list is there, a chosen differential can't be
  // told from a missing one.
  if (!specs) return <FieldNote>Loading differentials...</FieldNote>;
  if (!chosen) {
    return <FieldHint text="Please select a differential spec before you can select a differential config." />;
  }
  return (
    <FlexSetupSheetField {...fieldPropsOf(props)} name={name} type="select" savesChoice textAlign="left">
      <option value="" />
      {former}
      {names.map((name) => (
        <option key={name} value={name} children={name} />
      ))}
    </FlexSetupSheetField>
  );
}
