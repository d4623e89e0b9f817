/*
 * Follows the event chosen in the surrounding form, even before that is saved, and offers its
 * session names for editing. It must be rendered inside that form, as the id comes from the form's
 * state.
 */
import { useGetEventNameForTimingConfigQuery } from '../../api/generated/operations/GetEventNameForTimingConfig.ts';
import { Section } from '../../records/Section.tsx';
import { Empty } from '../../ui/Empty.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { SessionNamesTable } from './SessionNamesTable.tsx';

/** The sessions of the event that the form around it names, whose names the stream must know. */
export function TimingEventSessionsPanel() {
  const { value: id } = useStatefulField('eventID');
  const { data: name } = useGetEventNameForTimingConfigQuery(
    { id },
    { enabled: !!id, select: ({ event }) => event?.name },
  );
  // The key mounts a new table for another event, so names typed for the previous one don't carry
  // over.
  return (
    <Section title="Sessions">
      {id ? (
        <>
          <p>
            Adjust Session names for <b>{name}</b> if necessary:
          </p>
          <SessionNamesTable key={id} eventID={id} />
        </>
      ) : (
        <Empty text="No event is chosen" hint="Its sessions show here" />
      )}
    </Section>
  );
}
