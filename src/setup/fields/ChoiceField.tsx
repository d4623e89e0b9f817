import { useMemo } from 'react';
import { type Path, valueAt } from '../../api/edits/record-path.ts';
import { fieldText } from '../../domain/field-text.ts';
import type { ServerValue } from '../../domain/values.ts';
import { useSetupContext } from '../runtime/SetupContextProvider.tsx';
import type { Option } from '../sheets/options/options.ts';
import { asListed, optionElements } from './option-elements.tsx';
import { SetupSheetField, type SetupSheetFieldProps } from './SetupSheetField.tsx';

export interface ChoiceFieldProps extends Omit<SetupSheetFieldProps, 'type' | 'children'> {
  path: Path;
  /** Always the same object for the same list. */
  options: readonly Option[];
}

/** A value of the setup that is chosen from a list. Choosing the empty entry clears it. */
export function ChoiceField({ options, converter, ...field }: ChoiceFieldProps) {
  const { path, typedUnit } = field;
  const stored: ServerValue = useSetupContext(({ carSetup }) => valueAt(carSetup, path));
  const shown = converter?.fromServer ? converter.fromServer(stored) : stored;
  const chosen = fieldText(shown, { type: 'select', typedUnit });
  const { elements, byText } = optionElements(options);
  const listed = useMemo(() => (typedUnit ? undefined : { toServer: asListed(options) }), [options, typedUnit]);
  return (
    <SetupSheetField {...field} textAlign="left" type="select" savesChoice converter={converter ?? listed}>
      <option value="">{'\u00a0'}</option>
      {/* What was stored shows, also when the list doesn't have it any more. */}
      {chosen && !byText.has(chosen) && <option value={chosen}>{chosen}</option>}
      {elements}
    </SetupSheetField>
  );
}
