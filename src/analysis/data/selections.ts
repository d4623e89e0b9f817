/*
 * Restores a page's selections from browser storage and builds the operations that change them.
 * Selecting a run or turning a switch works out the new value, stores it and then puts it into the
 * page's state. Selecting events takes longer: the choice shows at once, the runs of added events
 * are read, and at the end chosen runs that the tree doesn't hold are dropped. Chosen events and
 * tree runs live in the page's state only.
 */
import { cacheOwner } from '../../api/cacheOwner.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { showFailure } from '../../frame/base/notifications.tsx';
import { BrowserStorageAdapter } from '../../frame/base/storage-adapter.ts';
import { defaultSelection, type Selection } from '../../frame/SelectionContext.tsx';
import { putAvailableRuns } from './available-runs.ts';
import type { OverviewOperations } from './overview-data.ts';
import type { OverviewPage, OverviewPageName, PageState } from './page.ts';
import { readRunsOfEvents } from './reads.ts';
import { without } from './runs.ts';

/** After a reload each window has its own selection again, and a new window the last one. */
const storage = new BrowserStorageAdapter(() => [sessionStorage, localStorage]);

function read(key: string): unknown {
  // Text that can't be parsed counts as nothing stored, so a damaged entry doesn't keep a page
  // from starting.
  try {
    return JSON.parse(storage.getSnapshot(key) ?? 'null');
  } catch {
    return null;
  }
}

/** Ids mean something on their own server only. */
const whose = () => cacheOwner().slice(1).join(' ');
const ownKey = (key: string) => `${key} ${whose()}`;

function readSelection(key: string): Selection {
  // Earlier versions kept only the selection of whoever came last.
  const stored = read(ownKey(key)) ?? read(key) ?? {};
  const { owner, ...selection } = stored as Partial<Selection> & { owner?: string };
  // With nothing stored the owner is undefined and matches nobody, which gives the default too.
  // Fields that a stored selection lacks are filled from the default.
  return owner === whose() ? { ...defaultSelection, ...selection } : defaultSelection;
}

/** What a page starts with */
export const readSelections = (pageName: OverviewPageName) => ({
  primarySelection: readSelection(`${pageName}.primarySelection`),
  secondarySelection: readSelection(`${pageName}.secondarySelection`),
  secondarySelectionOn: read(`${pageName}.secondarySelectionOn`) === true,
  deltaViewOn: read(`${pageName}.deltaViewOn`) === true,
});

type Names = 'primarySelection' | 'secondarySelection';

/** A run whose simulations are shown stays when the selection moves on: it becomes one of the tree's. */
function withRunLeft(state: PageState, name: Names, next: Selection): Partial<PageState> {
  const { ownSimResults, primarySelection, secondarySelection, secondarySelectionOn, selectedRuns } = state;
  // The state here is still the one before the change, so this is the run being left.
  const left = state[name].runSheetID;
  // The main run counts as shown in any case, the compared one only while comparison is on. With
  // it off, a main run that is also the secondary one can still move to the tree.
  const isOtherOn = name === 'secondarySelection' || secondarySelectionOn;
  const other = name === 'secondarySelection' ? primarySelection : secondarySelection;
  if (!left || left === next.runSheetID || (isOtherOn && other.runSheetID === left)) return {};
  if (selectedRuns.some(({ value }) => value === left)) return {};
  const shown = Object.values(state.selectedSimulations).flat();
  if (!shown.some((id) => ownSimResults[id]?.runSheetID === left)) return {};
  return { selectedRuns: [...selectedRuns, { label: left, value: left }] };
}

type Operations = Pick<
  OverviewOperations,
  | 'setPrimarySelection'
  | 'setSecondarySelection'
  | 'setSecondarySelectionOn'
  | 'setDeltaViewOn'
  | 'setSelectedEvents'
  | 'setSelectedRuns'
>;

export function selectionOperations(pageName: OverviewPageName, page: OverviewPage): Operations {
  const { busy, store, update } = page;
  // Event lists being read at the moment; calls of setSelectedEvents may overlap.
  let listing = 0;

  const select = (name: Names) => (fields: Partial<Selection>) => {
    const next = { ...store.getState()[name], ...fields };
    storage.setItem(ownKey(`${pageName}.${name}`), JSON.stringify({ ...next, owner: whose() }));
    // Both fields change in one update, so no state appears in which the run has left the
    // selection but isn't in the tree yet.
    update((state) => ({ [name]: next, ...withRunLeft(state, name, next) }));
    return next;
  };
  const turn = (name: 'secondarySelectionOn' | 'deltaViewOn') => (on: boolean | ((before: boolean) => boolean)) => {
    const next = typeof on === 'function' ? on(store.getState()[name]) : on;
    // Unlike the selections, a switch is stored without an owner and holds for whoever uses this
    // browser.
    storage.setItem(`${pageName}.${name}`, JSON.stringify(next));
    update({ [name]: next });
  };

  return {
    setPrimarySelection: select('primarySelection'),
    setSecondarySelection: select('secondarySelection'),
    setSecondarySelectionOn: turn('secondarySelectionOn'),
    setDeltaViewOn: turn('deltaViewOn'),

    setSelectedRuns: (runs) =>
      update(({ selectedRuns }) => ({ selectedRuns: typeof runs === 'function' ? runs(selectedRuns) : runs })),

    async setSelectedEvents(events) {
      const { availableRunsForTree, selectedEvents } = store.getState();
      // Built from the selection before the update below, or no event would seem added. With A and
      // B selected and C ticked, only C is read.
      const known = new Set(selectedEvents.map(({ value }) => value));
      const added = events.filter(({ value }) => !known.has(value));
      update({ selectedEvents: events });
      // Runs of events that were unticked leave the tree at once.
      putAvailableRuns(page, [], { eventIDs: [], before: availableRunsForTree });
      if (added.length > 0) {
        const eventIDs = added.map(({ value }) => value);
        listing++;
        try {
          putAvailableRuns(page, await busy(readRunsOfEvents(eventIDs)), { eventIDs, before: availableRunsForTree });
        } catch (error) {
          showFailure('Unable to load the runs of the event', reasonOf(error));
          // Only the events of this call are taken back, from the newest selection, so ticks made
          // meanwhile stay. Ticking a failed one again counts as added and reads it anew.
          update((state) => ({
            selectedEvents: without(state.selectedEvents, ({ value }) => eventIDs.includes(value)),
          }));
        } finally {
          // Also after a failure, or the count would stay above 0 and chosen runs would no longer
          // be checked against the tree.
          listing--;
        }
      }
      // Only when all lists are here can a run be in none of them.
      if (listing > 0 || store.getState().dataInitializing) return;
      // Looks at the newest tree, not the one from before the reading. If r1 and r2 are chosen and
      // the tree holds r2 and r3, r2 remains.
      update(({ availableRunsForTree, selectedRuns }) => {
        const available = new Set(availableRunsForTree.map(({ _id }) => _id));
        return { selectedRuns: without(selectedRuns, ({ value }) => !available.has(value)) };
      });
    },
  };
}
