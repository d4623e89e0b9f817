/*
 * Chooses the form fields for a tracking record, with the notes below them in either case. An
 * array item gets its date and one field per element; any other item gets a type, a date and the
 * value field that suits that type. The fields work on the surrounding form, so changing the type
 * there at once changes which ones are shown.
 */
import { isDistance } from '../../domain/is-distance.ts';
import { useFormStateValues } from '../../ui/form/useFormStateValues.ts';
import { DateTimeFormField } from '../../ui/stateful-form/DateTimeFormField.tsx';
import { InputFormField } from '../../ui/stateful-form/InputFormField.tsx';
import { TrackingArrayFields } from './TrackingArrayFields.tsx';
import { TrackingNotesField } from './TrackingNotesField.tsx';
import type { TrackingValues } from './tracking-records.ts';
import { isText, type TrackingItem, trackingUnit } from './tracking-texts.ts';

interface TrackingRecordFieldsProps {
  item: TrackingItem;
  /** What a record is was decided when it was written. */
  isStored?: boolean;
}

/** The fields of a record, by what its item is measured in. */
export const TrackingRecordFields = ({ item, isStored }: TrackingRecordFieldsProps) => (
  <>
    {item.isArray ? <TrackingArrayFields item={item} /> : <SingleValueFields item={item} isStored={isStored} />}
    <TrackingNotesField />
  </>
);

function SingleValueFields({ item, isStored }: TrackingRecordFieldsProps) {
  // Read from the form and not from a prop, as the reset box and the value field depend on what is
  // selected now.
  const { type } = useFormStateValues<TrackingValues>().values;
  return (
    <>
      <InputFormField
        as="select"
        name="type"
        label="Type (Override is only available for cumulative calculations)"
        required
        disabled={isStored}
      >
        <option value="" aria-label="None" />
        <option value="GENERAL">General</option>
        {item.cumulativeCalculation && <option value="OVERRIDE">Override</option>}
        <option value="VALUE">Value</option>
      </InputFormField>
      {type === 'GENERAL' && item.resettable && <InputFormField as="checkbox" name="reset" label="Reset" />}
      <div className="grid grid-cols-2 gap-2">
        <DateTimeFormField name="date" label="Date" isPast />
        <ValueField item={item} type={type} />
      </div>
    </>
  );
}

function ValueField({ item, type }: { item: TrackingItem; type: TrackingValues['type'] }) {
  // Shared by both number fields. The step of any lets fractions through, which a number input
  // would otherwise refuse.
  const number = { as: 'number', step: 'any', required: true, typedUnit: trackingUnit(item) } as const;
  // Only a distance has a lower bound, and only for its cumulative value; the plain value field
  // has none.
  const least = isDistance(item) ? 0 : undefined;
  if (type === 'OVERRIDE')
    return <InputFormField {...number} name="cumulativeValue" label="Cumulative value" min={least} />;
  // A general record, or a type not chosen yet, has no value to enter, so just the date remains.
  if (type !== 'VALUE') return null;
  if (isText(item)) return <InputFormField name="valueString" label="Value" required />;
  return <InputFormField {...number} name="value" label="Value" />;
}
