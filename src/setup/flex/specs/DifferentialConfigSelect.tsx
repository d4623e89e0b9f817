import { notNullish } from '../../../domain/guards.ts';
import { versionIn } from '../../../domain/specification-versions.ts';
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
  const specs = useSpecsOfChassis(specificationKinds.differential, props.fieldKey);
  if (!specs) return <FieldNote>Loading differentials...</FieldNote>;
  const chosen = versionIn(specs.all, chosenID);
  if (!chosen) {
    return <FieldHint text="Please select a differential spec before you can select a differential config." />;
  }
  return (
    <FlexSetupSheetField
      {...fieldPropsOf(props)}
      name={`${powertrain}.differentialConfigName`}
      type="select"
      savesChoice
      textAlign="left"
    >
      <option value="" />
      {chosen.differentialConfigs?.filter(notNullish).map(({ name }) => (
        <option key={name} value={name ?? ''} children={name} />
      ))}
    </FlexSetupSheetField>
  );
}
