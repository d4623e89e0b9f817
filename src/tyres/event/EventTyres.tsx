/*
 * Shows the tyre table of the selected event and contestant, with its row actions, downloads and
 * CSV import. The table data comes from one hook and feeds the grid, the files and the dialogs
 * alike. Row and selection actions change nothing by themselves: they put a candidate for the
 * season pool or a list of leavers into state, and the dialog drawn for that state does the
 * writing once confirmed. Closing a dialog clears its state.
 */
import { useMemo, useState } from 'react';
import { showErrorNotification } from '../../frame/base/notifications.tsx';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { ModalConfirm } from '../../ui/dialog/ModalConfirm.tsx';
import { useOpeningOf } from '../../ui/dialog/useOpening.ts';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { CalendarMinus } from '../../ui/icons.ts';
import { useEventContestantTyres } from '../creation/useEventContestantTyres.ts';
import { useGoodyearImport } from '../creation/useGoodyearImport.tsx';
import { TyreTable } from '../grid/TyreTable.tsx';
import type { TyreGridRow } from '../grid/tyre-grid-row.ts';
import type { TyreTableProps } from '../grid/tyre-table-props.ts';
import { useFollowedMileages } from '../useFollowedMileages.ts';
import { AddToSeasonPoolDialog, type PoolCandidate } from './AddToSeasonPoolDialog.tsx';
import { eventTyreFiles } from './event-tyre-files.ts';
import { useEventTyreTableData } from './useEventTyreTableData.ts';
import { useFollowedEvent } from './useFollowedEvent.ts';

/**
 * Made once outside the component, so the table gets the same set on every render.
 */
const defaultColumns: ReadonlySet<string> = new Set([
  'name',
  'mileage',
  'tyreMileage',
  'compound',
  'status',
  'comment',
  'barcodeRegulation',
  'rim',
  'tpms',
  'weight',
]);

/** What is to be taken off the event. */
interface Leaving {
  tyreIDs: string[];
  tyreSetIDs: string[];
}

/**
 * Splits the rows because tyres and sets are unassigned by separate lists of IDs. A row without
 * `isTyreSet` counts as a tyre: a set 'a' and a tyre 'b' give `tyreIDs: ['b']` and `tyreSetIDs:
 * ['a']`.
 */
const leaving = (rows: readonly Pick<TyreGridRow, '_id' | 'isTyreSet'>[]): Leaving => ({
  tyreIDs: rows.filter(({ isTyreSet }) => !isTyreSet).map(({ _id }) => _id),
  tyreSetIDs: rows.filter(({ isTyreSet }) => isTyreSet).map(({ _id }) => _id),
});

/** The tyres that the selected contestant has at the selected event. Needs `TyreSheetContextProvider` around it. */
export function EventTyres() {
  const { selection } = useSelection();
  const { eventID, contestantID, seasonID } = selection;
  useFollowedEvent(eventID);
  const { data, isLoading, isError } = useEventTyreTableData({ selection });
  const { event, contestant, sortedEventTyres, tyreSetEvent, tyresWithoutSet, viewConfig } = data;
  useFollowedMileages(contestantID, event?.sessionIDs);
  const mileageUnit = useMileageUnit();
  const [candidate, setCandidate] = useOpeningOf<PoolCandidate>();
  // Null while nothing is asked; the confirmation is open as long as this holds a value.
  const [leavers, setLeavers] = useState<Leaving | null>(null);
  const { unassignFromEvent } = useEventContestantTyres(contestantID);

  // Kept until the contestant or the event changes, so opening a dialog does not hand new actions
  // to the table.
  const rowActions = useMemo((): Pick<TyreTableProps, 'setActions' | 'tyreActions' | 'selectionActions'> => {
    // Looked up by ID for each row, to disable adding what the pool already has. A null tyre only
    // adds `undefined`, which matches no row's ID.
    const poolTyres = new Set(contestant?.tyres?.map((tyre) => tyre?._id));
    const poolSets = new Set(contestant?.tyreSetIDs);
    return {
      setActions: ({ _id, name }) => ({
        onAddToSeasonClick: () => setCandidate({ id: _id, name, isSet: true }),
        addToSeasonToolTip: 'Add Tyre Set to Season Pool',
        ...(eventID && {
          // Without an event ID nothing is spread here, and the set has no unassign action.
          onUnassignClick: () => setLeavers({ tyreIDs: [], tyreSetIDs: [_id] }),
          unassignToolTip: 'Unassign Tyre Set from Event',
        }),
        disabledActions: poolSets.has(_id) ? { addToSeason: 'The tyre set is already in the season pool' } : undefined,
      }),
      tyreActions: ({ _id, name }, isInSet) => ({
        onAddToSeasonClick: () => setCandidate({ id: _id, name, isSet: false }),
        ...(eventID &&
          !isInSet && {
            // Offered for loose tyres only: one inside a set leaves the event with its set,
            // through the action of that set.
            onUnassignClick: () => setLeavers({ tyreIDs: [_id], tyreSetIDs: [] }),
            unassignToolTip: 'Unassign Tyre from Event',
          }),
        disabledActions: poolTyres.has(_id) ? { addToSeason: 'The tyre is already in the season pool' } : undefined,
      }),
      selectionActions: [
        {
          label: 'Unassign',
          icon: CalendarMinus,
          // An empty selection opens no question and shows a notification instead.
          onClick: (rows) =>
            eventID && rows.length ? setLeavers(leaving(rows)) : showErrorNotification('No tyres selected'),
        },
      ],
    };
  }, [contestant, eventID]);
  const files = useMemo(() => eventTyreFiles(data), [data]);
  const tyreFile = useGoodyearImport({
    contestantID,
    eventID,
    startNumber: contestant?.startNumber,
    eventName: event?.name,
  });
  // Depends on `choose` alone, so a new `tyreFile` object with the same function keeps this list.
  const importActions = useMemo(() => [{ title: 'Import Goodyear CSV', onClick: tyreFile.choose }], [tyreFile.choose]);

  // With either ID missing there is nothing to wait for, and the table is drawn at once.
  const isAsked = !!eventID && !!contestantID;
  // The mileage unit is waited for too, so the fallback to kilometres below takes effect only when
  // an ID is missing. Hooks have to stay above this early return, or their order would change
  // between renders.
  if (isAsked && (isError || isLoading || !mileageUnit)) return <DataState data={undefined} isError={isError} />;
  return (
    <>
      <TyreTable
        table="eventTyres"
        testID="event-tyres"
        filterStorageKey={`tyres.eventTyres.${eventID}.gridFilter`}
        tyreSets={tyreSetEvent}
        tyres={tyresWithoutSet}
        cornerOptions={sortedEventTyres}
        viewConfig={viewConfig}
        mileageUnit={mileageUnit ?? 'KILOMETRES'}
        defaultColumns={defaultColumns}
        {...rowActions}
        {...files}
        importActions={importActions}
        contestantID={contestantID}
        seasonID={seasonID}
        eventID={eventID}
      />
      {tyreFile.elements}
      {candidate && contestantID && (
        <AddToSeasonPoolDialog
          candidate={candidate}
          contestantID={contestantID}
          seasonID={seasonID}
          eventName={event?.name}
          onClose={() => setCandidate(undefined)}
        />
      )}
      {leavers && (
        <ModalConfirm
          title="Confirm unassignment"
          open
          setOpen={() => setLeavers(null)}
          confirmButtonLabel="Confirm"
          onConfirm={() => {
            // Not awaited. The call gets the lists of this render, so clearing the state right
            // after does not empty them.
            void unassignFromEvent({ eventID, ...leavers });
            setLeavers(null);
          }}
        >
          Are you sure you want to unassign {whichOf(leavers)}? The mileage information from this event will be lost!
        </ModalConfirm>
      )}
    </>
  );
}

function whichOf({ tyreIDs, tyreSetIDs }: Leaving) {
  // Tyres and sets are counted together, a set as one: one tyre and two sets read 'these 3 tyres
  // (sets)'.
  const count = tyreIDs.length + tyreSetIDs.length;
  return count === 1 ? 'this tyre (set)' : `these ${count} tyres (sets)`;
}
