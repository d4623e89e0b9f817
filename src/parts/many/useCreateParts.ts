import { useRef } from 'react';
import { fetcher } from '../../api/fetcher.ts';
import { AddPartDocument } from '../../api/generated/operations/AddPart.ts';
import type { CreateOnePartInput } from '../../api/generated/types.ts';
import { useManyWrites } from '../../records/useManyWrites.ts';
import { partQueries } from '../fields/part-record.ts';

/** What tells physical parts apart. */
const keyOf = ({ reference, partNumber, manufacturerSerialNumber, specificationID }: CreateOnePartInput) =>
  JSON.stringify([reference, partNumber, manufacturerSerialNumber, specificationID]);

/**
 * Creates many parts. After a failure the next attempt leaves out what is stored already, even if something else was
 * corrected meanwhile; after a success it starts anew. Resolves to the parts that are still to be stored.
 */
export function useCreateParts() {
  const stored = useRef(new Map<string, CreateOnePartInput>());
  const { run, isPending } = useManyWrites({
    send: (record: CreateOnePartInput) => fetcher(AddPartDocument, { record })(),
    failed: (count, all) => `${count} of ${all} parts could not be created`,
    refresh: partQueries,
  });

  async function create(parts: readonly CreateOnePartInput[]) {
    const seen = new Map<string, number>();
    const rows = parts.map((part) => {
      // Equal parts are parts of their own.
      const count = seen.get(keyOf(part)) ?? 0;
      seen.set(keyOf(part), count + 1);
      const key = `${keyOf(part)} ${count}`;
      return { key, part: stored.current.get(key) ?? part };
    });
    // A second click means the same parts.
    stored.current = new Map(rows.map(({ key, part }) => [key, part]));
    const refused = await run(rows.map(({ part }) => part));
    const isRefused = new Set(refused);
    const kept = refused.length ? rows.filter(({ part }) => !isRefused.has(part)) : [];
    stored.current = new Map(kept.map(({ key, part }) => [key, part]));
    return refused;
  }
  return { create, isPending };
}
