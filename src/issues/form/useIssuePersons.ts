import { useGetBasicPersonListQuery } from '../../api/generated/operations/GetBasicPersonList.ts';
import type { GetBasicPersonListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

const personsOf = ({ people }: GetBasicPersonListQuery) => (people?.items ?? []).filter(notNullish);

const noPersons: IssuePerson[] = [];

export type IssuePerson = ReturnType<typeof personsOf>[number];

export const useIssuePersons = () => useGetBasicPersonListQuery(undefined, { select: personsOf }).data ?? noPersons;
