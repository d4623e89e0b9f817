import { useGetBasicPersonListQuery } from '../api/generated/operations/GetBasicPersonList.ts';
import type { GetBasicPersonListQuery } from '../api/generated/types.ts';
import { present } from '../domain/guards.ts';

const personsOf = ({ people }: GetBasicPersonListQuery) => present(people?.items);

/** Everybody whom the server knows, to be chosen or found by id. */
export const usePersons = () => useGetBasicPersonListQuery(undefined, { select: personsOf });
