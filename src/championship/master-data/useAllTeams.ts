import { useGetTeamListQuery } from '../../api/generated/operations/GetTeamList.ts';
import type { GetTeamListQuery } from '../../api/generated/types.ts';
import { notNullish } from '../../domain/guards.ts';

const itemsOf = ({ teams }: GetTeamListQuery) => (teams?.items ?? []).filter(notNullish);
export type Team = ReturnType<typeof itemsOf>[number];

const none: Team[] = [];

/** All teams by name; an empty list while there is none. */
export function useAllTeams() {
  const { data = none, isLoading, error } = useGetTeamListQuery(undefined, { select: itemsOf });
  return { data, isLoading, error };
}
