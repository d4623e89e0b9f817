import { useMemo } from 'react';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { type AxisDifferences, axisDifferencesOf, differenceOf, type ValueFormat } from './delta-display.ts';

interface DiffDisplay {
  /** Differences show in place of values. */
  isSecondaryDeltaView: boolean;
  formattedDisplayValue?: string;
  hasChanged: boolean;
  delta?: number;
}

interface DisplayedValue extends ValueFormat {
  /** The keys under which the changes may have the value. */
  changeKey?: string;
  fieldKey?: string;
  /** The value as it is, for where there is no difference to show. */
  absoluteDisplayValue?: string;
}

const values: DiffDisplay = { isSecondaryDeltaView: false, hasChanged: false };

/** What a field shows where the analysis panels show what is different in place of the values. */
export function useSetupFieldDiffDisplay({
  changeKey = '',
  fieldKey = '',
  absoluteDisplayValue,
  ...format
}: DisplayedValue): DiffDisplay {
  const isOn = useSetupFlexContext((view) => view.isSecondaryDeltaView);
  const change = useSetupFlexContext(({ isSecondaryDeltaView, changesByKey }) =>
    isSecondaryDeltaView ? (changesByKey.get(changeKey) ?? changesByKey.get(fieldKey)) : undefined,
  );
  return isOn ? { isSecondaryDeltaView: true, ...differenceOf(change, absoluteDisplayValue, format) } : values;
}

interface DisplayedAxes extends ValueFormat {
  fieldKey: string;
  axes: readonly string[];
}

/** The same for a value of three axes. Which of them have changed it tells everywhere. */
export function useSetupFieldAxisDiffDisplay({ fieldKey, axes, typedUnit, leastDecimals }: DisplayedAxes) {
  const isSecondaryDeltaView = useSetupFlexContext((view) => view.isSecondaryDeltaView);
  const change = useSetupFlexContext(({ changesByKey }) => changesByKey.get(fieldKey));
  return useMemo(() => {
    const axisDeltas: AxisDifferences | null = change
      ? axisDifferencesOf(change, axes, { typedUnit, leastDecimals })
      : null;
    const axisChanged =
      axisDeltas && Object.fromEntries(Object.entries(axisDeltas).map(([axis, { hasChanged }]) => [axis, hasChanged]));
    return { isSecondaryDeltaView, axisDeltas, axisChanged };
  }, [isSecondaryDeltaView, change, axes, typedUnit, leastDecimals]);
}
