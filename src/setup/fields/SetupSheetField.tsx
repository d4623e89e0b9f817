import { useMemo } from 'react';
import { setupPathOf } from '../../api/edits/setup-path.ts';
import { FlexSetupSheetField, type FlexSetupSheetFieldProps } from '../flex/FlexSetupSheetField.tsx';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';

export type SetupSheetFieldProps = Omit<FlexSetupSheetFieldProps, 'isForwarded' | 'getUnit' | 'userCanEdit'> & {
  disabled?: boolean;
};

/**
 * One value of the setup in the sheet or the table of its car model. It saves itself, together with what follows from
 * it, and may be changed by whoever may change the setup.
 */
export function SetupSheetField({ disabled, ...field }: SetupSheetFieldProps) {
  const path = useMemo(() => setupPathOf(field.name), [field.name]);
  const userCanEdit = useSetupContext((view) => view.userCanEdit) && !disabled;
  return <FlexSetupSheetField path={path} {...field} userCanEdit={userCanEdit} />;
}
