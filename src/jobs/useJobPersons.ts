/*
 * Fetches the persons a job can be given to, already turned into select options.
 */
import { useGetBasicPersonListQuery } from '../api/generated/operations/GetBasicPersonList.ts';
import type { GetBasicPersonListQuery } from '../api/generated/types.ts';
import { notNullish } from '../domain/guards.ts';

/**
 * An empty name gets the substitute label too, and null entries are dropped.
 */
const optionsOf = ({ people }: GetBasicPersonListQuery) =>
  (people?.items ?? []).filter(notNullish).map(({ _id, name }) => ({ value: _id, label: name || 'Without a name' }));

/** Whom a job can be given to. */
export const useJobPersons = () => useGetBasicPersonListQuery(undefined, { select: optionsOf });
