/*
 * Edits the event's fuel density and, below it, the consumption for each chosen layout. The tabs
 * watch the form's layout list, so choosing or dropping a layout in another section changes them
 * at once. The race series ID is only passed through to the consumption tables.
 */
import { useFormContext, useWatch } from 'react-hook-form';
import { Section } from '../../records/Section.tsx';
import { NumberField } from '../../ui/form/NumberField.tsx';
import { Tabs } from '../../ui/Tabs.tsx';
import { useTrackList } from '../tracks/track-list.ts';
import { EventConsumptionTable } from './EventConsumptionTable.tsx';
import type { EventFormValues } from './event-form.ts';

type Props = { raceSeriesID?: string };

export function EventFuelAndConsumption({ raceSeriesID }: Props) {
  const { control } = useFormContext<EventFormValues>();
  return (
    <Section title="Fuel and Consumption">
      <NumberField control={control} name="DFuel" label="Fuel Density" suffix="kg/l" className="w-48" />
      <EventConsumptionTabs raceSeriesID={raceSeriesID} />
    </Section>
  );
}

/** One tab for each chosen layout of the event's track, in the track's order. */
function EventConsumptionTabs({ raceSeriesID }: Props) {
  const { control } = useFormContext<EventFormValues>();
  const chosen = useWatch({ control, name: 'trackLayoutIDs' });
  const { options } = useTrackList();
  // The first chosen layout decides the track. A chosen layout that belongs to a different track
  // gets no tab.
  const track = options.find(({ children }) => children.some(({ value }) => value === chosen[0]));
  // Filtering the track's own children sets the order: with children a, b, c and chosen [c, a],
  // the tabs are a, c. The key below is then "a,c", so choosing the same layouts in another order
  // does not reset the open tab.
  const layouts = track?.children.filter(({ value }) => chosen.includes(value)) ?? [];
  if (!layouts.length) return <p className="text-muted">Please select a layout to enable consumption inputs</p>;
  return (
    <Tabs
      // A tab that is taken away must not stay the open one.
      key={layouts.map(({ value }) => value).join()}
      label="Track layouts"
      tabs={layouts.map(({ label, value }) => ({
        value,
        label: label || 'Track Layout',
        content: <EventConsumptionTable layoutID={value} raceSeriesID={raceSeriesID} />,
      }))}
    />
  );
}
