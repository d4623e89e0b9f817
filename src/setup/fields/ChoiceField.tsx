import { useMemo } from 'react';
import type { Path } from '../../api/edits/record-path.ts';
import type { Option } from '../sheets/options/options.ts';
import { asListed, optionElements } from './option-elements.tsx';
import { SetupSheetField, type SetupSheetFieldProps } from './SetupSheetField.tsx';
import { useFormerOption } from './useFormerOption.tsx';

export interface ChoiceFieldProps extends Omit<SetupSheetFieldProps, 'type' | 'children'> {
  path: Path;
  /** Always the same object for the same list. */
  options: readonly Option[];
}

/** A value of the setup that is chosen from a list. Choosing the empty entry clears it. */
export function ChoiceField({ options, converter, ...field }: ChoiceFieldProps) {
  const { path, typedUnit } = field;
  const { elements, byText } = optionElements(options);
  const former = useFormerOption({ path, typedUnit, converter, isOffered: (text) => byText.has(text) });
  const listed = useMemo(() => (typedUnit ? undefined : { toServer: asListed(options) }), [options, typedUnit]);
  return (
    <SetupSheetField {...field} textAlign="left" type="select" savesChoice converter={converter ?? listed}>
      <option value="">{'\u00a0'}</option>
      {former}
      {elements}
    </SetupSheetField>
  );
}
