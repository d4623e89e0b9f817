/*
 * Reads and saves the column layout of one table, which lies in a list with the layouts of the
 * person's other tables. A save sends the whole list, so it takes the other tables from the query
 * cache and adds its own entry. The cache is changed before the mutation starts, and `saved` is
 * derived from that query, so the new layout is there without waiting for the server.
 */
import { useQueryClient } from '@tanstack/react-query';
import { useMemo } from 'react';
import { useGetPersonTableLayoutsQuery } from '../../api/generated/operations/GetPersonTableLayouts.ts';
import { useUpdateMeMutation } from '../../api/generated/operations/UpdateMe.ts';
import type { GetPersonTableLayoutsQuery } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';
import type { ColumnLayout, ColumnLayoutEntry } from './column-layout.ts';

/**
 * Null entries are dropped, a missing `hide` counts as false, and a `pinned` other than left or
 * right becomes null. No answer gives an empty list.
 */
const tablesIn = (answer?: GetPersonTableLayoutsQuery) =>
  (answer?.person?.viewConfig?.tableLayouts ?? []).filter(notNullish).map(({ table, columns }) => ({
    table,
    columns: (columns ?? []).filter(notNullish).map(
      ({ colId, hide, pinned }): ColumnLayoutEntry => ({
        colId: colId ?? '',
        hide: !!hide,
        pinned: pinned === 'left' || pinned === 'right' ? pinned : null,
      }),
    ),
  }));

/** How the signed-in person has arranged the columns of one grid, on whichever machine. */
export function usePersonTableLayouts(table: string) {
  const id = getUserID();
  const cache = useQueryClient();
  // Without an id the query doesn't run. With no retries, a failed read sets `isError` at once,
  // and `isReady` below doesn't hold the grid back for long.
  const { data, isSuccess, isError } = useGetPersonTableLayoutsQuery({ id: id ?? '' }, { enabled: !!id, retry: false });
  // Nothing is told: the grid itself shows the columns.
  const update = useWrite({ useMutation: useUpdateMeMutation, failed: null, log: 'The columns are not saved' });
  // Undefined when the person has no entry for this table.
  const saved = useMemo(() => tablesIn(data).find((one) => one.table === table)?.columns, [data, table]);

  function save(layout: ColumnLayout) {
    // Before the list is loaded the other tables are unknown, and sending this entry alone would
    // drop them from the person's record.
    if (!isSuccess) return;
    // Has to match the key of the query hook above, or the cache lookup finds no other tables.
    const key = ['GetPersonTableLayouts', { id }];
    // Another grid may have been saved since this one was drawn.
    const others = tablesIn(cache.getQueryData(key)).filter((one) => one.table !== table);
    // Only these three fields are sent, whatever else an entry carries at run time.
    const columns = layout.map(({ colId, hide, pinned }) => ({ colId, hide, pinned }));
    const tableLayouts = [...others, { table, columns }];
    // Copies each level down to `tableLayouts`, so that the cached answer isn't mutated. Without a
    // person in the cache it stays as it is.
    cache.setQueryData<GetPersonTableLayoutsQuery>(key, (before) =>
      before?.person
        ? { ...before, person: { ...before.person, viewConfig: { ...before.person.viewConfig, tableLayouts } } }
        : before,
    );
    update.start({ record: { viewConfig: { tableLayouts } } });
  }
  // With no id there is nothing to wait for, and after a failed read the grid goes on without a
  // saved layout.
  return { saved, isReady: !id || isSuccess || isError, save };
}
