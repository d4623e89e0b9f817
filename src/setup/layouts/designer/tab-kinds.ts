/*
 * Lists the tab types that a layout can use, each with its label; `value` is typed by the
 * generated enumeration, so an unknown type fails to compile.
 */
import type { EnumSetupSheetStyleTabType } from '../../../api/generated/enumerations/EnumSetupSheetStyleTabType.ts';

interface TabKind {
  value: EnumSetupSheetStyleTabType;
  label: string;
}

export const tabKinds: readonly TabKind[] = [
  { value: 'CUSTOM', label: 'Custom' },
  { value: 'MASS', label: 'Car Mass (Team, Setup, ...)' },
  { value: 'CHASSIS_MEASUREMENT', label: 'Chassis Measurements' },
  { value: 'MILEAGE', label: 'Manual Mileage' },
  { value: 'XE_CALCULATIONS', label: 'XE Calculations' },
];
