/*
 * Keeps the run slots and the runs of the chosen events in step with what is picked in the run
 * tree. Both operations change state through update, with a function of the state at that moment.
 * Choosing events stores the choice first, then reads the runs of the newly added events and
 * merges them in a second update. If that read fails, the added events are taken out of the choice
 * again.
 */
import type { AvailableRun, OverviewOperations } from '../../analysis/data/overview-data.ts';
import { readRunsOfEvents } from '../../analysis/data/reads.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import type { SimulationStore } from './simulation-data.ts';
import { newRunSlot } from './slots.ts';

type OfEvent = { session: { event: { _id: string } | null } | null };
/**
 * Null sessions and events become an empty string, so callers can look the result up in a set of
 * strings without a null check.
 */
const eventOf = ({ session }: OfEvent) => session?.event?._id ?? '';

/** What the run tree does: it ticks runs into the slots, and offers those of the chosen events. */
export function treeOperations({
  store,
  update,
}: SimulationStore): Pick<OverviewOperations, 'setSelectedRuns' | 'setSelectedEvents'> {
  return {
    // A slot is taken at once, and filled when its run has been read. So ticks and slots are never at odds.
    setSelectedRuns: (choice) =>
      update(({ runSlots, selectedRuns }) => {
        const chosen = typeof choice === 'function' ? choice(selectedRuns) : choice;
        const ids = new Set(chosen.map(({ value }) => value));
        // Runs that stay ticked keep their place. With slots [A, B, null] and ticks A and C, B's
        // slot is emptied and C takes index 1.
        const slots = runSlots.map((slot) => (slot && ids.has(slot.runSheetID) ? slot : null));
        const held = new Set(slots.map((slot) => slot?.runSheetID));
        for (const runSheetID of ids) {
          // With no free slot the index is -1, and the run gets none.
          const index = slots.indexOf(null);
          if (index >= 0 && !held.has(runSheetID)) slots[index] = newRunSlot(runSheetID, index);
        }
        return { runSlots: slots };
      }),

    async setSelectedEvents(events) {
      // Read before the update below overwrites the selection; afterwards nothing would count as
      // added.
      const before = new Set(store.getState().selectedEvents.map(({ value }) => value));
      const chosen = new Set(events.map(({ value }) => value));
      const added = [...chosen].filter((id) => !before.has(id));
      const isAdded = (run: AvailableRun) => added.includes(eventOf(run));
      update(({ runs, runsOfEvents, runSlots }) => ({
        selectedEvents: events,
        runsOfEvents: runsOfEvents.filter((run) => chosen.has(eventOf(run))),
        runSlots: runSlots.map((slot) => {
          // A slot whose run is found in neither place is kept, since its event can't be told.
          const run = slot && (runs[slot.runSheetID] ?? runsOfEvents.find(({ _id }) => _id === slot.runSheetID));
          return run && !chosen.has(eventOf(run)) ? null : slot;
        }),
      }));
      if (added.length === 0) return;
      try {
        const read = await readRunsOfEvents(added);
        // The selection may have changed during the read: runs of events dropped meanwhile are
        // left out, and earlier entries of the added events are replaced, not doubled.
        update(({ runsOfEvents, selectedEvents }) => {
          const stillChosen = new Set(selectedEvents.map(({ value }) => value));
          const wanted = read.filter((run) => stillChosen.has(eventOf(run)));
          return { runsOfEvents: [...runsOfEvents.filter((run) => !isAdded(run)), ...wanted] };
        });
      } catch (error) {
        showFailure('Unable to load the runs of the event', reasonOf(error));
        update(({ selectedEvents }) => ({
          selectedEvents: selectedEvents.filter(({ value }) => !added.includes(value)),
        }));
      }
    },
  };
}
