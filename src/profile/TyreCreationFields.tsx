/*
 * Renders the tyre defaults of the profile form, where the name format's label doubles as a live
 * preview of the name it produces.
 */
import { InputFormField } from '../ui/stateful-form/InputFormField.tsx';
import { useStatefulField } from '../ui/stateful-form/StatefulForm.tsx';
import { tyreSetNamePreview } from './profileUpdate.ts';

export function TyreCreationFields({ stored }: { stored: string | null }) {
  // Subscribes to the field, so typing `x-s-p` changes the label to end in `Car01-1-FL`. While the
  // field is empty, the loaded format is previewed.
  const { value: format } = useStatefulField('defaultTyreSetNameFormat');
  return (
    <>
      <InputFormField name="defaultTyreSetNameFormat" label={tyreSetNamePreview(format || stored || '')} />
      <InputFormField
        as="number"
        step="any"
        name="defaultTyreReferenceTemperature"
        label="Default Tyre Reference Temperature"
        suffix="°C"
        toolTip="The reference temperature used when calculating pressure compensation"
      />
    </>
  );
}
