import { useInsertRunMutation } from '../../api/generated/operations/InsertRun.ts';
import { useInsertRunIntoSessionMutation } from '../../api/generated/operations/InsertRunIntoSession.ts';
import type { InsertRunMutation } from '../../api/generated/types.ts';
import {
  showErrorNotification,
  showPrimaryNotification,
  showSuccessNotification,
} from '../../frame/base/notifications.tsx';
import { reasonOf } from '../data/reasonOf.ts';

/** Copies a run, with its setup, to another place. Both functions resolve to the id of the copy, if there is one. */
export function useInsertRun() {
  const { mutateAsync: insert, isPending } = useInsertRunMutation();
  const { mutateAsync: insertIntoSession, isPending: isPendingIntoSession } = useInsertRunIntoSessionMutation();

  async function report(inserting: () => Promise<InsertRunMutation['insertRun'] | undefined>) {
    showPrimaryNotification('Inserting run...');
    try {
      const answer = await inserting();
      if (answer?.success) showSuccessNotification('Run inserted and setup copied');
      else showErrorNotification(answer?.message || 'Unknown error');
      return answer?.newRunSheetID;
    } catch (error) {
      showErrorNotification(reasonOf(error) || 'Unknown error');
    }
  }
  return {
    insertRun: (variables: Parameters<typeof insert>[0]) => report(async () => (await insert(variables)).insertRun),
    insertRunIntoSession: (variables: Parameters<typeof insertIntoSession>[0]) =>
      report(async () => (await insertIntoSession(variables)).insertRunIntoSession),
    isInserting: isPending || isPendingIntoSession,
  };
}
