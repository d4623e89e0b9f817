/*
 * Turns a part key of the layout into either a plain value or a control. The key is read into its
 * pieces and then used to find the specification and the built-in part in the setup. Properties
 * that can't be chosen here are shown as text, and the other two lead to a select for the part or
 * for its reference date.
 */
import type { ServerValue } from '../../../domain/values.ts';
import { convertToLocalTime } from '../../../domain/zones.ts';
import { useClock } from '../../../ui/domain/useClock.ts';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import { FieldHint } from '../FieldHint.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { PartInstancePartSelect } from './PartInstancePartSelect.tsx';
import { PartTrackingReferenceDateSelect } from './PartTrackingReferenceDateSelect.tsx';
import { findPartInstanceForKey, readPartKey, specIdForPartKey, specOfPartKey } from './part-key.ts';

/** The part that is built in for a specification, what is known of it, or from when on its life counts. */
export function PartField(props: LayoutFieldProps) {
  useClock();
  const { fieldKey, backgroundColour, textAlign } = props;
  const { kind, what, property } = readPartKey(fieldKey);
  const specificationID = useSetupFlexContext(({ carSetup }) => specIdForPartKey(fieldKey, carSetup));
  const spec = useSetupFlexContext(({ carSetup }) => specOfPartKey(fieldKey, carSetup));
  const instance = useSetupFlexContext(({ carSetup }) => findPartInstanceForKey(fieldKey, carSetup));

  const isChosenHere = property === 'select' || property === 'trackingItemReferenceDate';
  // A part that has to be in a sub-assembly is only shown, even where the key asks for a choice.
  // This stands before the check for a specification, so plain values never show the hint.
  if (spec?.hasToBeInSubAssembly || !isChosenHere) {
    // "select" is no property of a part, so the part's reference is shown for it.
    const name = property === 'select' ? 'reference' : property;
    const part = instance?.part as Record<string, ServerValue> | null | undefined;
    const value = property === 'trackingItemReferenceDate' ? instance?.trackingItemReferenceDate : part?.[name];
    // Only names ending in "At" or "Date" count, with that letter case, and only if the value is
    // text. The "T" between day and time then becomes a blank.
    const isDate = /(?:At|Date)$/.test(name) && typeof value === 'string';
    return (
      <NonEditableValueField
        value={isDate ? convertToLocalTime(value).replace('T', ' ') : value}
        backgroundColour={backgroundColour}
        textAlign={textAlign}
      />
    );
  }
  if (!specificationID) {
    return <FieldHint text={`Please select ${kind} of location ${what} before you can set the part.`} />;
  }
  // Parts are looked up by the first iteration of a specification. One without a root id is taken
  // as its own root.
  const rootID = spec?.rootSpecificationID ?? specificationID;
  const View = property === 'select' ? PartInstancePartSelect : PartTrackingReferenceDateSelect;
  return <View {...props} specID={rootID} currentPartInstance={instance} />;
}
