import { type ReactNode, useMemo } from 'react';
import { DEFAULT_TYRE_PRESSURE_SETTINGS } from '../../api/edits/pressure-settings.ts';
import type { EnumPressureUnit } from '../../api/generated/enumerations/EnumPressureUnit.ts';
import type { EnumTemperatureUnit } from '../../api/generated/enumerations/EnumTemperatureUnit.ts';
import type { TyrePressureSheetVars } from '../../api/generated/types.ts';
import { createLive } from '../../frame/base/createLive.tsx';
import { hasRequiredRoles } from '../../frame/base/loginChecks.ts';
import { createRecordField } from '../../records/createRecordField.tsx';
import type { TyrePressureSettings } from './tyre-pressures.ts';

interface View {
  /** With the default coefficients where it has none of its own. */
  sheet?: TyrePressureSheetVars & { tyrePressureSettings: TyrePressureSettings };
  pressureUnit: EnumPressureUnit;
  temperatureUnit: EnumTemperatureUnit;
  showsReference: boolean;
}

const { LiveProvider, useLive, useLatest } = createLive<View>({
  pressureUnit: 'BAR',
  temperatureUnit: 'CELSIUS',
  showsReference: false,
});

/** One value of the sheet around it, or of how it is looked at. */
export const usePressureSheet = useLive;
export const useLatestPressureSheet = useLatest;

export const useSettings = () =>
  usePressureSheet(({ sheet }) => sheet?.tyrePressureSettings ?? DEFAULT_TYRE_PRESSURE_SETTINGS);

interface PressureSheetProviderProps extends Omit<View, 'sheet'> {
  sheet: TyrePressureSheetVars;
  children: ReactNode;
}

export function PressureSheetProvider({ sheet, children, ...look }: PressureSheetProviderProps) {
  const { pressureUnit, temperatureUnit, showsReference } = look;
  const view = useMemo(
    () => ({
      sheet: {
        ...sheet,
        // By these two it is found and saved.
        _id: `${sheet.eventID} ${sheet.contestantID}`,
        tyrePressureSettings: { ...DEFAULT_TYRE_PRESSURE_SETTINGS, ...sheet.tyrePressureSettings },
      },
      pressureUnit,
      temperatureUnit,
      showsReference,
    }),
    [sheet, pressureUnit, temperatureUnit, showsReference],
  );
  return <LiveProvider view={view}>{children}</LiveProvider>;
}

/** A coefficient of the sheet, or a value that is planned for a tyre set. It saves itself. */
export const PressureSheetField = createRecordField<View>({
  kind: 'UpdateTyrePressureSheetMutation',
  testid: 'tyrepressurefield',
  useView: useLive,
  recordOf: ({ sheet }) => sheet,
  isEditable: ({ sheet }) => !!sheet && !hasRequiredRoles(['READ_ONLY']),
});
