import { useQueryClient } from '@tanstack/react-query';
import { useCallback, useRef, useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { ApproveTimeSheetEntriesDocument } from '../../api/generated/operations/ApproveTimeSheetEntries.ts';
import { ApproveTimeSheetEntryDocument } from '../../api/generated/operations/ApproveTimeSheetEntry.ts';
import { UnApproveTimeSheetEntriesDocument } from '../../api/generated/operations/UnApproveTimeSheetEntries.ts';
import { UnapproveTimeSheetEntryDocument } from '../../api/generated/operations/UnapproveTimeSheetEntry.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { hoursQueries } from '../hours/useSavedHours.ts';
import type { Extent } from './approvals-view.ts';

/** All of a person and day, or one entry. */
export type Approved = { personID: string; day: string; entry?: { id: string; projectID: string } };

export const approvalKey = ({ personID, day, entry }: Approved) => entry?.id ?? `${personID} ${day}`;

/** Around the key of the day, whatever the time zone of anybody. */
const wholeDay = (day: string) => ({
  tStartAfter: `${day.slice(0, 10)}T01:00:00.000Z`,
  tStartBefore: `${day.slice(0, 10)}T23:00:00.000Z`,
});

function send({ personID, day, entry }: Approved, isApproved: boolean): Promise<unknown> {
  if (entry) {
    const { id } = entry;
    return isApproved
      ? fetcher(ApproveTimeSheetEntryDocument, { id })()
      : fetcher(UnapproveTimeSheetEntryDocument, { id })();
  }
  const variables = { personID, ...wholeDay(day) };
  return isApproved
    ? fetcher(ApproveTimeSheetEntriesDocument, variables)()
    : fetcher(UnApproveTimeSheetEntriesDocument, variables)();
}

type Week = { tStartAfter: string; tStartBefore: string; personID?: string; projectID?: string };

/** `before` is the last tick of the same hours: who takes one back at once must not be overtaken by it. */
type Tick = { what: Approved; isApproved: boolean; before?: Promise<unknown> };

/**
 * One write for the ticks of all cells. A tick shows at once, and goes again when the server refuses it. Nobody approves
 * what they haven't seen: `checkSeen` looks before.
 */
export function useApproval(checkSeen: (extent: Extent) => Promise<void>) {
  const client = useQueryClient();
  const [asked, setAsked] = useState<ReadonlyMap<string, boolean>>(new Map());
  const save = useWrite({
    useMutation: inSteps(async ({ what, isApproved, before }: Tick) => {
      const { personID, day, entry } = what;
      const projectIDs = entry ? [entry.projectID] : [];
      if (isApproved) await checkSeen({ personIDs: [personID], days: [day], projectIDs });
      await before;
      await send(what, isApproved);
    }),
    failed: 'Unable to change the approval',
  });
  const { start } = useWrite({
    useMutation: inSteps(async ({ week, extent }: { week: Week; extent: Extent }) => {
      await checkSeen(extent);
      await fetcher(ApproveTimeSheetEntriesDocument, week)();
    }),
    failed: 'Unable to approve the hours',
    refresh: hoursQueries,
  });
  const last = useRef(new Map<string, Promise<unknown>>());
  const approveWeek = useCallback((week: Week, extent: Extent) => start({ week, extent }), [start]);
  async function approve(what: Approved, isApproved: boolean) {
    const key = approvalKey(what);
    setAsked((now) => new Map(now).set(key, isApproved));
    const tick = save({ what, isApproved, before: last.current.get(key) }).catch(() => {});
    last.current.set(key, tick);
    await tick;
    await Promise.all(hoursQueries.map((name) => client.invalidateQueries({ queryKey: [name] })));
    if (last.current.get(key) !== tick) return;
    last.current.delete(key);
    setAsked((now) => {
      const rest = new Map(now);
      rest.delete(key);
      return rest;
    });
  }
  return { asked, approve, approveWeek };
}
