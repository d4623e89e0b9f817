/*
 * Reads and saves the signed-in person's column layouts, which the server keeps as one list for
 * all grids. `usePersonTableLayouts` picks the entry of its own table out of the query's answer. A
 * save first puts the new layout into the query cache, then `store` reads the list afresh, swaps
 * in the one table and writes everything back. While any layout is being stored the query is
 * paused, so an older answer can't replace the newer cache.
 */
import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';
import { Mutex } from 'es-toolkit';
import { useMemo } from 'react';
import { fetcher } from '../../../api/fetcher.ts';
import {
  GetPersonTableLayoutsDocument,
  useGetPersonTableLayoutsQuery,
} from '../../../api/generated/operations/GetPersonTableLayouts.ts';
import { UpdateMeDocument } from '../../../api/generated/operations/UpdateMe.ts';
import type { GetPersonTableLayoutsQuery } from '../../../api/generated/types.ts';
import { retryLost } from '../../../api/retryLost.ts';
import { useWrite } from '../../../api/useWrite.ts';
import { whileInSight } from '../../../api/whileInSight.ts';
import { notNullish } from '../../../domain/guards.ts';
import { getUserID } from '../../../frame/base/loginChecks.ts';
import type { ColumnLayout, ColumnLayoutEntry } from './column-layout.ts';

/**
 * Both the reading and the writing side go through this, so gaps in the answer are dropped and
 * each entry is rebuilt from just its three fields before it is sent back. A pin other than left
 * or right becomes null.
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

interface TableLayout {
  table: string;
  columns: ColumnLayoutEntry[];
}

const withTable = (answer: GetPersonTableLayoutsQuery | undefined, own: TableLayout) => [
  ...tablesIn(answer).filter(({ table }) => table !== own.table),
  own,
];

/**
 * Shared by the mutation and `useIsMutating`: saving one grid's layout pauses the query in the
 * hooks of all grids, which read the same answer.
 */
const STORING = ['storeTableLayout'];
/**
 * One for the whole module, as reading and writing back must not interleave. If grids A and B both
 * read an empty list, A would write [A], B would write [B], and A's layout would be lost.
 */
const turn = new Mutex();

/** The server takes the columns of all grids only together, and another window may have changed those of another one. */
async function store({ id, ...own }: TableLayout & { id: string }) {
  await turn.acquire();
  try {
    const tableLayouts = withTable(await fetcher(GetPersonTableLayoutsDocument, { id })(), own);
    await fetcher(UpdateMeDocument, { record: { viewConfig: { tableLayouts } } })();
  } finally {
    // Also after a failed request, or every later save would wait for its turn forever.
    turn.release();
  }
}

/** How the signed-in person has arranged the columns of one grid, on whichever machine. */
export function usePersonTableLayouts(table: string) {
  const id = getUserID();
  const cache = useQueryClient();
  // Has to be the key under which the query hook keeps its answer, or `onMutate` would write to an
  // entry that nobody reads.
  const queryKey = ['GetPersonTableLayouts', { id }];
  // An answer from before a change would undo it.
  const isStoring = useIsMutating({ mutationKey: STORING }) > 0;
  const { data, isError } = useGetPersonTableLayoutsQuery(
    { id: id ?? '' },
    { enabled: !!id && !isStoring, retry: retryLost, ...whileInSight },
  );
  const update = useWrite({
    useMutation: (options) =>
      useMutation({
        mutationKey: STORING,
        mutationFn: store,
        async onMutate({ id: _, ...own }) {
          // A request already under way is cancelled before the cache is written; its answer would
          // otherwise overwrite the new layout.
          await cache.cancelQueries({ queryKey });
          cache.setQueryData<GetPersonTableLayoutsQuery>(queryKey, (before) => {
            if (!before?.person) return before;
            const viewConfig = { ...before.person.viewConfig, tableLayouts: withTable(before, own) };
            return { ...before, person: { ...before.person, viewConfig } };
          });
        },
        ...options,
      }),
    // Nothing is told: the grid itself shows the columns.
    failed: null,
    log: 'The columns are not saved',
  });
  // Undefined if the person never arranged this table. Saving another grid changes `data` and so
  // gives a new array with equal content here, which is why users should compare it by value.
  const saved = useMemo(() => tablesIn(data).find((one) => one.table === table)?.columns, [data, table]);

  /** `then` is told once the server has it. */
  function save(layout: ColumnLayout, then: () => void) {
    // Before the first answer, or without a user, nothing is sent and `then` is never called.
    if (!data || !id) return;
    // Callers may pass entries with more on them, such as the chooser's labels, which must not go
    // to the server.
    const columns = layout.map(({ colId, hide, pinned }) => ({ colId, hide, pinned }));
    // A failure is swallowed here because `useWrite` logs it. `then` isn't called in that case.
    update({ id, table, columns }).then(then, () => {});
  }
  // Without a user or after a failed query there is nothing to wait for, so the grid goes ahead
  // with its defaults.
  return { saved, isReady: !id || !!data || isError, save };
}
