/*
 * Joins the season's tyres of a contestant with their event assignments and mileages, and hands
 * them to the tyre table. Two callbacks add the assignments and mileages to each row, and the
 * columns made from the calendar read them there by the id of an event or session. Both sides are
 * kept between renders until their data change.
 */
import { useCallback, useMemo } from 'react';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { useMileageUnit } from '../../ui/form/useMileageUnit.ts';
import { useEventContestantTyres } from '../creation/useEventContestantTyres.ts';
import type { TyreRecord, TyreSetRecord } from '../fields/tyre-record.ts';
import { TyreTable } from '../grid/TyreTable.tsx';
import type { PoolFields } from './EventAssignmentToggle.tsx';
import { eventColumns } from './eventColumns.tsx';
import { useTyrePoolData } from './useTyrePoolData.ts';

const defaultColumns: ReadonlySet<string> = new Set(['name', 'mileage', 'compound', 'status', 'comment']);

/** All tyres that the selected contestant has for the season, beside the season's calendar. */
export function TyrePoolPage() {
  const { selection } = useSelection();
  const { contestantID, seasonID } = selection;
  // What is left in `pool` are the view settings and the loading and error states.
  const { tyres, tyreSets, looseTyres, assignedEventIDs, mileages, calendar, ...pool } = useTyrePoolData(selection);
  const unit = useMileageUnit();
  const assigning = useEventContestantTyres(contestantID);
  // The fallback unit serves until the chosen one is known, as hooks must run before the early
  // return below.
  const pageColumns = useMemo(() => eventColumns(calendar, unit ?? 'KILOMETRES'), [calendar, unit]);

  // Sessions and events share one record, which works because their ids differ. With 5000 m in
  // session `s1` of event `e1`, and no other run, it is `{ s1: 5000, e1: 5000 }`.
  const setRowFields = useCallback(
    (set: TyreSetRecord): PoolFields => ({
      assignedEventIDs: assignedEventIDs(set._id),
      runs: Object.fromEntries([...mileages.setPerSession(set), ...mileages.setPerEvent(set)]),
    }),
    [assignedEventIDs, mileages],
  );
  // A loose tyre is looked up by its id alone, while a set is passed whole to the mileages.
  const tyreRowFields = useCallback(
    ({ _id }: TyreRecord): PoolFields => ({
      assignedEventIDs: assignedEventIDs(_id),
      runs: Object.fromEntries([...mileages.tyrePerSession(_id), ...mileages.tyrePerEvent(_id)]),
    }),
    [assignedEventIDs, mileages],
  );

  // Has to stay below all hooks. Without a contestant nothing is awaited, and the table is drawn
  // with what there is.
  if (contestantID && (pool.isError || pool.isLoading || !unit))
    return <DataState data={undefined} isError={pool.isError} />;
  return (
    <TyreTable
      table="tyrePool"
      testID="tyre-pool"
      filterStorageKey={`tyres.tyrePool.${contestantID}.gridFilter`}
      tyreSets={tyreSets}
      tyres={looseTyres}
      cornerOptions={tyres}
      viewConfig={pool.viewConfig}
      mileageUnit={unit ?? 'KILOMETRES'}
      defaultColumns={defaultColumns}
      pageColumns={pageColumns}
      pageColumnsLabel="Events and Sessions"
      setRowFields={setRowFields}
      tyreRowFields={tyreRowFields}
      context={assigning}
      contestantID={contestantID}
      seasonID={seasonID}
    />
  );
}
