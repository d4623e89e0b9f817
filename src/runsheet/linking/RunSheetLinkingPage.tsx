/*
 * Lists the runs of the selected contestant at the selected event, one table for each session,
 * with a select on either side of a run for its previous and next run. The sessions are loaded
 * first, because the runs are asked for by session ID. The sorted runs then serve twice, as the
 * rows and as the options of the selects, so a run can be linked across sessions. Each select
 * sends just its own field of its own run and has the run query refreshed, which brings the stored
 * link back down through the props.
 */
import { groupBy } from 'es-toolkit';
import { useMemo, useState } from 'react';
import { useGetRunSheetInfoForRunSheetLinkingQuery } from '../../api/generated/operations/GetRunSheetInfoForRunSheetLinking.ts';
import { useGetSessionsFromEventQuery } from '../../api/generated/operations/GetSessionsFromEvent.ts';
import { useUpdateRunsheetMutation } from '../../api/generated/operations/UpdateRunsheet.ts';
import type { RunSheetVarsForLinking } from '../../api/generated/types.ts';
import { reasonOf } from '../../api/reasonOf.ts';
import { useWrite } from '../../api/useWrite.ts';
import { notNullish } from '../../domain/guards.ts';
import { sortBySessionTimeAndRunNumber, sortByStartTime } from '../../domain/sorting.ts';
import { HiddenHeading } from '../../frame/HiddenHeading.tsx';
import { useSelection } from '../../frame/SelectionContext.tsx';
import { useStoredValue } from '../../records/useStoredValue.ts';
import { runSheetLinkLabel } from '../../runs/runSheetLinkLabel.ts';
import { ContextMenu } from '../../runs/selection/ContextMenu.tsx';
import { useClock } from '../../ui/domain/useClock.ts';
import { StyledCheckBox } from '../../ui/StyledCheckBox.tsx';
import { StyledSelectSmall } from '../../ui/StyledSelectSmall.tsx';
import { WarningMessage } from '../../ui/WarningMessage.tsx';

type Run = RunSheetVarsForLinking;
/**
 * Used both to read the link from a run and as the key of the record that is sent, so these have
 * to be the field names the server knows.
 */
type Link = 'prevRunSheetID' | 'nextRunSheetID';

/**
 * Shared by all renders without data, so runs remains the same array even when the order is
 * switched.
 */
const none: Run[] = [];

/** Which run came before and after each run of a contestant at an event, to be set by hand. */
export function RunSheetLinkingPage() {
  useClock();
  const { selection, updateSelection } = useSelection();
  const eventID = selection.eventID ?? '';
  // No contestant gives an empty list rather than a list with an empty ID, and the length check
  // below then keeps the run query from being sent.
  const contestantIDs = selection.contestantID ? [selection.contestantID] : [];
  const [isByStart, setIsByStart] = useState(true);

  const sessions = useGetSessionsFromEventQuery({ eventID }, { enabled: !!eventID }).data?.sessions?.items;
  const sessionIDs = (sessions ?? []).filter(notNullish).map(({ _id }) => _id);
  // Waits for the sessions as well as for a contestant. For an event without sessions nothing is
  // asked, runs stays empty and the page shows no tables.
  const { data } = useGetRunSheetInfoForRunSheetLinkingQuery(
    { contestantIDs, sessionIDs },
    { enabled: !!contestantIDs.length && !!sessionIDs.length },
  );
  const items = data?.runSheets?.items;
  // sort works in place, but on the new array that filter returns, so the cached items of the
  // query keep their order.
  const runs = useMemo(
    () => items?.filter(notNullish).sort(isByStart ? sortByStartTime('asc') : sortBySessionTimeAndRunNumber) ?? none,
    [items, isByStart],
  );
  // Grouping keeps the sorted order within a session, and sessions follow one another as their
  // first runs do, provided their IDs aren't plain integers, which an object puts first. Runs
  // sorted as A1, B1, A2 give a section with A1 and A2, then one with B1. Runs without a session
  // share one section under the empty key. A group has at least one member, so members[0] is there
  // for the heading.
  return (
    <div className="flex flex-col gap-2">
      <HiddenHeading />
      <ContextMenu selection={selection} updateSelection={updateSelection} hideSessions />
      <WarningMessage
        isFixed
        level="yellow"
        condensed
        text="This page is used to link runsheets. Please use this carefully, there are no checks for duplicates or information mismatch!"
      />
      <StyledCheckBox
        label="Order by Start Time (checked) or Session Time and Run Number (unchecked)"
        checked={isByStart}
        onChange={() => setIsByStart(!isByStart)}
      />
      {Object.entries(groupBy(runs, ({ sessionID }) => sessionID ?? '')).map(([sessionID, members]) => (
        <section key={sessionID} className="border border-line">
          <h2 className="border-b border-line-soft bg-surface px-2 leading-7 font-semibold text-strong">
            {members[0].session?.name}
          </h2>
          <table className="w-full table-fixed">
            <thead className="text-left text-2xs text-muted">
              <tr>
                <th className="h-6 px-2 font-medium">prev. Runsheet</th>
                <th className="px-2 xl:w-1/5 font-medium">Runsheet</th>
                <th className="px-2 font-medium">next Runsheet</th>
              </tr>
            </thead>
            <tbody>
              {members.map((run) => (
                <tr key={run._id} className="odd:bg-surface">
                  <td className="px-2 py-0.5">
                    <LinkSelect run={run} runs={runs} link="prevRunSheetID" />
                  </td>
                  <td className="px-2 py-1">{runSheetLinkLabel(run)}</td>
                  <td className="px-2">
                    <LinkSelect run={run} runs={runs} link="nextRunSheetID" />
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
        </section>
      ))}
    </div>
  );
}

/**
 * One direction of one run's links. The options are all runs on the page, the run itself included;
 * a stored link to itself tints the select.
 */
function LinkSelect({ run, runs, link }: { run: Run; runs: readonly Run[]; link: Link }) {
  useClock();
  const update = useWrite({
    useMutation: useUpdateRunsheetMutation,
    // The field itself turns red and tells why.
    failed: null,
    refresh: ['GetRunSheetInfoForRunSheetLinking'],
  });
  const { isPending, error } = update;
  // A link to a run that isn't on the page, such as one from another event, has no matching option
  // and counts as not set here. With A and B listed, a link to C gives ''.
  const stored = runs.some(({ _id }) => _id === run[link]) ? (run[link] ?? '') : '';
  // The option for no link has the value '', which goes out as null, so the field is sent
  // explicitly as empty and not as an ID of no characters.
  const [chosen, choose] = useStoredValue(stored, (id) => update({ id: run._id, record: { [link]: id || null } }));
  // Pending is looked at before the error, so a further attempt after a failure shows as in
  // progress for as long as it runs.
  return (
    <StyledSelectSmall
      aria-label={`${link === 'prevRunSheetID' ? 'Previous' : 'Next'} run of ${runSheetLinkLabel(run)}`}
      state={isPending ? 'inprogress' : error ? 'error' : 'idle'}
      tooltip={error ? reasonOf(error) : undefined}
      backgroundColour={run[link] === run._id ? 'var(--color-error-soft)' : undefined}
      value={chosen}
      onChoose={choose}
    >
      <option value="">not set</option>
      {runs.map((one) => (
        <option key={one._id} value={one._id}>
          {runSheetLinkLabel(one)}
        </option>
      ))}
    </StyledSelectSmall>
  );
}
