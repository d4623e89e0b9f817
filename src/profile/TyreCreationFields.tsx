import { InputFormField } from '../ui/older-form/InputFormField.tsx';
import { useLegacyField } from '../ui/older-form/LegacyForm.tsx';
import { tyreSetNamePreview } from './profileUpdate.ts';

export function TyreCreationFields({ stored }: { stored: string | null }) {
  const { value: format } = useLegacyField('defaultTyreSetNameFormat');
  return (
    <>
      <InputFormField name="defaultTyreSetNameFormat" label={tyreSetNamePreview(format || stored || '')} />
      <InputFormField
        as="number"
        step="any"
        name="defaultTyreReferenceTemperature"
        label="Default Tyre Reference Temperature"
        unit="°C"
        toolTip="The reference temperature used when calculating pressure compensation"
      />
    </>
  );
}
