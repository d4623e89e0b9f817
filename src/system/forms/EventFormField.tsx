import { FieldLabel } from '../../ui/fieldLook.tsx';
import { useLegacyField } from '../../ui/older-form/LegacyForm.tsx';
import { EventSelect } from './EventSelect.tsx';

type EventFormFieldProps = { name: string; isReadOnly?: boolean };

/** The choice of an event in a form of the older generation, whose field holds its id. */
export function EventFormField({ name, isReadOnly }: EventFormFieldProps) {
  const { value, onChange } = useLegacyField(name);
  return (
    // No label element: a click on it would press the first button inside, which removes the event.
    <div>
      <FieldLabel>Event</FieldLabel>
      <EventSelect value={value} onChange={onChange} isReadOnly={isReadOnly} />
    </div>
  );
}
