/*
 * Shows the date and one number field for each element of an array item, with the item's picture
 * or a line of text in its place. Each field writes to its own index of arrayValues in the
 * surrounding form.
 */
import { useFormStateValues } from '../../ui/form/useFormStateValues.ts';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { arrayElementColour } from './arrayElementColour.ts';
import type { TrackingValues } from './tracking-records.ts';
import { type TrackingItem, trackingUnit } from './tracking-texts.ts';

/** A value at each of several places, beside a picture that shows where they are. */
export function TrackingArrayFields({ item }: { item: TrackingItem }) {
  // Taken from the live form, so a field's colour follows what is typed. An index not filled in
  // yet gives undefined, which has no colour.
  const { arrayValues } = useFormStateValues<TrackingValues>().values;
  // Names count from 0 and labels from 1: three elements give arrayValues.0 to arrayValues.2 under
  // 1: to 3:. Without a number of elements there are no fields.
  return (
    <>
      <DateTimeFormField name="date" label="Date" isPast />
      <div className="grid max-h-125 grid-cols-2 gap-4">
        <div className="grid min-h-40 place-items-center overflow-hidden border border-line-soft text-muted">
          {item.measurementImage ? (
            <img src={item.measurementImage} alt="Where to measure" className="max-h-full max-w-full object-contain" />
          ) : (
            'No template picture'
          )}
        </div>
        <div className="flex flex-col gap-1 overflow-y-auto">
          {Array.from({ length: item.arrayElements ?? 0 }, (_, index) => (
            <InputFormField
              key={index}
              as="number"
              step="any"
              name={`arrayValues.${index}`}
              label={`${index + 1}:`}
              typedUnit={trackingUnit(item)}
              className={arrayElementColour(item, arrayValues?.[index])}
            />
          ))}
        </div>
      </div>
    </>
  );
}
