import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { ApproveTimeSheetEntriesDocument } from '../../api/generated/operations/ApproveTimeSheetEntries.ts';
import { ApproveTimeSheetEntryDocument } from '../../api/generated/operations/ApproveTimeSheetEntry.ts';
import { UnApproveTimeSheetEntriesDocument } from '../../api/generated/operations/UnApproveTimeSheetEntries.ts';
import { UnapproveTimeSheetEntryDocument } from '../../api/generated/operations/UnapproveTimeSheetEntry.ts';
import { inSteps, useWrite } from '../../api/useWrite.ts';
import { hoursQueries } from '../hours/useSavedHours.ts';

/** One entry, or all of a person and day. */
export type Approved = { id: string } | { personID: string; day: string };

export const approvalKey = (what: Approved) => ('id' in what ? what.id : `${what.personID} ${what.day}`);

/** Around the key of the day, whatever the time zone of anybody. */
const wholeDay = (day: string) => ({
  tStartAfter: `${day.slice(0, 10)}T01:00:00.000Z`,
  tStartBefore: `${day.slice(0, 10)}T23:00:00.000Z`,
});

function send({ what, isApproved }: { what: Approved; isApproved: boolean }): Promise<unknown> {
  if ('id' in what) {
    const { id } = what;
    return isApproved
      ? fetcher(ApproveTimeSheetEntryDocument, { id })()
      : fetcher(UnapproveTimeSheetEntryDocument, { id })();
  }
  const variables = { personID: what.personID, ...wholeDay(what.day) };
  return isApproved
    ? fetcher(ApproveTimeSheetEntriesDocument, variables)()
    : fetcher(UnApproveTimeSheetEntriesDocument, variables)();
}

/** One write for the ticks of all cells. A tick shows at once, and goes again when the server refuses it. */
export function useApproval() {
  const client = useQueryClient();
  const [asked, setAsked] = useState<ReadonlyMap<string, boolean>>(new Map());
  const save = useWrite({ useMutation: inSteps(send), failed: 'Unable to change the approval' });
  async function approve(what: Approved, isApproved: boolean) {
    const key = approvalKey(what);
    setAsked((now) => new Map(now).set(key, isApproved));
    await save({ what, isApproved }).catch(() => {});
    await Promise.all(hoursQueries.map((name) => client.invalidateQueries({ queryKey: [name] })));
    setAsked((now) => {
      const rest = new Map(now);
      rest.delete(key);
      return rest;
    });
  }
  return { asked, approve };
}
