import { usePartTrackingHistoryForSetupSheetTrackingFieldQuery } from '../../../api/generated/operations/PartTrackingHistoryForSetupSheetTrackingField.ts';
import { trackedFormat } from '../../../domain/tracked-value.ts';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { findPartInstance } from '../../runtime/part-instances.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { trackingValueColour } from './tracking-colour.ts';

/** What a part of the car has run when the setup is driven: tracking.<specification>.<tracking item>.<location>. */
export function PartTrackingField({ fieldKey, backgroundColour, textAlign, limitDecimals }: LayoutFieldProps) {
  const [, specificationID = '', trackingItemID = '', readingLocation] = fieldKey.split('.');
  const instance = useSetupFlexContext(({ carSetup }) =>
    findPartInstance(carSetup, { specificationID, readingLocation }),
  );
  const startTime = useSetupFlexContext(({ carSetup }) => carSetup?.runSheet?.startTime);
  const partID = instance?.partID ?? '';
  const endDate = instance?.trackingItemReferenceDate ?? startTime;
  const { data } = usePartTrackingHistoryForSetupSheetTrackingFieldQuery(
    { partID, endDate, trackingItemIDs: [trackingItemID] },
    { enabled: !!partID && !!trackingItemID },
  );
  const entry = data?.partTracking?.[0];
  const { value, text } = trackingValueColour(entry ?? {});
  const { typedUnit, decimals } = trackedFormat(entry?.trackingItem ?? {});
  const ownText = typedUnit.type === 'STRING' ? entry?.snapshot?.valueString : undefined;
  return (
    <NonEditableValueField
      value={ownText ?? value}
      typedUnit={typedUnit}
      limitDecimals={limitDecimals ?? decimals}
      backgroundColour={backgroundColour}
      textColour={text || undefined}
      textAlign={textAlign}
    />
  );
}
