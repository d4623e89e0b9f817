import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { FlexSetupSheetField } from './FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from './layout-field.ts';

/** What a layout says of a field, as the field itself takes it. */
export const fieldPropsOf = ({
  fieldKey,
  label,
  decimals,
  hideAddPartButton,
  showInline,
  ...look
}: LayoutFieldProps) => ({
  ...look,
  leastDecimals: decimals,
  name: fieldKey,
  'aria-label': label,
});

/** Figures stand at the right, also those without a unit. */
const figurePropsOf = ({ textAlign = 'right', ...props }: LayoutFieldProps) =>
  ({ ...fieldPropsOf(props), textAlign, type: 'number', getUnit: true }) as const;

export const NumberValueField = (props: LayoutFieldProps) => <FlexSetupSheetField {...figurePropsOf(props)} />;

/** What the chosen specification says of itself: its name, the rate of a spring, its free length. */
export function SpecificationValueField(props: LayoutFieldProps) {
  const rate = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.measurements?.springRates);
  const typedUnit = props.fieldKey.endsWith('.kSpring')
    ? ({ type: 'SPRING_RATE', unit: rate ?? 'NEWTONS_PER_METRE' } as TypedUnit)
    : undefined;
  const type = props.fieldKey.endsWith('.name') ? 'text' : 'number';
  return <FlexSetupSheetField {...fieldPropsOf(props)} type={type} getUnit typedUnit={typedUnit} />;
}

/** Ballasts have names of people's own. */
export const BallastField = (props: LayoutFieldProps) => (
  <FlexSetupSheetField {...figurePropsOf(props)} groupPath="mBallasts" />
);

export function TargetPressureField(props: LayoutFieldProps) {
  const unit = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.measurements?.pressures);
  const pressure = {
    type: 'PRESSURE',
    unit: (unit as EnumPressureUnit | null | undefined) ?? 'PSI',
  } satisfies TypedUnit;
  return <FlexSetupSheetField {...figurePropsOf(props)} typedUnit={pressure} tyrePressureShorthand />;
}

export const TextValueField = (props: LayoutFieldProps) => <FlexSetupSheetField {...fieldPropsOf(props)} type="text" />;

/** They have several lines, which a field of one line would join. */
export const CommentsField = (props: LayoutFieldProps) => (
  <FlexSetupSheetField {...fieldPropsOf(props)} type="textarea" rows={3} allowMultiUserEdit />
);

export const SimulationSwitch = ({ label, userCanEdit }: LayoutFieldProps) => (
  <FlexSetupSheetField
    name="customSimulationPayloadEnabled"
    type="checkbox"
    userCanEdit={userCanEdit}
    aria-label={label}
  />
);
