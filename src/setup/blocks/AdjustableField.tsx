/*
 * Shows and edits one adjustable value of a part, with a control that suits the type of the
 * property. AdjustableField works out the change key, whether the value differs and its unit, then
 * hands over to the view that the kinds table has for the type, or to the number field. The views
 * get their saving path and look from useField and render one or more FlexSetupSheetField.
 * Differences are looked up by the change key, while saving goes by the path, and the two can
 * carry different specification ids.
 */
import { type ComponentType, useMemo } from 'react';
import { type MeasuredMember, partValuePath } from '../../api/edits/part-values.ts';
import { valueAt } from '../../api/edits/record-path.ts';
import { typenameToAdjustableFieldName } from '../../domain/adjustable-properties.ts';
import { findUnitByAdjustableTypeName } from '../../domain/display-units.ts';
import { fieldText } from '../../domain/field-text.ts';
import type { TypedUnit } from '../../domain/units.ts';
import type { ServerValue } from '../../domain/values.ts';
import { cn } from '../../ui/cn.ts';
import { useFormerOption } from '../fields/useFormerOption.tsx';
import { FlexSetupSheetField } from '../flex/FlexSetupSheetField.tsx';
import type { LayoutFieldProps } from '../flex/layout-field.ts';
import { fieldPropsOf } from '../flex/plain-fields.tsx';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { type AdjustableProperty, partOfKey } from './adjustable-key.ts';
import { SetupDiffReadonlyField } from './SetupDiffReadonlyField.tsx';
import { useSetupFieldAxisDiffDisplay } from './useSetupFieldDiffDisplay.ts';

interface AdjustableFieldProps extends LayoutFieldProps {
  property: AdjustableProperty;
  /** As the setup's chassis has it. */
  specificationID: string;
  /**
   * Tells the properties of one specification apart, in the change key as well as in the saving
   * path.
   */
  index: number;
  readingLocation: string;
}

/**
 * What AdjustableField has worked out once for whichever view it picks.
 */
interface KindFieldProps extends AdjustableFieldProps {
  /** Under which the changes have the value. */
  changeKey: string;
  /**
   * Speaks for the property as a whole; the views with axes prefer an answer per axis where there
   * is one.
   */
  hasChanged: boolean;
  typedUnit?: TypedUnit;
}

/** A value that is set on a part. The first one makes the entry of the part in the car. */
export function AdjustableField(props: AdjustableFieldProps) {
  const { property, specificationID, index, readingLocation } = props;
  // For specification "duct", index 7 and location "FRONT" this is
  // "spec.duct.adjustables.7.FRONT". It uses the id that the chassis has, not the one that the
  // built-in part may have kept.
  const changeKey = `spec.${specificationID}.adjustables.${index}.${readingLocation}`;
  // A tick box going from null to false doesn't count as changed, but true to false does. A number
  // going from null to 0 counts too, as neither side is false.
  const hasChanged = useSetupFlexContext(({ changesByKey }) => {
    const change = changesByKey.get(changeKey);
    // A box that was never ticked is as empty as one that was cleared.
    return !!change && !(!change.prev && !change.current && (change.prev === false || change.current === false));
  });
  const measurements = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.measurements);
  // Both constants stand further down the module, which works because they are read when
  // rendering, after the module has loaded. A type that isn't in the table is treated as a number.
  const kind = kinds[property.__typename] ?? number;
  // Tick boxes and texts have no unitOf and so no unit. Memoizing keeps the unit the same object
  // between renders, although ratio builds a new one on each call.
  const typedUnit = useMemo(() => kind.unitOf?.(property, measurements), [kind, property, measurements]);
  return <kind.View {...props} changeKey={changeKey} hasChanged={hasChanged} typedUnit={typedUnit} />;
}

/** What all of these fields give the field that saves. */
function useField(props: KindFieldProps, member: MeasuredMember) {
  const { readingLocation, index, changeKey, hasChanged } = props;
  // The part may have been built in for another version, and keeps the id of that one.
  const specificationID = useSetupFlexContext(
    ({ carSetup }) => partOfKey(props.fieldKey, carSetup)?.specificationID ?? props.specificationID,
  );
  // The path has to stay the same array while its parts do, since the views with axes memoize
  // their own paths on it.
  const path = useMemo(
    () => partValuePath({ specificationID, readingLocation, index, member }),
    [specificationID, readingLocation, index, member],
  );
  const { fieldKey, label, userCanEdit, hideUnits, backgroundColour, textAlign, decimals } = props;
  // Just these props go on to the field; the property and its place have already gone into the
  // path.
  const look = { fieldKey, label, userCanEdit, hideUnits, backgroundColour, textAlign, decimals };
  return { ...fieldPropsOf(look), path, changeKey, hasChanged };
}

/** The block of the property that holds its choices, named after its kind. */
function choicesOf(property: AdjustableProperty) {
  // Names and values are paired by position: names "soft" and "hard" with values 1 and 2 give soft
  // 1 and hard 2. Without names the result is undefined, and the views then offer free input.
  const name = typenameToAdjustableFieldName(property.__typename) ?? '';
  type Choices = { valueNames?: readonly (string | null)[] | null; values?: readonly unknown[] | null };
  const { valueNames, values } = (property as unknown as Record<string, Choices | null>)[name] ?? {};
  return valueNames?.length ? valueNames.map((label, at) => ({ label: label ?? '', value: values?.[at] })) : undefined;
}

function NumberField(props: KindFieldProps) {
  const field = { ...useField(props, 'value'), typedUnit: props.typedUnit, tyrePressureShorthand: true };
  const choices = choicesOf(props.property);
  // Options carry text, so a stored 2 is compared as "2", the same way the option values are
  // written below.
  const isOffered = (text: string) => !!choices?.some(({ value }) => String(value ?? '') === text);
  const former = useFormerOption({ ...field, hideUnits: true, isOffered });
  // This return has to stay below the hooks, which must run in the same order whether or not there
  // are choices.
  if (!choices) return <FlexSetupSheetField {...field} type="number" textAlign={props.textAlign ?? 'right'} />;
  return (
    // The names stand for numbers in the unit of the field, which says nothing beside them.
    <FlexSetupSheetField {...field} type="select" savesChoice hideUnits textAlign={props.textAlign ?? 'left'}>
      <option value="" />
      {former}
      {choices.map(({ label, value }) => (
        <option key={label} value={String(value ?? '')} children={label} />
      ))}
    </FlexSetupSheetField>
  );
}

/** An emptied text is stored as one. */
const emptyText = { toServer: (text: ServerValue) => text ?? '' };

/**
 * Unlike a number, a text is stored as the label of its choice, so the values that belong to the
 * names aren't used.
 */
function StringField(props: KindFieldProps) {
  const field = { ...useField(props, 'stringValue'), converter: emptyText };
  const choices = choicesOf(props.property);
  // Looks among the labels, because the label is also the value of the option.
  const isOffered = (text: string) => !!choices?.some(({ label }) => label === text);
  const former = useFormerOption({ path: field.path, isOffered });
  if (!choices) return <FlexSetupSheetField {...field} type="text" />;
  return (
    <FlexSetupSheetField {...field} type="select" savesChoice textAlign={props.textAlign ?? 'left'}>
      <option value="" />
      {former}
      {choices.map(({ label }) => (
        <option key={label} value={label} children={label} />
      ))}
    </FlexSetupSheetField>
  );
}

/**
 * The box sits in a flex container, so its side is set by justification. BooleanField centres it
 * when no alignment is given.
 */
const places = { left: 'justify-start', center: 'justify-center', right: 'justify-end' };

function BooleanField(props: KindFieldProps) {
  const field = useField(props, 'booleanValue');
  // The lock is joined to userCanEdit here and dims the wrapper as well.
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  const ground = props.hasChanged ? 'bg-changed text-black' : '';
  return (
    <span
      className={cn('flex rounded-sm px-1.5', places[props.textAlign ?? 'center'], ground, isLocked && 'opacity-50')}
    >
      <FlexSetupSheetField {...field} userCanEdit={props.userCanEdit && !isLocked} type="checkbox" />
    </span>
  );
}

/**
 * Makes a view with one input per axis. Call it once per kind while the module loads, as the table
 * does: made during a render, it would be a new component type each time, and React would remount
 * the inputs.
 */
const ofAxes = (member: MeasuredMember, axes: readonly string[]) =>
  function AxesField(props: KindFieldProps) {
    const { fieldKey, label, changeKey, typedUnit, decimals, hideUnits } = props;
    // The path is kept out of the shared props, as it leads to the whole value and each axis needs
    // its own.
    const { path, ...field } = useField(props, member);
    const value = useSetupFlexContext(({ carSetup }) => valueAt(carSetup, path));
    const { isSecondaryDeltaView, axisDeltas, axisChanged } = useSetupFieldAxisDiffDisplay({
      fieldKey: changeKey,
      axes,
      typedUnit,
      leastDecimals: decimals,
    });
    // For coordinates these are the path followed by "x", "y" and "z". The axes are fixed when the
    // view is made, so they needn't be a dependency.
    const paths = useMemo(() => axes.map((axis) => [...path, axis]), [path]);
    return (
      <div className="flex min-w-0 gap-1">
        {axes.map((axis, at) => {
          const name = `${label} ${axis}`;
          if (isSecondaryDeltaView) {
            // Stands in for an axis without a delta: its own value as text, or a dash when that is
            // empty.
            const own = {
              formattedDisplayValue: fieldText(value?.[axis], { typedUnit, leastDecimals: decimals }) || '-',
            };
            const look = { hideUnits, typedUnit, textAlign: props.textAlign };
            return <SetupDiffReadonlyField key={axis} {...look} {...(axisDeltas?.[axis] ?? own)} aria-label={name} />;
          }
          // The shared props are spread first, so the name, path, alignment and change mark of the
          // axis win over them. Without an answer for the axis, the mark of the whole property is
          // used.
          return (
            <FlexSetupSheetField
              key={axis}
              {...field}
              name={`${fieldKey}.${axis}`}
              path={paths[at]}
              type="number"
              typedUnit={typedUnit}
              hasChanged={axisChanged?.[axis] ?? props.hasChanged}
              textAlign={props.textAlign ?? 'right'}
              tooltip={axis}
              aria-label={name}
            />
          );
        })}
      </div>
    );
  };

type UnitOf = (property: AdjustableProperty, measurements: object | null | undefined) => TypedUnit;
interface Kind {
  View: ComponentType<KindFieldProps>;
  unitOf?: UnitOf;
}

/**
 * Coordinates are measured as lengths whatever the property says, so all three axes share that
 * unit.
 */
const length: UnitOf = (_, measurements) => findUnitByAdjustableTypeName('adjustableLength', measurements);
/**
 * The parts of a rotation are plain ratios and don't depend on the units of the setup.
 */
const ratio: UnitOf = () => ({ type: 'RATIO', unit: 'RATIO' });

/**
 * The fallback for types that the table below doesn't list, with the unit found by the property's
 * own type.
 */
const number: Kind = {
  View: NumberField,
  unitOf: ({ __typename }, measurements) =>
    findUnitByAdjustableTypeName(typenameToAdjustableFieldName(__typename) ?? '', measurements),
};

/** The kinds of properties that are no single number. */
const kinds: Record<string, Kind | undefined> = {
  AdjustableBooleanProperty: { View: BooleanField },
  AdjustableStringProperty: { View: StringField },
  AdjustableLocationProperty: { View: ofAxes('coordinates', ['x', 'y', 'z']), unitOf: length },
  AdjustableOrientationProperty: { View: ofAxes('rotation', ['I', 'J', 'K']), unitOf: ratio },
};
