/*
 * Edits the list of sessions inside the form for a new event, with buttons to add and remove them.
 * The field array supplies the rows, while the inputs bind to their values by index. Nothing is
 * stored here: sessions stay in the form's state with the rest of the event. An error on the list
 * as a whole is shown above the rows, and errors of single fields below their inputs.
 */
import { useFieldArray, useFormContext } from 'react-hook-form';
import { FieldError } from '../../records/FieldError.tsx';
import { Button, IconButton } from '../../ui/Button.tsx';
import { SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { Trash2 } from '../../ui/icons.ts';
import { EventSessionDatePicker } from '../sessions/EventSessionDatePicker.tsx';
import { sessionTypeOptions } from '../sessions/SessionFormFields.tsx';
import { type FullEventValues, newSession } from './full-event.ts';

/** The sessions of an event that is being set up. */
export function FullEventSessionsFields({ trackLayoutID }: { trackLayoutID?: string }) {
  const { control, getValues } = useFormContext<FullEventValues>();
  // Rows are keyed by the ID the field array generates, not by index. When the first of three
  // sessions is removed, the others become 1 and 2 in headings and field names, yet keep their own
  // inputs.
  const { fields, append, remove } = useFieldArray({ control, name: 'sessions' });

  // One begins where the last one ends.
  const add = () => {
    // Read at the moment of the click, so times typed just before count, and without subscribing
    // this component to each change.
    const { sessions, tEventStart } = getValues();
    // If the last session ends at 10:30, the new one is given 10:30. With no session yet, or no
    // end in the last one, the event's start is used instead.
    append(newSession(sessions.at(-1)?.tSessionEnd ?? tEventStart));
  };
  return (
    <section aria-labelledby="event-sessions" className="mt-4 flex flex-col gap-2">
      <header className="flex items-center justify-between">
        <h3 id="event-sessions" className="text-md font-semibold text-strong">
          Event sessions
        </h3>
        <Button addsOne onClick={add}>
          Add Session
        </Button>
      </header>
      <FieldError name="sessions" />
      {fields.map(({ id }, index) => (
        <section key={id} aria-label={`Session ${index + 1}`} className="flex flex-col gap-2 border border-line p-3">
          <header className="flex items-center justify-between">
            <h4 className="font-semibold">Session {index + 1}</h4>
            <IconButton
              icon={Trash2}
              label={`Remove session ${index + 1}`}
              isBesideField
              onClick={() => remove(index)}
            />
          </header>
          <div className="grid grid-cols-3 gap-2">
            <div>
              <TextField control={control} name={`sessions.${index}.sessionName`} label="Session name (timing)" />
              <FieldError name={`sessions.${index}.sessionName`} />
            </div>
            <div>
              <TextField control={control} name={`sessions.${index}.shortName`} label="Short name" />
              <FieldError name={`sessions.${index}.shortName`} />
            </div>
            <div>
              <SelectFieldSingle
                control={control}
                name={`sessions.${index}.sessionType`}
                label="Session type"
                options={sessionTypeOptions}
              />
              <FieldError name={`sessions.${index}.sessionType`} />
            </div>
          </div>
          <EventSessionDatePicker
            name={{ start: `sessions.${index}.tSessionStart`, end: `sessions.${index}.tSessionEnd` }}
            trackLayoutID={trackLayoutID}
          />
        </section>
      ))}
    </section>
  );
}
