/*
 * Narrows the choice to one event and offers the setups of its runs. The chosen event is local
 * state, whereas the chosen setup belongs to the form around it, under `setupID`, which SetupTree
 * reads and writes too. The event's id leads to its session ids, these to the run sheets, and
 * these to the tree of setups. The checkbox only filters runs that have been read already.
 */
import { useMemo, useState } from 'react';
import { useGetEventInfoQuery } from '../../api/generated/operations/GetEventInfo.ts';
import { useGetRaceSeriesListWithSeasonsAndEventsQuery } from '../../api/generated/operations/GetRaceSeriesListWithSeasonsAndEvents.ts';
import { useGetRunSheetSetupListForCarSetupCreateModalQuery } from '../../api/generated/operations/GetRunSheetSetupListForCarSetupCreateModal.ts';
import { notNullish } from '../../domain/guards.ts';
import { eventsToChoose, setupsOfRuns } from '../../runs/setup-trees.ts';
import { dataStateText } from '../../ui/DataState.tsx';
import { TreeView } from '../../ui/form/TreeView.tsx';
import type { SelectedEntry } from '../../ui/form/treeViewSelection.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { useStatefulField } from '../../ui/stateful-form/StatefulForm.tsx';
import { Choice, SetupTree } from './SetupTree.tsx';

/** The setups of the runs of any event. */
export function EventSetupSelect() {
  const { onChange } = useStatefulField('setupID');
  const [isWithSetupOnly, setWithSetupOnly] = useState(true);
  const [event, setEvent] = useState<SelectedEntry>();
  const runs = useRunsOfEvent(event?.value);
  const events = useGetRaceSeriesListWithSeasonsAndEventsQuery(undefined, { select: eventsToChoose });
  const setups = useMemo(
    () => (runs.data ? setupsOfRuns(runs.data, isWithSetupOnly) : []),
    [runs.data, isWithSetupOnly],
  );
  return (
    <div className="space-y-3">
      <StyledCheckBox
        label="Show only runs with setups"
        checked={isWithSetupOnly}
        onChange={({ target }) => setWithSetupOnly(target.checked)}
      />
      <Choice label="Filter setups by event:">
        <TreeView
          isSingle
          labelAsPath
          label="Events"
          data={events.data ?? []}
          value={event ? [event] : []}
          onChange={([chosen]) => {
            // If the event is deselected, `chosen` is undefined, and the tree of setups is empty
            // again and asks for an event.
            setEvent(chosen);
            // The setup chosen before belongs to the tree of the old event. Were it kept, the form
            // could be saved with a setup that the list no longer shows.
            onChange('');
          }}
          emptyMessage={dataStateText(events, 'No data available')}
        />
      </Choice>
      <SetupTree
        label="Select Setup"
        data={setups}
        emptyMessage={
          event ? dataStateText(runs, 'No Setups found in selected event') : 'Please select an event to show setups'
        }
        hint={event ? 'Please select a setup' : undefined}
      />
    </div>
  );
}

/**
 * Two requests in a row: the second needs the session ids from the first and waits for its data.
 * An event without sessions still leads to the second one, with an empty list.
 */
function useRunsOfEvent(id = '') {
  const { data, isError } = useGetEventInfoQuery({ id }, { enabled: !!id });
  const sessionIDs = data?.event?.sessionIDs?.filter(notNullish) ?? [];
  const runs = useGetRunSheetSetupListForCarSetupCreateModalQuery({ sessionIDs }, { enabled: !!data });
  // Without an event there are no runs, whatever the query holds. A failure of either request
  // counts as a failure of the whole.
  return { data: id ? runs.data : undefined, isError: isError || runs.isError };
}
