/*
 * Draws the base tab of the configuration editor: the name, the race series and the settings that
 * change between events. The inputs are bound to the form around the tab by their names, where a
 * dotted name is a path into the nested values. The race series isn't part of that form here; it
 * is read from the query and shown as text.
 */
import { useParams } from 'react-router';
import { useGetCarDataServiceConfigQuery } from '../../../api/generated/operations/GetCarDataServiceConfig.ts';
import { Section } from '../../../records/Section.tsx';
import { InputFormField } from '../../../ui/stateful-form/InputFormField.tsx';
import { EventFormField } from '../../forms/EventFormField.tsx';

/** What one changes from event to event. */
export function CarDataServiceBaseTab() {
  // The id comes from the route, as in the page around this tab, so both ask for the same
  // configuration.
  const { id = '' } = useParams();
  // Until the query has answered, or if there is no series, the name is undefined and nothing is
  // drawn after the label.
  const { data: raceSeries } = useGetCarDataServiceConfigQuery(
    { id },
    { select: ({ carDataServiceConfig }) => carDataServiceConfig?.raceSeries?.name },
  );
  return (
    <div className="flex max-w-144 flex-col gap-2 pt-3">
      <InputFormField name="name" label="Name" required />
      <p>
        <span className="text-muted">RaceSeries:</span> {raceSeries}
      </p>
      <Section title="Typically changed between events:">
        <EventFormField name="PostProcessingConfig.EventConfiguration.EventId" />
        <OutputPrefixField />
        <InputFormField
          name="PostProcessingConfig.SessionManagerConfiguration.OffloadFolder"
          label="OffloadFolder"
          required
        />
        <InputFormField
          name="PostProcessingConfig.ApplicationSettingsConfiguration.ProcessedFolder"
          label="ProcessedFolder"
          toolTip="Folder where the post-processed and augmented files should be saved to"
        />
        <InputFormField
          name="PostProcessingConfig.ApplicationSettingsConfiguration.ResultsFolder"
          label="ResultsFolder"
          toolTip="Folder where the data service results .json files should be saved to"
        />
      </Section>
    </div>
  );
}

/**
 * What the label calls a prefix is stored as the EventDescription of the event configuration.
 */
export const OutputPrefixField = () => (
  <InputFormField
    name="PostProcessingConfig.EventConfiguration.EventDescription"
    label="Output File Prefix"
    toolTip="Additional prefix for the output .json file"
  />
);
