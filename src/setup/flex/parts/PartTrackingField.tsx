/*
 * Shows, read-only, what tracking has recorded of one part of the setup for one item. The steps of
 * the key lead to the built-in part, and the setup gives the date up to which its history counts.
 * Where a setup with a run sheet yields no such date, a first query brings the history of the
 * tracked cars, and the second one waits for it. Both stay off until the part and the item are
 * known.
 */
import { useGetDatesOfTrackedCarsQuery } from '../../../api/generated/operations/GetDatesOfTrackedCars.ts';
import { usePartTrackingHistoryForSetupSheetTrackingFieldQuery } from '../../../api/generated/operations/PartTrackingHistoryForSetupSheetTrackingField.ts';
import { whileInSight } from '../../../api/whileInSight.ts';
import { trackedFormat } from '../../../domain/tracked-value.ts';
import { NonEditableValueField } from '../../../ui/NonEditableValueField.tsx';
import { findPartInstance } from '../../runtime/part-instances.ts';
import { useSetupFlexContext } from '../../runtime/SetupContext.tsx';
import type { LayoutFieldProps } from '../layout-field.ts';
import { drivenUntil, trackedUntil } from './tracked-until.ts';
import { trackingValueColour } from './tracking-colour.ts';

/** What a part of the car has run when the setup is driven: tracking.<specification>.<tracking item>.<location>. */
export function PartTrackingField({ fieldKey, backgroundColour, textAlign, decimals }: LayoutFieldProps) {
  // A missing step becomes an empty string, which isKnown below takes for unknown, so no query
  // starts with it.
  const [, specificationID = '', trackingItemID = '', readingLocation] = fieldKey.split('.');
  const instance = useSetupFlexContext(({ carSetup }) =>
    findPartInstance(carSetup, { specificationID, readingLocation }),
  );
  const until = useSetupFlexContext(({ carSetup }) => trackedUntil(carSetup, instance));
  const isUntimed = useSetupFlexContext(({ carSetup }) => !until && !!carSetup?.runSheetID);
  const chassisAssemblyID = useSetupFlexContext(({ carSetup }) => carSetup?.chassisAssemblyID);
  const tracked = { partID: instance?.partID ?? '', trackingItemIDs: [trackingItemID] };
  const isKnown = !!tracked.partID && !!trackingItemID;
  const { data: dates } = useGetDatesOfTrackedCarsQuery(tracked, { enabled: isKnown && isUntimed, ...whileInSight });
  // A setup without a run sheet and without a chosen date asks at once, with endDate undefined. So
  // does an untimed run whose car isn't in the fetched history.
  const { data } = usePartTrackingHistoryForSetupSheetTrackingFieldQuery(
    { ...tracked, endDate: until ?? (dates && drivenUntil(dates, chassisAssemblyID)) },
    { enabled: isKnown && (!isUntimed || !!dates), ...whileInSight },
  );
  const entry = data?.partTracking?.[0];
  const { value, text } = trackingValueColour(entry ?? {});
  const { typedUnit, decimals: ownDecimals } = trackedFormat(entry?.trackingItem ?? {});
  // Text items have their reading in valueString. Only null or undefined falls back to the number,
  // so an empty text stays empty.
  const ownText = typedUnit.type === 'STRING' ? entry?.snapshot?.valueString : undefined;
  return (
    <NonEditableValueField
      value={ownText ?? value}
      typedUnit={typedUnit}
      limitDecimals={decimals ?? ownDecimals}
      backgroundColour={backgroundColour}
      textColour={text || undefined}
      textAlign={textAlign}
    />
  );
}
