import { FieldLabel } from '../../ui/fieldLook.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { EventSelect } from './EventSelect.tsx';

type EventFormFieldProps = { name: string; isReadOnly?: boolean };

/** The choice of an event in a `StatefulForm`, whose field holds its id. */
export function EventFormField({ name, isReadOnly }: EventFormFieldProps) {
  const { value, onChange } = useStatefulField(name);
  return (
    // No label element: a click on it would press the first button inside, which removes the event.
    <div>
      <FieldLabel>Event</FieldLabel>
      <EventSelect value={value} onChange={onChange} isReadOnly={isReadOnly} />
    </div>
  );
}
