import { isEqual } from 'es-toolkit';
import { useState } from 'react';
import { useUpdateSessionMutation } from '../../api/generated/operations/UpdateSession.ts';
import type { UpdateByIdSessionInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';
import { useUnsavedChanges } from '../../ui/unsaved.ts';

interface Standings {
  /** As read from the server. */
  stored: UpdateByIdSessionInput;
  /** As the table shows them. */
  shown: UpdateByIdSessionInput;
}

/** Stores one of the two lists of a session. While it differs from the stored one, leaving the page asks. */
export function useSaveStandings(sessionID: string, name: string, { stored, shown }: Standings) {
  const [saved, setSaved] = useState({ over: stored, record: stored });
  if (!isEqual(saved.over, stored)) setSaved({ over: stored, record: stored });
  useUnsavedChanges(!isEqual(saved.record, shown));
  const write = useWrite({
    useMutation: useUpdateSessionMutation,
    done: `${name} saved`,
    failed: `Unable to save the ${name.toLowerCase()}`,
    // The tables keep what they show. Read again, one would lose its changes when the other is saved.
    refresh: [],
  });
  const save = () =>
    write({ id: sessionID, record: shown }).then(
      () => setSaved({ over: stored, record: shown }),
      // The rows stay as they are.
      () => {},
    );
  return { save, isSaving: write.isPending };
}
