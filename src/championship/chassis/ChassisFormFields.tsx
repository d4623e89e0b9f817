/*
 * Supplies the inputs of a chassis, without a form of their own, so that adding and editing can
 * show the same ones.
 */
import { EnumChassisSetupSheetStyle } from '../../api/generated/enumerations/EnumChassisSetupSheetStyle.ts';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';

/**
 * Rest destructuring takes FLEX out wherever it stands in the enumeration, so it can be appended
 * once at the end.
 */
const { FLEX, ...carStyles } = EnumChassisSetupSheetStyle;
/** The sheets of single cars, and last the one that fits every car. */
const styles = [...Object.values(carStyles), FLEX];

export const ChassisFormFields = () => (
  <>
    <InputFormField name="reference" label="Chassis Reference" required />
    <InputFormField name="type" label="Chassis Type" required />
    <InputFormField name="setupSheetStyle" label="Setup Sheet Style" as="select">
      <option value="">{'\u00a0'}</option>
      {styles.map((style) => (
        <option key={style}>{style}</option>
      ))}
    </InputFormField>
  </>
);
