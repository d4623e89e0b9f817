import { isEqual } from 'es-toolkit';
import { useState } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { GetSessionDriverStandingsDocument } from '../../api/generated/operations/GetSessionDriverStandings.ts';
import { useUpdateSessionMutation } from '../../api/generated/operations/UpdateSession.ts';
import type { GetSessionDriverStandingsQuery, UpdateByIdSessionInput } from '../../api/generated/types.ts';
import { useMergedWrite } from '../../records/useMergedWrite.ts';
import { useUnsavedChanges } from '../../ui/unsaved.ts';

interface Standings {
  /** As read from the server. */
  answer: GetSessionDriverStandingsQuery | undefined;
  /** The list that the table is about, of an answer. */
  recordOf: (answer: GetSessionDriverStandingsQuery) => UpdateByIdSessionInput;
  /** As the table shows it. */
  shown: UpdateByIdSessionInput;
}

const nothing = {};

/** Stores one of the two lists of a session. While it differs from the stored one, leaving the page asks. */
export function useSaveStandings(sessionID: string, name: string, { answer, recordOf, shown }: Standings) {
  const stored = answer ? recordOf(answer) : nothing;
  const [saved, setSaved] = useState({ over: stored, record: stored });
  if (!isEqual(saved.over, stored)) setSaved({ over: stored, record: stored });
  useUnsavedChanges(!isEqual(saved.record, shown));
  const { save, isPending, question } = useMergedWrite({
    read: async () => recordOf(await fetcher(GetSessionDriverStandingsDocument, { sessionID })()),
    idFields: ['driverID'],
    useMutation: useUpdateSessionMutation,
    variables: (record: UpdateByIdSessionInput) => ({ id: sessionID, record }),
    done: `${name} saved`,
    failed: `Unable to save the ${name.toLowerCase()}`,
    // The tables keep what they show. Read again, one would lose its changes when the other is saved.
    refresh: [],
  });
  return {
    save: () =>
      save(saved.record, shown).then(
        (isSaved) => isSaved && setSaved({ over: stored, record: shown }),
        // The rows stay as they are.
        () => {},
      ),
    isSaving: isPending,
    question,
  };
}
