/*
 * Decides what a layout item for the parts of a car shows. A key that ends in "specification" gets
 * the select for its group, and other keys are resolved against the current setup to a
 * specification and one of its properties. Only when all of that is found does AdjustableField
 * render; until then a hint or a note says what is lacking.
 */
import { typenameToAdjustableFieldName } from '../../domain/adjustable-properties.ts';
import { FieldHint, FieldNote } from '../flex/FieldHint.tsx';
import type { LayoutFieldProps } from '../flex/layout-field.ts';
import { useSetupFlexContext } from '../runtime/SetupContext.tsx';
import { AdjustableField } from './AdjustableField.tsx';
import { propertyOf, readAdjustableKey, specificationOfKey } from './adjustable-key.ts';
import { SpecGroupSpecificationSelect } from './SpecGroupSpecificationSelect.tsx';

/** What is set on the parts of the car, and which specification of a group they have. */
export function CustomSpecField(props: LayoutFieldProps) {
  if (!props.fieldKey) return <FieldNote>This Item has no field key</FieldNote>;
  if (props.fieldKey.endsWith('specification')) return <SpecGroupSpecificationSelect {...props} />;
  return <CustomSpecMeasurementField {...props} />;
}

/**
 * Reads everything from the key before the first return, so the hooks run in the same order
 * whatever is missing.
 */
function CustomSpecMeasurementField(props: LayoutFieldProps) {
  const { fieldKey } = props;
  const { index, readingLocation } = readAdjustableKey(fieldKey);
  const hasAssembly = useSetupFlexContext(({ carSetup }) => !!carSetup?.chassisAssembly);
  const specificationID = useSetupFlexContext(({ carSetup }) => specificationOfKey(fieldKey, carSetup));
  const property = useSetupFlexContext(({ carSetup }) => propertyOf(specificationID, index, carSetup?.chassisSpec));
  // Comes before the check of the specification, so that a setup without an assembly gets the hint
  // about the assembly first. Both hints name something the user can do.
  if (!hasAssembly) {
    const text = 'Please define an assembly for the current car setup before you can adjust these values.';
    return <FieldHint isWarning text={text} />;
  }
  if (!specificationID) {
    const text = 'Please select a specification out of the group before you can enter adjustable values.';
    return <FieldHint isWarning text={text} />;
  }
  // Also catches a property that wasn't found at all.
  if (!property?.__typename) return <FieldNote>Adjustable Property has no type</FieldNote>;
  // AdjustableField looks up choices and units by this name, so a type without one stops here.
  if (!typenameToAdjustableFieldName(property.__typename)) return <FieldNote>Fieldname not found</FieldNote>;
  return (
    <AdjustableField
      {...props}
      property={property}
      specificationID={specificationID}
      index={index}
      readingLocation={readingLocation}
    />
  );
}
