/*
 * Shows the tracking sources defined on a chassis specification next to the values recorded for a
 * car, and offers two mutations that regenerate data. Sources and records come from separate
 * queries, each waiting for its own ID, and meet in the values table. Both mutations refresh the
 * same value queries, but they report success differently: one with a fixed text, the other with
 * counts from its answer.
 */
import { useFixAssemblyTrackingMutation } from '../../api/generated/operations/FixAssemblyTracking.ts';
import { useFixTrackingForAssemblyPartsMutation } from '../../api/generated/operations/FixTrackingForAssemblyParts.ts';
import { useGetTrackingSourceRecordsOnChassisAssemblyForAssemblyPageQuery } from '../../api/generated/operations/GetTrackingSourceRecordsOnChassisAssemblyForAssemblyPage.ts';
import { useGetTrackingSourcesOnChassisSpecForAssemblyPageQuery } from '../../api/generated/operations/GetTrackingSourcesOnChassisSpecForAssemblyPage.ts';
import type { FixAssemblyTrackingMutation } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { present } from '../../domain/guards.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { Button } from '../../ui/Button.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { TrackingSourceValuesTable, valueQueries } from './TrackingSourceValuesTable.tsx';

interface AssemblyTrackingInformationProps {
  chassisAssemblyID?: string | null;
  chassisSpecID?: string | null;
}

/**
 * Missing results count as zero: a `deletedCount` of 3 with no `insertedRecords` reads "3 records
 * deleted, 0 records inserted."
 */
function tell({ fixAssemblyTracking }: FixAssemblyTrackingMutation) {
  const { deletedCount, insertedRecords } = fixAssemblyTracking ?? {};
  showSuccessNotification(
    `Tracking records updated. ${deletedCount ?? 0} records deleted, ${insertedRecords?.length ?? 0} records inserted.`,
  );
}

/** What is measured of the runs of this car, and adds to the life of its parts. */
export function AssemblyTrackingInformation({ chassisAssemblyID, chassisSpecID }: AssemblyTrackingInformationProps) {
  // The '' only fills the variable's type. `enabled` keeps the query from running until there is a
  // real ID, and the same goes for the car below.
  const { data: spec } = useGetTrackingSourcesOnChassisSpecForAssemblyPageQuery(
    { id: chassisSpecID ?? '' },
    { enabled: !!chassisSpecID },
  );
  const { data: car } = useGetTrackingSourceRecordsOnChassisAssemblyForAssemblyPageQuery(
    { id: chassisAssemblyID ?? '' },
    { enabled: !!chassisAssemblyID },
  );
  // Has no `done` text, because `tell` announces the success with the counts of the answer; adding
  // one here would bring a second message.
  const fixValues = useWrite({
    useMutation: useFixAssemblyTrackingMutation,
    failed: 'Unable to update the tracking values',
    refresh: valueQueries,
  });
  const fixParts = useWrite({
    useMutation: useFixTrackingForAssemblyPartsMutation,
    done: 'Parts updated',
    failed: 'Unable to update the parts',
    refresh: valueQueries,
  });
  // Must come after all hooks, since React needs them called in the same order on each render.
  // Below it both IDs are known to be strings.
  if (!chassisAssemblyID || !chassisSpecID) return 'Chassis Assembly not linked.';

  const specification = spec?.specification;
  // The specification can be of a type without tracking sources, hence the `in` check. Such a
  // type, like a query still loading, gives an empty table instead of an error.
  const sources = present(specification && 'trackingSources' in specification ? specification.trackingSources : null);
  // Same narrowing for the car: an assembly type that has no records yields an empty list.
  const records = present(
    car?.assembly && 'trackingSourceRecords' in car.assembly ? car.assembly.trackingSourceRecords : null,
  );
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap gap-2">
        <Button
          condensed
          toolTip="Regenerate the data for all tracking sources on this assembly"
          isLoading={fixValues.isPending}
          onClick={() => fixValues({ chassisAssemblyIDs: [chassisAssemblyID] }).then(tell, () => {})}
        >
          Update Tracking Values
        </Button>
        <Button
          condensed
          toolTip="Regenerate the data for all parts on this assembly"
          isLoading={fixParts.isPending}
          onClick={() => fixParts.start({ chassisAssemblyID })}
        >
          Update All Assembly Parts
        </Button>
      </div>
      <div className="grid items-start gap-4 lg:grid-cols-[1fr_2fr] xl:grid-cols-1 2xl:grid-cols-[1fr_2fr]">
        <GridStyledTable
          tableTitle="Defined tracking sources on specification:"
          headerItems={[{ label: 'Name' }, { label: 'Display Unit' }]}
          rowItems={sources.map(({ name, displayUnit }) => [{ value: name }, { value: displayUnit }])}
        />
        <TrackingSourceValuesTable chassisAssemblyID={chassisAssemblyID} records={records} sources={sources} />
      </div>
    </div>
  );
}
