import { uniq } from 'es-toolkit';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldHint, FieldNote } from '../FieldHint.tsx';
import { FlexSetupSheetField } from '../FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { placeOf } from './offered-specs.ts';
import { SpecificationSelect } from './SpecificationSelect.tsx';
import { specificationKinds } from './specification-kinds.ts';

const positions = ['position1', 'position2'] as const;

/** The anti-roll bar, and the positions of its blades. */
export function AntiRollBarField(props: LayoutFieldProps) {
  const { fieldKey, label, backgroundColour, userCanEdit } = props;
  const axle = placeOf(fieldKey) as 'front' | 'rear';
  const isHere = useSetupFlexContext(({ carSetup }) => !!carSetup);
  const configs = useSetupFlexContext(
    ({ carSetup }) => carSetup?.[axle]?.antiRollBar?.specification?.antiRollBarConfigs,
  );
  if (!isHere) return <FieldNote>No Car Setup Defined.</FieldNote>;
  const choices = positions.map((position) => uniq(configs?.map((config) => config?.[position]) ?? []).filter(Boolean));
  return (
    <div className="flex min-w-0 gap-1">
      <div className="min-w-0 flex-2">
        <SpecificationSelect {...props} kind={specificationKinds.antiRollBar} />
      </div>
      {!choices[0].length && <FieldHint text="Please select an anti-roll-bar before the positions are displayed." />}
      {positions.map(
        (position, index) =>
          choices[index].length > 0 && (
            <div key={position} className="min-w-11 flex-1">
              <FlexSetupSheetField
                name={`${axle}.antiRollBar.${position}`}
                type="select"
                savesChoice
                aria-label={`${label} position ${index + 1}`}
                backgroundColour={backgroundColour}
                userCanEdit={userCanEdit}
              >
                <option value="" />
                {choices[index].map((choice) => (
                  <option key={choice} value={choice ?? ''} children={choice} />
                ))}
              </FlexSetupSheetField>
            </div>
          ),
      )}
    </div>
  );
}
