import { useState } from 'react';
import { useUpdateSessionMutation } from '../../api/generated/operations/UpdateSession.ts';
import type { UpdateByIdSessionInput } from '../../api/generated/types.ts';
import { useWrite } from '../../api/useWrite.ts';

/** Stores one of the two lists of a session. */
export function useSaveStandings(sessionID: string, name: string) {
  const [isSaving, setSaving] = useState(false);
  const write = useWrite({
    useMutation: useUpdateSessionMutation,
    done: `${name} saved`,
    failed: (reason) => `Unable to save the ${name.toLowerCase()}: ${reason}`,
    // The tables keep what they show. Read again, one would lose its changes when the other is saved.
    refresh: [],
  });
  function save(record: UpdateByIdSessionInput) {
    setSaving(true);
    const end = () => setSaving(false);
    // A failure has been shown, and the rows stay as they are.
    void write({ id: sessionID, record }).then(end, end);
  }
  return { save, isSaving };
}
