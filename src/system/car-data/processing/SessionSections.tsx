/*
 * Sections of the processing form for the event, the session manager, the session types and the
 * queues. They pass nothing to each other but meet in the form around them: the session types are
 * defined in one section and chosen in the selects of the session manager and the queues. Rows of
 * session types and queues are field arrays, while the offloaded session types are a plain list of
 * texts kept by `TextList`.
 */
import { useFieldArray } from 'react-hook-form';
import { Button, IconButton } from '../../../ui/Button.tsx';
import { Plus, Trash2 } from '../../../ui/icons.ts';
import { StyledSelectSmall } from '../../../ui/StyledSelectSmall.tsx';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import { EventFormField } from '../../forms/EventFormField.tsx';
import { OutputPrefixField } from '../editor/CarDataServiceBaseTab.tsx';
import { ConfigBox, ConfigSection } from './ConfigSection.tsx';
import { NameField } from './NameField.tsx';
import { queues, sessionTypes } from './named-records.ts';
import { SessionTypeEditor } from './SessionTypeEditor.tsx';
import { TextList } from './TextList.tsx';
import { useSessionTypeOptions } from './useNameOptions.tsx';

export const EventConfigurationSection = () => (
  <ConfigSection title="Event Configuration">
    <EventFormField name="PostProcessingConfig.EventConfiguration.EventId" />
    <OutputPrefixField />
  </ConfigSection>
);

const manager = 'PostProcessingConfig.SessionManagerConfiguration';

export function SessionManagerSection() {
  // One set of options serves the select of each entry. `control` only replaces the text field of
  // `TextList`: it gets the entry and a function that writes this entry back, so the form still
  // holds a list of texts. A newly added entry is an empty text until something is chosen.
  const options = useSessionTypeOptions();
  return (
    <ConfigSection
      title="Session Manager Configuration"
      hint="Specify the data folder on disk and the session types the data service should be reading."
    >
      <InputFormField name={`${manager}.OffloadFolder`} label="OffloadFolder" required />
      <ConfigBox
        title="Offload Session Types:"
        hint="Specify only the session types the data service should be reading. You can use custom names if the sessions are defined correctly in the session type configuration section."
      >
        <TextList
          name={`${manager}.OffloadSessionTypes`}
          label="SessionType"
          addText="Add Offload Session Type"
          control={(type, change) => (
            <StyledSelectSmall
              required
              aria-label="SessionType"
              className="w-64"
              value={type}
              onChange={({ currentTarget }) => change(currentTarget.value)}
            >
              {options}
            </StyledSelectSmall>
          )}
        />
      </ConfigBox>
    </ConfigSection>
  );
}

export function SessionTypesSection() {
  // A new session type is an empty object. That is enough for its editor, as `TextList` takes a
  // missing list for an empty one. The key is the lasting `id`, but the editor gets the index,
  // because its paths must follow when an earlier session type is removed.
  const { fields, append, remove } = useFieldArray({ name: sessionTypes.list });
  return (
    <ConfigSection title="Session Types Configuration" hint="Specify the session types.">
      {fields.map(({ id }, index) => (
        <SessionTypeEditor key={id} index={index} onRemove={() => remove(index)} />
      ))}
      <Button condensed icon={Plus} className="w-fit" onClick={() => append({})}>
        Add Session Type
      </Button>
    </ConfigSection>
  );
}

export function QueueManagerSection() {
  // The name goes through `NameField` rather than a plain field, because engines choose their
  // queue by name. A plain field would change the name of the queue alone and leave whatever
  // refers to it with the former one. A new queue starts with an empty name and session type, and
  // both are required.
  const { fields, append, remove } = useFieldArray({ name: queues.list });
  const options = useSessionTypeOptions();
  return (
    <ConfigSection
      title="Queue Manager Configuration"
      hint="Specify the session type which should be associated to the queues"
    >
      {fields.map(({ id }, index) => (
        <div key={id} className="flex items-center gap-2">
          <NameField of={queues} index={index} required />
          <InputFormField name={`${queues.list}.${index}.SessionType`} label="SessionType" as="select" required>
            {options}
          </InputFormField>
          <IconButton
            icon={Trash2}
            label={`Remove queue ${index + 1}`}
            isBesideField
            className="enabled:hover:text-error"
            onClick={() => remove(index)}
          />
        </div>
      ))}
      <Button condensed icon={Plus} className="w-fit" onClick={() => append({ Name: '', SessionType: '' })}>
        Add Queue
      </Button>
    </ConfigSection>
  );
}
