/*
 * Lists the tyres of the selected contestant at the selected event, set by set and then those in
 * no set, with the heating stages of each. The sets come from the event's answer and the tyres
 * from a second query; the loose ones are worked out from both, so no rows are drawn until both
 * are there. Each row then saves its own changes, and the page itself only reads.
 */
import { useMemo } from 'react';
import { useGetContestantTyreSetsAtEventQuery } from '../../api/generated/operations/GetContestantTyreSetsAtEvent.ts';
import { corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortByName } from '../../domain/sorting.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { SelectionHint } from '../../runs/selection/SelectionHint.tsx';
import { cn } from '../../ui/cn.ts';
import { DataState } from '../../ui/DataState.tsx';
import { Table_default, TableBody, TableHeader, TableHeaderItem } from '../../ui/grid/PlainTable.tsx';
import { keptCell } from '../../ui/grid/WideTable.tsx';
import { looseTyresOf } from '../fields/looseTyresOf.ts';
import { useTyresForEventContestantQuery } from '../useTyresForEventContestantQuery.ts';
import { HeatingScheduleRow } from './HeatingScheduleRow.tsx';

/** How the tyres that a car has at an event are heated before they run. */
export function TyreHeatingPage() {
  const { selection, updateSelection } = useSelection();
  const { eventID, contestantID } = selection;
  // The event alone is the query's key, but it waits for the contestant too, without whom no entry
  // could be picked. The empty id is never sent, as the query is off without an event.
  const event = useGetContestantTyreSetsAtEventQuery({ id: eventID ?? '' }, { enabled: !!eventID && !!contestantID });
  const tyres = useTyresForEventContestantQuery({ eventID, contestantID });

  // The answer holds the event's contestants, of whom one is picked. If the contestant isn't among
  // them, there are simply no sets.
  const entry = contestantID ? event.data?.event?.contestants?.find((one) => one?._id === contestantID) : undefined;
  // Kept between renders, as a new array each time would make the memo below work again on every
  // render.
  const sets = useMemo(() => (entry?.tyreSets ?? []).filter(notNullish), [entry]);
  // `sort` changes the array it is called on, so `looseTyresOf` has to hand out one of its own and
  // not the list in the query cache.
  const looseTyres = useMemo(() => looseTyresOf(tyres.data, sets).sort(sortByName), [sets, tyres.data]);

  // With the tyres alone, those that belong to a set would pass for loose ones for a moment.
  // Unknown gives the state below `undefined`, while known but without sets and tyres gives it an
  // empty list and thus the text for no tyres.
  const isKnown = event.data && tyres.isCombinedSuccess;
  return (
    <div className="flex flex-col gap-2">
      <HiddenHeading />
      <ContextMenu selection={selection} updateSelection={updateSelection} hideSessions />
      <Table_default>
        <TableHeader>
          <TableHeaderItem>Set</TableHeaderItem>
          <TableHeaderItem className={cn(keptCell, 'left-0')}>Tyre</TableHeaderItem>
          <TableHeaderItem className="w-full">Stage 1</TableHeaderItem>
        </TableHeader>
        {isKnown &&
          sets.map((set) => (
            <TableBody key={set._id}>
              {corners.map((corner, index) => {
                // For the corner `FL` this reads `tyreFL`. A corner without a tyre still gets its
                // row, because the set's name spans as many rows as there are corners.
                const tyre = set[`tyre${corner}`];
                return (
                  <tr key={corner} className="bg-inherit">
                    {index === 0 && (
                      <th
                        scope="rowgroup"
                        rowSpan={corners.length}
                        className="px-2 py-1 text-left align-top font-medium whitespace-nowrap"
                      >
                        {set.name || '-'}
                      </th>
                    )}
                    {tyre ? <HeatingScheduleRow tyre={tyre} /> : <td className="h-7 px-2 text-muted">-</td>}
                  </tr>
                );
              })}
            </TableBody>
          ))}
        {isKnown && looseTyres.length > 0 && (
          <TableBody>
            {looseTyres.map((tyre) => (
              <tr key={tyre._id} className="bg-inherit">
                <td />
                <HeatingScheduleRow tyre={tyre} />
              </tr>
            ))}
          </TableBody>
        )}
      </Table_default>
      {!eventID || !contestantID ? (
        <SelectionHint>Select an event and a contestant</SelectionHint>
      ) : (
        (!isKnown || (!sets.length && !looseTyres.length)) && (
          <DataState
            data={isKnown ? [] : undefined}
            isError={event.isError || tyres.isError}
            empty="No tyres at this event yet"
            hint="They are added in the Tyre Manager."
          />
        )
      )}
    </div>
  );
}
