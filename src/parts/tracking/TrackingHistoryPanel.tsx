/*
 * Shows a part's lifetime mileage in the panel header and, once opened, a list with one panel for
 * each tracking item. The header works from the part it is given, while the list runs its own
 * query by part ID. A button in the header has the tracking history of this one part regenerated,
 * and that write names the tracking queries as those to refresh.
 */
import { useState } from 'react';
import { useGetPartTrackingQuery } from '../../api/generated/operations/GetPartTracking.ts';
import { useRegeneratePartTrackingHistoryMutation } from '../../api/generated/operations/RegeneratePartTrackingHistory.ts';
import { useWrite } from '../../api/useWrite.ts';
import { whileInSight } from '../../api/whileInSight.ts';
import { present } from '../../domain/guards.ts';
import type { TypedUnit } from '../../domain/units.ts';
import { IconButton } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { Settings } from '../../ui/icons.ts';
import { NonEditableValueField } from '../../ui/NonEditableValueField.tsx';
import { ButtonDisclose } from '../frame/ButtonDisclose.tsx';
import { Panel } from '../frame/Panel.tsx';
import { TrackingItemPanel } from './TrackingItemPanel.tsx';
import { trackingQueries } from './tracking-records.ts';

/**
 * How a mileage is written is decided by the caller, not here.
 */
export interface PartMileageFormat {
  mileageUnit: TypedUnit;
  mileageDecimals: number;
}

interface TrackingHistoryPanelProps extends PartMileageFormat {
  part: { _id: string; lifetimeMileage: number | null };
}

/** The life of a part: what it has run, and everything else that it is tracked by. */
export function TrackingHistoryPanel({ part, mileageUnit, mileageDecimals }: TrackingHistoryPanelProps) {
  // Closed at first. The list is mounted only while this is true, so its query doesn't start
  // before somebody opens the panel.
  const [open, setOpen] = useState(false);
  // The mutation takes a list of part IDs; the button passes a list with just this part.
  const fix = useWrite({
    useMutation: useRegeneratePartTrackingHistoryMutation,
    failed: 'Unable to fix the tracking records',
    refresh: trackingQueries,
  });
  return (
    <Panel
      title="Tracking History"
      header={
        <>
          <NonEditableValueField
            testID="lifetime-mileage"
            value={part.lifetimeMileage}
            typedUnit={mileageUnit}
            limitDecimals={mileageDecimals}
          />
          <IconButton icon={Settings} label="Fix Tracking Records" onClick={() => fix.start({ partIDs: [part._id] })} />
          <ButtonDisclose open={open} setOpen={setOpen} sectionTitle="Tracking History" />
        </>
      }
    >
      {open && (
        <div className="max-h-[calc(100vh-400px)] min-h-40 overflow-y-auto">
          <PartTrackingList partID={part._id} />
        </div>
      )}
    </Panel>
  );
}

/**
 * A component of its own, because a hook can't be called under a condition: mounting it is what
 * starts the query.
 */
function PartTrackingList({ partID }: { partID: string }) {
  const { data, isError } = useGetPartTrackingQuery({ partID }, whileInSight);
  const entries = present(data?.partTracking);
  // Before an answer is there, data is undefined and is passed on as such; an answer without
  // entries becomes an empty list. That keeps waiting apart from having nothing to show.
  if (!entries.length)
    return (
      <DataState data={data && []} isError={isError} empty="Nothing is tracked for parts of this specification." />
    );
  // An entry without its tracking item draws nothing, as there would be neither a name nor a key
  // for it.
  return entries.map(
    ({ trackingItem, snapshot, history }) =>
      trackingItem && (
        <TrackingItemPanel
          key={trackingItem._id}
          partID={partID}
          item={trackingItem}
          snapshot={snapshot}
          history={present(history)}
        />
      ),
  );
}
