import { Children, isValidElement, type ReactNode, useMemo } from 'react';
import { pathOf, placeOf, valueAt } from '../../api/edits/record-path.ts';
import { GetCarSetupDocument } from '../../api/generated/operations/GetCarSetup.ts';
import { GetCarSetupForSetupSheetFlexDocument } from '../../api/generated/operations/GetCarSetupForSetupSheetFlex.ts';
import { pathsReadBy } from '../../api/read-paths.ts';
import { unitOfSetupValue } from '../../domain/adjustable-properties.ts';
import { fieldText } from '../../domain/field-text.ts';
import { notNullish } from '../../domain/guards.ts';
import type { ServerValue } from '../../domain/values.ts';
import { createRecordField, type RecordFieldProps } from '../../records/createRecordField.tsx';
import { SetupDiffReadonlyField } from '../blocks/SetupDiffReadonlyField.tsx';
import { useSetupFieldDiffDisplay } from '../blocks/useSetupFieldDiffDisplay.ts';
import { valuesBelow } from '../fields/valuesBelow.ts';
import { type FlexSetup, useLatestSetup, useSetupFlexContext } from '../runtime/SetupContext.tsx';

const SetupField = createRecordField({
  kind: 'UpdateCarSetupMutation',
  queryOf: ({ query }) => query,
  testid: 'setupsheetfield',
  useView: useSetupFlexContext,
  recordOf: ({ carSetup }) => carSetup,
  isEditable: ({ userCanEdit }) => userCanEdit,
});

/** What is written into a value that the sheet doesn't read would vanish from it. */
const isReadBySheet = {
  GetCarSetup: pathsReadBy(GetCarSetupDocument),
  GetCarSetupForSetupSheetFlex: pathsReadBy(GetCarSetupForSetupSheetFlexDocument),
};

export interface FlexSetupSheetFieldProps extends Omit<RecordFieldProps, 'disabled' | 'locked'> {
  /** False for what concerns this run alone. */
  isForwarded?: boolean;
  /** The unit follows from the name, where that tells what the value measures: "front.hRide" is a length. */
  getUnit?: boolean;
  /** Under which the changes have the value, if not under its name. */
  changeKey?: string;
  userCanEdit?: boolean;
}

/** In the changes an entry of a list has its place there as a step: "adjusters.2.value". */
export const changeKeyOf = (name: string, setup: FlexSetup | null | undefined) =>
  name.replaceAll(/\[(.+?)\]/g, (_, entry, at) => `.${placeOf(valueAt(setup, pathOf(name.slice(0, at))), entry)}`);

/** One value of the setup around it, which saves itself and is marked where it differs from the compared setup. */
export function FlexSetupSheetField({
  name,
  getUnit,
  typedUnit: givenUnit,
  hasChanged,
  changeKey: givenKey,
  userCanEdit = true,
  isForwarded: mayForward = true,
  below,
  ...rest
}: FlexSetupSheetFieldProps) {
  const changeKey = useSetupFlexContext(({ carSetup }) => givenKey ?? changeKeyOf(name, carSetup));
  const measurements = useSetupFlexContext(({ carSetup }) => carSetup?.chassisSpec?.measurements);
  const ownUnit = useMemo(() => getUnit && unitOfSetupValue(name, measurements), [getUnit, name, measurements]);
  const hasSpec = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisSpec);
  // Only the specification tells it: -3.4 typed as a camber would be stored in radians.
  const isUnitUnknown = !!ownUnit && !hasSpec;
  const query = useSetupFlexContext((view) => view.query);
  const isChanged = useSetupFlexContext(({ changesByKey }) => changesByKey.has(changeKey));
  const isLocked = useSetupFlexContext(({ carSetup }) => !!carSetup?.isLocked);
  const isForwarded = useSetupFlexContext((view) => view.isForwarded);
  const isDifference = useSetupFlexContext((view) => view.isSecondaryDeltaView);
  const isRead = !!rest.path || isReadBySheet[query](`carSetup.${name.replaceAll(/\[.+?\]/g, '')}`);
  const typedUnit = ownUnit || givenUnit;
  const isPressure = typedUnit?.type === 'PRESSURE' && !notNullish(rest.limitDecimals);
  const leastDecimals = isUnitUnknown ? undefined : (rest.leastDecimals ?? (isPressure ? 2 : undefined));
  const latest = useLatestSetup();
  const lowerValues = (chosen: ServerValue) => {
    const isFilled = ([name]: [string, ServerValue]) => valueAt(latest().carSetup, pathOf(name)) != null;
    const cleared: Record<string, ServerValue> = Object.fromEntries(Object.entries(valuesBelow(name)).filter(isFilled));
    return { ...cleared, ...below?.(chosen) };
  };
  if (isDifference && rest.type !== 'checkbox')
    return (
      <Difference {...rest} leastDecimals={leastDecimals} name={name} typedUnit={typedUnit} changeKey={changeKey} />
    );
  return (
    <SetupField
      {...rest}
      leastDecimals={leastDecimals}
      name={name}
      below={lowerValues}
      typedUnit={typedUnit}
      hasChanged={hasChanged ?? isChanged}
      locked={isLocked}
      // The lists of other setups may have the entry at another place, or not at all.
      isForwarded={mayForward && isForwarded && !name.includes('=')}
      disabled={!userCanEdit || !isRead || isDifference || isUnitUnknown}
      tooltip={isUnitUnknown ? 'Without a chassis specification its unit is unknown.' : rest.tooltip}
    />
  );
}

/** What a list of options calls a value. */
const optionLabelOfValue = (options: ReactNode, value: ServerValue): string | undefined =>
  Children.toArray(options)
    .filter(isValidElement<{ value?: unknown; children?: ReactNode }>)
    .filter(({ props }) => String(props.value ?? '') === String(value ?? ''))
    .map(({ props }) => String(props.children ?? ''))[0];

/** The field where differences show in place of values. */
function Difference({ name, path, groupPath, changeKey, children, ...rest }: FlexSetupSheetFieldProps) {
  const { type, typedUnit, limitDecimals, leastDecimals, converter } = rest;
  const place = useMemo(() => path ?? pathOf(name, groupPath, '$pairs'), [path, name, groupPath]);
  const stored: ServerValue = useSetupFlexContext(({ carSetup }) => valueAt(carSetup, place));
  const value = converter?.fromServer && stored !== undefined ? converter.fromServer(stored) : stored;
  const absoluteDisplayValue =
    type === 'select' && !typedUnit ? optionLabelOfValue(children, value) : fieldText(value, rest);
  const shown = useSetupFieldDiffDisplay({
    changeKey,
    typedUnit,
    limitDecimals,
    leastDecimals,
    absoluteDisplayValue,
  });
  return (
    <SetupDiffReadonlyField
      formattedDisplayValue={shown.formattedDisplayValue}
      hasChanged={shown.hasChanged}
      hideUnits={rest.hideUnits}
      suffix={rest.suffix}
      typedUnit={typedUnit}
      textAlign={rest.textAlign ?? (type === 'select' ? 'left' : undefined)}
      aria-label={rest['aria-label'] ?? rest.label}
    />
  );
}
