/*
 * Wraps the two mutations that insert a run, so that both give the same notices. Each call passes
 * through `begin`, which announces it and turns a failed write into undefined, so callers get no
 * id instead of an error.
 */
import { useInsertRunMutation } from '../../api/generated/operations/InsertRun.ts';
import { useInsertRunIntoSessionMutation } from '../../api/generated/operations/InsertRunIntoSession.ts';
import type { InsertRunIntoSessionMutationVariables, InsertRunMutationVariables } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { showPrimaryNotification } from '../../frame/base/notifications.tsx';

const texts = {
  done: 'Run inserted and setup copied',
  // An empty reason gives way to the fixed text too, as `||` is used and not `??`.
  failed: (reason: string) => reason || 'Unknown error',
};

/** Copies a run, with its setup, to another place. Both functions resolve to the id of the copy, if there is one. */
export function useInsertRun() {
  const insert = useWrite({ useMutation: useInsertRunMutation, ...texts });
  const insertIntoSession = useWrite({ useMutation: useInsertRunIntoSessionMutation, ...texts });

  // Takes a promise, not a function, so the write is already under way when the notice is shown.
  function begin<Answer>(inserting: Promise<Answer>) {
    showPrimaryNotification('Inserting run...');
    return inserting.catch(() => undefined);
  }
  return {
    insertRun: async (variables: InsertRunMutationVariables) =>
      (await begin(insert(variables)))?.insertRun?.newRunSheetID,
    insertRunIntoSession: async (variables: InsertRunIntoSessionMutationVariables) =>
      (await begin(insertIntoSession(variables)))?.insertRunIntoSession?.newRunSheetID,
    isInserting: insert.isPending || insertIntoSession.isPending,
  };
}
