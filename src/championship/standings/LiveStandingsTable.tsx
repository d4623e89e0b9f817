/*
 * Shows the live order of a session's drivers and lets neighbours trade places before the list is
 * saved. The answer of the query is reduced to a plain list, which is copied into state as the
 * working order; the table is drawn from that state, and the arrow buttons change nothing else.
 * The save hook gets both the answer and the working order, so it can tell whether the two differ.
 * When the query brings new data, the working order is replaced by it, moves included.
 */
import { useMemo, useState } from 'react';
import { useGetSessionDriverStandingsQuery } from '../../api/generated/operations/GetSessionDriverStandings.ts';
import type { GetSessionDriverStandingsQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';
import { Button, IconButton } from '../../ui/Button.tsx';
import { DataState } from '../../ui/DataState.tsx';
import { GridStyledTable } from '../../ui/grid/GridStyledTable.tsx';
import { ArrowDown, ArrowUp } from '../../ui/icons.ts';
import { useSaveStandings } from './useSaveStandings.ts';

/** By place; they are only shown. */
const pointsByPlace = [25, 18, 15, 12, 10, 8, 6, 4, 2, 1];

/**
 * The cells of each row below follow this order by index. The empty object there keeps the place
 * of "Fastest Lap?", without it the buttons would slide under the wrong heading.
 */
const headerItems = [
  { label: 'Pos', columnWidth: 'w-16', align: 'text-right' },
  { label: 'Start Number', align: 'text-right' },
  { label: 'Driver' },
  { label: 'Points', align: 'text-right' },
  { label: 'Fastest Lap?' },
  { label: 'Actions', columnWidth: 'w-20' },
];

/**
 * A missing session or list becomes an empty array, and null entries are dropped, so the rows can
 * be read without checks.
 */
const standingsOf = ({ session }: GetSessionDriverStandingsQuery) => (session?.liveStandings ?? []).filter(notNullish);
const recordOf = (answer: GetSessionDriverStandingsQuery) => ({ liveStandings: standingsOf(answer) });
type LiveStanding = ReturnType<typeof standingsOf>[number];

/** Two neighbours change places, the upper one given by its place from 0. */
const swapped = (rows: readonly LiveStanding[], upper: number): LiveStanding[] =>
  rows
    .with(upper, rows[upper + 1])
    .with(upper + 1, rows[upper])
    .map((row, place) => ({ ...row, position: place + 1 }));

/** The order of the drivers in a session, which can be put right. */
export function LiveStandingsTable({ sessionID }: { sessionID: string }) {
  const { data, isError } = useGetSessionDriverStandingsQuery({ sessionID });
  // Memoised because the check below compares by identity. The filter builds a new array on each
  // call, so without the memo every render would look like a new answer and set the state again
  // without end. It stays undefined until there is data.
  const stored = useMemo(() => data && standingsOf(data), [data]);
  const [order, setOrder] = useState({ over: stored, rows: stored });
  // An order that the timing has overtaken can't be put right any more.
  if (order.over !== stored) setOrder({ over: stored, rows: stored });
  const rows = order.rows ?? [];
  const { save, isSaving, question } = useSaveStandings(sessionID, 'Live standings', {
    answer: data,
    recordOf,
    shown: { liveStandings: rows },
  });
  // Returns a click handler for the pair that begins at this index. With A, B, C a swap(1) gives
  // A, C, B, numbered 1, 2, 3 again. Spreading the order keeps its "over", so the next render does
  // not take the move for outdated.
  const swap = (upper: number) => () => setOrder({ ...order, rows: swapped(rows, upper) });

  // No rows can mean loading, an error or an empty list: stored is undefined before the first
  // answer and an empty array when the session has no standings.
  if (!rows.length)
    return (
      <DataState
        data={stored}
        isError={isError}
        loading="Session standings loading"
        failed="Session loading error..."
        empty="This session has no live standings."
      />
    );
  return (
    <section className="flex flex-col gap-2">
      <GridStyledTable
        tableTitle="Live Standings"
        headerItems={headerItems}
        rowItems={rows.map(({ position, startNumber, acronym }, place) => [
          { value: position, cellStyle: 'text-right' },
          { value: startNumber, cellStyle: 'text-right' },
          { value: acronym },
          { value: pointsByPlace[place] ?? 0, cellStyle: 'text-right' },
          {},
          {
            value: (
              <span className="flex">
                {place ? (
                  <IconButton icon={ArrowUp} label={`Move ${acronym} up`} onClick={swap(place - 1)} />
                ) : (
                  <span className="w-6" />
                )}
                {place < rows.length - 1 && (
                  <IconButton icon={ArrowDown} label={`Move ${acronym} down`} onClick={swap(place)} />
                )}
              </span>
            ),
          },
        ])}
      />
      <Button className="w-fit" isLoading={isSaving} disabled={isSaving} onClick={save}>
        Save Page 1
      </Button>
      {question}
    </section>
  );
}
