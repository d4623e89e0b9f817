import { useState } from 'react';
import type { CreateOnePartInput } from '../../api/generated/types.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { useOwnTeamIDs } from '../fields/useOwnTeamIDs.ts';
import { useCreateParts } from './useCreateParts.ts';
import { useManyQuestion } from './useManyQuestion.tsx';

const none: ReadonlySet<unknown> = new Set();

/**
 * Creates the parts of a file, for the person's own team. `refused` are the references of those that could not be stored;
 * draw `question`.
 */
export function usePartImport(close: () => void) {
  const { create, isPending } = useCreateParts();
  const { agree, question } = useManyQuestion();
  const teamIDs = useOwnTeamIDs();
  const [refused, setRefused] = useState(none);

  async function importParts(parts: readonly CreateOnePartInput[]) {
    if (!(await agree(parts.length))) return;
    const rest = await create(parts.map((part) => ({ ...part, ...(teamIDs && { teamIDs }) })));
    setRefused(new Set(rest.map(({ reference }) => reference)));
    if (rest.length) return;
    if (parts.length)
      showSuccessNotification(parts.length === 1 ? `${parts[0].reference} imported` : `${parts.length} parts imported`);
    close();
  }
  return { importParts, isPending, refused, question };
}
