/*
 * Shows the season's contestants as table rows, where a checkbox says who takes part in the event
 * and a multiple select says with which drivers. Rows come from the season query, while the ticks
 * come from the event that is passed in, and the two are matched by ID. Changes are stored at once
 * through their own mutations, apart from the surrounding form. Adding writes directly, but
 * removing goes through a confirmation dialog that does the write itself. Driver choices are
 * merged with a fresh read of the event before they are sent.
 */
import { useRef, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { useAddEventContestantMutation } from '../../api/generated/operations/AddEventContestant.ts';
import { useAddEventContestantsMutation } from '../../api/generated/operations/AddEventContestants.ts';
import { GetEventDocument } from '../../api/generated/operations/GetEvent.ts';
import { useGetSeasonContestantsQuery } from '../../api/generated/operations/GetSeasonContestants.ts';
import { UpdateDriversInEventContestantDocument } from '../../api/generated/operations/UpdateDriversInEventContestant.ts';
import type { GetSeasonContestantsQuery } from '../../api/generated/types.ts';
import { inSteps, useWrite, type Write } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { mergeRecord } from '../../domain/mergeRecord.ts';
import { Section } from '../../records/Section.tsx';
import { useStoredValue } from '../../records/useStoredValue.ts';
import { Button } from '../../ui/Button.tsx';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { PlainCustomSelect } from '../../ui/form/PlainCustomSelect.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';
import type { LoadedEvent } from './event-form.ts';
import {
  RemoveAllEventContestantsConfirmation,
  RemoveEventContestantConfirmation,
} from './RemoveEventContestantConfirmation.tsx';

/**
 * A missing season or contestant list becomes an empty array and null entries are dropped, so the
 * rows need no null checks. The row type below is derived from this result and follows the query's
 * fields.
 */
const contestantsOf = ({ season }: GetSeasonContestantsQuery) => (season?.contestants ?? []).filter(notNullish);
type Contestant = ReturnType<typeof contestantsOf>[number];

/**
 * Returns undefined for a missing list but an empty array for an empty one. The callers' `??`
 * fallbacks rest on that difference: an entry stored with no drivers stays empty, while one
 * without a list takes the fallback.
 */
const ids = (list?: readonly (string | null)[] | null) => list?.filter(notNullish);

/**
 * The label uses `||`, so an empty string is passed over as well as null: acronym '' with name
 * 'Ann' gives 'Ann'. A driver with none of the three still gets an option, with an empty label.
 */
const driverOptions = ({ drivers }: Contestant) =>
  (drivers ?? [])
    .filter(notNullish)
    .map(({ _id, acronym, name, username }) => ({ label: acronym || name || username || '', value: _id }));

/** Stores at once and leaves the form around as it is. */
function useEntryWrite<Variables>(write: Omit<Write<Variables>, 'refresh'>) {
  // The refresh is fixed here because the ticks and drivers are drawn from the event, not from the
  // mutation's answer.
  const store = useWrite({ ...write, refresh: ['GetEvent'] });
  // The rejection ends here. Callers are event handlers that get no promise back, so a failed
  // store would otherwise surface as an unhandled rejection.
  return (variables: Variables) => void store(variables).catch(() => undefined);
}

/** Which of the season's cars take part, and with which drivers. */
export function EventContestantsSection({ event }: { event: LoadedEvent }) {
  const { _id: eventID, seasonID } = event;
  // Without a season ID the query stays disabled and the empty ID serves only to satisfy the
  // variable's type. The table then has no rows.
  const { data: contestants = [] } = useGetSeasonContestantsQuery(
    { id: seasonID ?? '' },
    { enabled: !!seasonID, select: contestantsOf },
  );
  const add = useEntryWrite({
    useMutation: useAddEventContestantMutation,
    done: 'Contestant added to event',
    failed: 'Unable to add the contestant to the event',
  });
  const addAll = useEntryWrite({
    useMutation: useAddEventContestantsMutation,
    done: 'Contestants added to event',
    failed: 'Unable to add the contestants to the event',
  });
  // Kept apart from the open flag: closing the dialog leaves the contestant set, so the dialog
  // stays mounted with its text until another one is unticked.
  const [leaving, setLeaving] = useState<Contestant>();
  const { isOpen: isLeavingOpen, setOpen: setLeavingOpen } = useOpening();
  const { isOpen: isAllOpen, setOpen: setAllOpen } = useOpening();

  const entries = (event.contestants ?? []).filter(notNullish);
  // Serves as row keys, so its order must match the rows built from the same array. Both bulk
  // actions also send this full list, whether or not a contestant already takes part.
  const contestantIDs = contestants.map(({ _id }) => _id);

  // Unticking writes nothing yet. The checkbox is controlled by the event's entries, so it stays
  // ticked while the question is open and after a refusal, until the event no longer holds the
  // entry.
  function change(contestant: Contestant, isIn: boolean) {
    if (isIn) return add({ eventID, contestantID: contestant._id });
    setLeaving(contestant);
    setLeavingOpen(true);
  }
  return (
    <Section title="Event Contestants">
      <WarningMessage
        isFixed
        condensed
        classNames="mx-0"
        text="Please be careful when unselecting contestants. If the contestant has already event tyres assigned you will lose that information."
      />
      <div className="flex gap-2">
        <Button disabled={entries.length === contestants.length} onClick={() => addAll({ eventID, contestantIDs })}>
          Select all
        </Button>
        <Button disabled={!entries.length} onClick={() => setAllOpen(true)}>
          Deselect all
        </Button>
      </div>
      <GridStyledTable
        headerItems={[
          { label: '✓', columnWidth: 'w-10' },
          { label: 'Start Number', columnWidth: 'w-32' },
          { label: 'Drivers in event' },
        ]}
        rowKeys={contestantIDs}
        rowItems={contestants.map((contestant) => {
          // An event entry carries the same `_id` as the season's contestant. No match means the
          // car does not take part, and the row then shows the contestant's own drivers.
          const entry = entries.find(({ _id }) => _id === contestant._id);
          const startNumber = contestant.startNumber ?? '';
          return [
            {
              value: (
                <StyledCheckBox
                  aria-label={`Contestant ${startNumber} takes part`}
                  checked={!!entry}
                  onChange={({ target }) => change(contestant, target.checked)}
                />
              ),
            },
            { value: startNumber },
            {
              value: (
                <DriversInEvent
                  eventID={eventID}
                  contestant={contestant}
                  stored={ids(entry?.driverIDs) ?? ids(contestant.driverIDs) ?? none}
                />
              ),
              cellStyle: 'py-0.5',
            },
          ];
        })}
      />
      {leaving && (
        <RemoveEventContestantConfirmation
          open={isLeavingOpen}
          setOpen={setLeavingOpen}
          eventID={eventID}
          contestantID={leaving._id}
          startNumber={leaving.startNumber ?? ''}
        />
      )}
      <RemoveAllEventContestantsConfirmation
        open={isAllOpen}
        setOpen={setAllOpen}
        eventID={eventID}
        contestantIDs={contestantIDs}
      />
    </Section>
  );
}

/**
 * One shared array, so a contestant with neither list gets the same reference on each render.
 */
const none: string[] = [];

type DriversInEventProps = { eventID: string; contestant: Contestant; stored: string[] };

/**
 * Saves one contestant's driver list as a three-way merge. The props supply the list shown first,
 * and each later choice goes through the queue below.
 */
function DriversInEvent({ eventID, contestant, stored }: DriversInEventProps) {
  const contestantID = contestant._id;
  const update = useWrite({
    // The server takes the list whole, and a colleague may have chosen another driver meanwhile.
    useMutation: inSteps(async ({ opened, edited }: Record<'opened' | 'edited', string[]>) => {
      const { event } = await fetcher(GetEventDocument, { id: eventID })();
      // If the entry or its list is gone from the fresh read, the list the user started from
      // stands in, so the merge sees no change on the server's side.
      const now = ids(event?.contestants?.find((entry) => entry?._id === contestantID)?.driverIDs) ?? opened;
      // `opened` is the common base, `stored` what the server holds now and `edited` the user's
      // choice. Each is wrapped in an object because the merge works on records, not on bare
      // lists.
      const versions = { opened: { driverIDs: opened }, stored: { driverIDs: now }, edited: { driverIDs: edited } };
      const { driverIDs } = mergeRecord(versions).record;
      await fetcher(UpdateDriversInEventContestantDocument, { eventID, contestantID, driverIDs })();
    }),
    done: 'Drivers updated in event',
    failed: 'Unable to update the drivers in the event',
    refresh: ['GetEvent'],
  });
  // The tail of the save queue. A ref keeps it across renders without causing one, and it starts
  // resolved so that the first save need not wait.
  const saving = useRef<Promise<unknown>>(Promise.resolve());
  const [driverIDs, change] = useStoredValue(stored, (edited) => {
    // One after the other, or the second would take the first one's driver for a colleague's.
    const save = () => update({ opened: driverIDs, edited });
    // `save` is passed for both outcomes, so a failed save does not block the next: if the first
    // of two edits fails, the second still runs. The promise handed back belongs to this edit's
    // own save and rejects only with it.
    saving.current = saving.current.then(save, save);
    return saving.current;
  });
  return (
    <PlainCustomSelect
      select="multiple"
      aria-label={`Drivers of contestant ${contestant.startNumber ?? ''}`}
      toolTipText="Select drivers participating in this event if you want to limit the drivers available for selection in the runsheet."
      options={driverOptions(contestant)}
      value={driverIDs}
      onChoose={change}
    />
  );
}
