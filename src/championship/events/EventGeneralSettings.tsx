/*
 * Edits the event's basic fields: name, type, number, dates, participants and a JSON payload. The
 * inputs bind to the surrounding form by field name, so nothing is stored here and a form provider
 * must be present above. The people to choose from come from their own query, reduced to options
 * before they reach the component.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import { useGetBasicPersonListQuery } from '../../api/generated/operations/GetBasicPersonList.ts';
import type { GetBasicPersonListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { FieldError } from '../../records/FieldError.tsx';
import { Section } from '../../records/Section.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { SelectFieldMultiple, SelectFieldSingle } from '../../ui/form/SelectField.tsx';
import { TextareaField } from '../../ui/form/TextareaField.tsx';
import { TextField } from '../../ui/form/TextField.tsx';
import { EventSessionDatePicker } from '../sessions/EventSessionDatePicker.tsx';
import type { EventFormValues } from './event-form.ts';
import { eventTypeOptions } from './event-types.ts';

/** Everybody but the drivers, who belong to the cars. */
const participantsOf = ({ people }: GetBasicPersonListQuery) =>
  (people?.items ?? [])
    .filter(notNullish)
    .filter(({ role }) => role !== 'DRIVER')
    .map(({ _id, name }) => ({ label: name ?? '', value: _id }));

/**
 * Must be rendered inside the event form's provider, as the control is taken from context. An
 * event type missing from the options is still shown, by its raw value.
 */
export function EventGeneralSettings() {
  const { control } = useFormContext<EventFormValues>();
  // Only the first layout is taken, and it is undefined when none is chosen. Watching it passes a
  // new choice on to the date picker without a reload.
  const [trackLayoutID] = useWatch({ control, name: 'trackLayoutIDs' });
  // The selector lives at module level, so its reference is stable and the options are not rebuilt
  // on each render. Until data arrives the list is empty and the field shows as loading; after a
  // failed query it is disabled. People without a role stay in the list, since only the exact role
  // 'DRIVER' is filtered out.
  const { data = [], isLoading, isError } = useGetBasicPersonListQuery(undefined, { select: participantsOf });
  return (
    <Section title="General Settings">
      <TextField control={control} name="name" label="Name" />
      <div className="grid grid-cols-2 gap-2">
        <SelectFieldSingle
          control={control}
          name="eventType"
          label="Event Type"
          options={eventTypeOptions}
          valuesNotInOptions="show-value-as-label"
        />
        <div>
          <NumberField
            control={control}
            name="NEventSeason"
            label="Event Number"
            step={1}
            rules={{ required: 'Event Number is required' }}
          />
          <FieldError name="NEventSeason" />
        </div>
      </div>
      <EventSessionDatePicker name={{ start: 'tEventStart', end: 'tEventEnd' }} trackLayoutID={trackLayoutID} />
      <SelectFieldMultiple
        control={control}
        name="participantIDs"
        label="Assign Participants"
        options={data}
        loading={isLoading}
        disabled={isError}
        multipleBadgesLayout="multi-line"
      />
      <TextareaField
        control={control}
        name="customSimulationPayload"
        label="Custom simulation payload"
        rows={5}
        isJSON
        toolTipText="Add Custom Simulation Payload"
      />
    </Section>
  );
}
