import { useMemo } from 'react';
import { saveValue } from '../../api/edits/edits.ts';
import { pathOf, valueAt } from '../../api/edits/record-path.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { convertServerValueToDisplayString, type ServerValue } from '../../domain/values.ts';
import { BaseFieldErrorBoundary } from '../../ui/live-field/BaseFieldErrorBoundary.tsx';
import type { RawBaseFieldProps } from '../../ui/live-field/RawBaseField.tsx';
import type { SaveValue } from '../../ui/live-field/useFieldEdit.ts';
import { useRunSheetContext } from './RunSheetContext.tsx';

type RunSheetFieldProps = Omit<
  RawBaseFieldProps,
  'currentServerValue' | 'updateValueOnServer' | 'valueSourceId' | 'testid'
> & {
  /**
   * Where the value stands in the run sheet: "weather.TAir", "tyreFL.TTyreSurface[1]", or by what an entry holds:
   * "consumptions[trackLayoutID=7].fuelRequired.pushLap".
   */
  name: string;
  /** A map above `name` that the server takes only whole. Lists are known by their brackets. */
  groupPath?: string;
};

/** A value as the person reads it; that of a select is an id. */
function textOf(
  value: ServerValue,
  { type = 'text', typedUnit, limitDecimals, fixedDecimals }: Partial<RunSheetFieldProps>,
) {
  if (type === 'select') return '';
  const text = convertServerValueToDisplayString({ value, type, typedUnit, limitDecimals, fixedDecimals });
  return `${text} ${suffixForTypedUnit(typedUnit)}`.trim();
}

/** One value of the run sheet around it, which saves itself. Redraws only when this value changes. */
export function RunSheetField({ name, groupPath, disabled, ...rest }: RunSheetFieldProps) {
  const path = useMemo(() => pathOf(name, groupPath), [name, groupPath]);
  const id = useRunSheetContext(({ runSheet }) => runSheet?._id);
  const value = useRunSheetContext(({ runSheet }) => valueAt(runSheet, path));
  const isEditable = useRunSheetContext((view) => view.isEditable);

  const save: SaveValue = (typed, { onSuccess, onError }) => {
    // It may take until the server is back. The field shows that it is on its way, and the person goes on.
    if (id)
      saveValue('UpdateRunsheetMutation', id, name, typed, groupPath, textOf(typed, rest)).then(onSuccess, onError);
  };
  return (
    <BaseFieldErrorBoundary
      {...rest}
      currentServerValue={value === undefined ? '' : value}
      updateValueOnServer={save}
      valueSourceId={id}
      disabled={disabled ?? !isEditable}
      testid={`runsheetfield-${name}`}
    />
  );
}
