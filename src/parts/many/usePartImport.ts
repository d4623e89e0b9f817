import { useState } from 'react';
import type { CreateOnePartInput } from '../../api/generated/types.ts';
import { showSuccessNotification } from '../../frame/base/notifications.tsx';
import { useCreateParts } from './useCreateParts.ts';

const none: ReadonlySet<unknown> = new Set();

/** Creates the parts of a file. `refused` are the references of those that could not be stored. */
export function usePartImport(close: () => void) {
  const { create, isPending } = useCreateParts();
  const [refused, setRefused] = useState(none);

  async function importParts(parts: readonly CreateOnePartInput[]) {
    const rest = await create(parts);
    setRefused(new Set(rest.map(({ reference }) => reference)));
    if (rest.length) return;
    if (parts.length)
      showSuccessNotification(parts.length === 1 ? `${parts[0].reference} imported` : `${parts.length} parts imported`);
    close();
  }
  return { importParts, isPending, refused };
}
