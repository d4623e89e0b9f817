/*
 * Shows the mounted tyre set as a select with its mileage below, and lets a new set be created and
 * mounted. Choosing a set writes the set and its tyres to the run sheet in one save. The last
 * option writes nothing but opens a dialog, whose created set is added to the contestant's season
 * and event pools and written to the run sheet. Both ways of mounting end with refreshWhereSetsAre
 * once the run sheet is saved.
 */
import { useAddTyreSetsToContestantMutation } from '../../api/generated/operations/AddTyreSetsToContestant.ts';
import { useAddTyreSetsToEventContestantMutation } from '../../api/generated/operations/AddTyreSetsToEventContestant.ts';
import { useGetContestantTyreSetsAtEventQuery } from '../../api/generated/operations/GetContestantTyreSetsAtEvent.ts';
import { useGetTyreSetInfosByIdsQuery } from '../../api/generated/operations/GetTyreSetInfosByIds.ts';
import { useWrite } from '../../api/useWrite.ts';
import { suffixForTypedUnit } from '../../domain/display-units.ts';
import { convertServerValueToDisplayString } from '../../domain/values.ts';
import { showFailure, showSuccessNotification } from '../../frame/base/notifications.tsx';
import { useLatestRunSheet, useRunSheetContext } from '../../runs/data/RunSheetContext.tsx';
import { useWriteRunSheet } from '../../runs/data/useWriteRunSheet.ts';
import { type CreatedTyreSet, QuickTyreSet } from '../../tyres/dialogs/QuickTyreSet.tsx';
import { invalidateTyreQueries } from '../../tyres/invalidateTyreQueries.ts';
import { useOpening } from '../../ui/dialog/useOpening.ts';
import { CopyPreviousTyreSetButton } from './CopyPreviousTyreSetButton.tsx';
import { notRead, RunChoice } from './RunChoice.tsx';
import { LoadingLine, TyreRowFrame } from './TyreRow.tsx';
import { usePreviousTyres } from './tyre-comparison.ts';
import type { TyreFormat } from './tyre-formats.ts';
import type { TyreRowViewProps } from './tyre-rows.ts';
import { mountSet, refreshWhereSetsAre, tyreSetsOf } from './tyre-sets.ts';
import { useMileageBefore } from './useMileageBefore.ts';

/**
 * Shares the value space of the select with the set ids, so recordOf has to catch it before it
 * looks for a set.
 */
const NEW = 'new';

/** The set on the car, and how far it has gone. */
export const TyreSetRow = ({ row, formats }: TyreRowViewProps) => (
  <TyreRowFrame label={row.label} before={<CopyPreviousTyreSetButton />}>
    <TyreSetSelect row={row} />
    <SetMileage format={formats.mileage} />
  </TyreRowFrame>
);

function TyreSetSelect({ row }: Pick<TyreRowViewProps, 'row'>) {
  const { isOpen: isAdding, setOpen: setIsAdding } = useOpening();
  const eventID = useRunSheetContext(({ runSheet }) => runSheet?.session?.eventID) ?? '';
  const contestantID = useRunSheetContext(({ runSheet }) => runSheet?.contestantID) ?? '';
  const tyreSetID = useRunSheetContext(({ runSheet }) => runSheet?.tyreSetID);
  // Null and undefined both count as no set, so a missing id against a null one isn't marked.
  // Without a run before, nothing is marked.
  const hasChanged = usePreviousTyres(
    ({ run }) => !!row.highlightChanges && !!run && (run.tyreSetID ?? null) !== (tyreSetID ?? null),
  );
  const { data, isLoading, isError } = useGetContestantTyreSetsAtEventQuery({ id: eventID }, { enabled: !!eventID });
  const sets = (data && tyreSetsOf(data).get(contestantID)) ?? [];
  // Waits for the list, because until then every mounted set would seem to be missing from it. If
  // the list fails, the mounted set counts as missing too and is read by its own id, so its name
  // can still be shown.
  const isOther = !isLoading && !!tyreSetID && !sets.some(({ _id }) => _id === tyreSetID);
  const other = useGetTyreSetInfosByIdsQuery({ ids: [tyreSetID ?? ''] }, { enabled: isOther }).data?.tyreSets
    ?.items?.[0];
  const mountNew = useMountNewSet();

  // Stands below the hooks, since React needs them called in the same order on every render.
  if (isLoading) {
    return (
      <div className="flex h-6 w-full flex-col justify-around">
        <LoadingLine />
        <LoadingLine />
      </div>
    );
  }
  function recordOf(chosen: string) {
    // Returns undefined, on which RunChoice writes nothing; the run sheet keeps its set while the
    // dialog is open.
    if (chosen === NEW) return void setIsAdding(true);
    // The empty option matches no set, so mountSet gets null for the set and undefined for each
    // corner: the car is left without a set.
    const set = sets.find(({ _id }) => _id === chosen);
    return mountSet(set?._id ?? null, (corner) => set?.[`tyre${corner}`]?._id);
  }
  return (
    <>
      <RunChoice
        name="tyreSetID"
        value={tyreSetID}
        recordOf={recordOf}
        onSaved={refreshWhereSetsAre}
        hasChanged={hasChanged}
        aria-label={row.label ?? 'Tyre set'}
        testid="runsheetfield-tyreset"
        className="w-full"
      >
        <option value="" />
        {isOther && other && <option value={other._id} disabled children={other.name} />}
        {isError && !data && notRead}
        {sets.map(({ _id, name }) => (
          <option key={_id} value={_id} children={name} />
        ))}
        <option disabled>────</option>
        <option value={NEW}>Add new Tyre Set</option>
      </RunChoice>
      {isAdding && <QuickTyreSet open setOpen={setIsAdding} quickAddFunction={mountNew} />}
    </>
  );
}

/** Gives a new set to the contestant, for the season and the event, and puts it on the car. */
function useMountNewSet() {
  // Asked inside the returned function, once the set has been created, and not at render, so the
  // pools are chosen by the run sheet as it is at that time.
  const latest = useLatestRunSheet();
  const write = useWriteRunSheet();
  const addToSeason = useWrite({
    useMutation: useAddTyreSetsToContestantMutation,
    failed: 'Unable to add the new tyre set to the season pool',
  });
  const addToEvent = useWrite({
    useMutation: useAddTyreSetsToEventContestantMutation,
    failed: 'Unable to update event tyre list',
  });
  // Starts up to three writes side by side. None waits for another, so a pool that can't be
  // updated doesn't keep the set off the car. The empty handlers only keep a failure from becoming
  // an unhandled rejection.
  return ({ tyreSetID, tyreIDs }: CreatedTyreSet) => {
    const { contestantID, session } = latest().runSheet ?? {};
    const tyreSetIDs = [tyreSetID];
    // Each tells its failure by itself, and what has succeeded stays.
    if (contestantID) addToSeason({ contestantID, tyreSetIDs }).then(invalidateTyreQueries, () => {});
    // A run without an event still gets its set into the season pool.
    if (contestantID && session?.eventID)
      addToEvent({ contestantID, eventID: session.eventID, tyreSetIDs }).then(invalidateTyreQueries, () => {});
    // Takes the tyres from the dialog's result, because the list of sets may not hold the new one
    // yet.
    write(
      mountSet(tyreSetID, (corner) => tyreIDs[corner]),
      {
        together: true,
        label: 'Tyre set',
        onSuccess() {
          showSuccessNotification('Added Tyreset');
          refreshWhereSetsAre();
        },
        onError: ({ message }) => showFailure('Unable to add new tyre set', message),
      },
    );
  };
}

/** Before the run and after it, by the tyre that has gone farthest. */
function SetMileage({ format }: { format: TyreFormat }) {
  // Written out one by one, so that the hooks run in a fixed number and order.
  const mileages = [useMileageBefore('FL'), useMileageBefore('FR'), useMileageBefore('RL'), useMileageBefore('RR')];
  // An unknown mileage counts as 0, since a single undefined would turn the maximum into NaN.
  // Mileages of 120, unknown, 80 and 95 give 120.
  const before = Math.max(...mileages.map((mileage) => mileage ?? 0));
  const run = useRunSheetContext(({ runSheet }) => runSheet?.mileage ?? 0);
  // Zero is shown as unknown. Before conversion, 120 before the run and 30 in it give 120 and 150,
  // while 0 and 30 give '?' and 30.
  const texts = [before, before + run].map((value) =>
    value ? convertServerValueToDisplayString({ value, ...format }) : '?',
  );
  return (
    <p className="h-6 px-1.5 leading-6 whitespace-nowrap text-muted">
      {texts.join(' | ')} {suffixForTypedUnit(format.typedUnit)}
    </p>
  );
}
