/*
 * Lets the user search for layouts and shows the known figures of those chosen, one table per
 * track. The form's layout IDs drive the query, and its answer is filtered against them again
 * before display. Lengths are converted to the user's mileage unit on the way to the cells.
 */
import { groupBy } from 'es-toolkit';
import { useFormContext, useWatch } from 'react-hook-form';
import { useGetTrackLayoutsForEventEditPageQuery } from '../../api/generated/operations/GetTrackLayoutsForEventEditPage.ts';
import { suffixForLength } from '../../domain/display-units.ts';
import { notNullish } from '../../domain/guards.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { Section } from '../../records/Section.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { TrackSearch } from '../tracks/TrackSearch.tsx';
import type { EventFormValues } from './event-form.ts';

const right = 'text-right';
const headerItems = [
  { label: 'Layout(s)' },
  { label: 'Official lap length', align: right },
  { label: 'Sectors', align: right },
  { label: 'Lap length Car Data', align: right },
];

/** The event's layouts, and what is known of them. */
export function EventTrackSection() {
  const { control } = useFormContext<EventFormValues>();
  const layoutIDs = useWatch({ control, name: 'trackLayoutIDs' });
  // An empty choice sends no request. While a changed choice loads, the last answer stays in
  // place, so the tables do not vanish and come back.
  const { data = [] } = useGetTrackLayoutsForEventEditPageQuery(
    { layoutIDs },
    {
      enabled: layoutIDs.length > 0,
      select: ({ trackLayouts }) => (trackLayouts?.items ?? []).filter(notNullish),
      placeholderData: (last) => last,
    },
  );
  const unit = useMileageUnit() ?? 'KILOMETRES';
  // A missing length counts as 0, so the cell shows a zero with its unit instead of staying blank.
  const length = (metres: number | null) => {
    const typedUnit = { type: 'LENGTH', unit } as const;
    return `${convertServerValueToDisplayString({ value: metres ?? 0, typedUnit, limitDecimals: 2 })} ${suffixForLength(unit)}`;
  };
  // The kept answer may still hold layouts that were just removed: going from [a, b] to [a], b
  // disappears at once, before the new answer arrives. In the grouping below, the 'track ' prefix
  // keeps object keys from looking like integers, which JavaScript would sort ahead of the others,
  // so tables keep the order of first appearance.
  const layouts = data.filter(({ _id }) => layoutIDs.includes(_id));
  return (
    <Section title="Track">
      <TrackSearch />
      {Object.entries(groupBy(layouts, ({ trackID }) => `track ${trackID}`)).map(([key, group]) => (
        <GridStyledTable
          key={key}
          tableTitle={group[0].track?.name ?? ''}
          headerItems={headerItems}
          rowItems={group.map(({ name, lapLengthOfficial, NSectorsTiming, lapLengthCarData }) => [
            { value: name },
            { value: length(lapLengthOfficial), cellStyle: right },
            { value: NSectorsTiming, cellStyle: right },
            { value: length(lapLengthCarData), cellStyle: right },
          ])}
        />
      ))}
    </Section>
  );
}
