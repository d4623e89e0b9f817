import { useState } from 'react';
import { losesUnsavedChanges } from '../ui/unsaved.ts';

/**
 * The record of an open form, by the id in the path. When somebody deletes it meanwhile, a form that holds unsaved
 * changes keeps the last one: what was typed can still be read and copied.
 */
export function useOpenRecord<Row>(id: string, record: Row | null | undefined) {
  const [last, setLast] = useState({ id, record });
  if (record && record !== last.record) setLast({ id, record });
  return record === null && last.id === id && last.record && losesUnsavedChanges() ? last.record : record;
}
