import { keepPreviousData } from '@tanstack/react-query';
import { minBy } from 'es-toolkit';
import { fetcher } from '../../api/fetcher.ts';
import { GetDataOverviewTyresDocument } from '../../api/generated/operations/GetDataOverviewTyres.ts';
import type { GetDataOverviewTyresQuery, GetDataOverviewTyresQueryVariables } from '../../api/generated/types.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { type Corner, corners } from '../../domain/corners.ts';
import { notNullish } from '../../domain/guards.ts';
import { convertGridFiltersToServerFilter } from '../../ui/grid/grid-filters.ts';

export interface NamedTyre {
  _id: string;
  name?: string | null;
}

/** So many are offered before one types a part of the name. */
const OFFERED = 200;

const tyresIn = ({ tyres }: GetDataOverviewTyresQuery): NamedTyre[] => (tyres?.items ?? []).filter(notNullish);

/** The team's tyres whose name has the text: there are thousands, so the server looks for them. */
export function useTyreSearch(text: string, enabled: boolean) {
  const filter = text.trim()
    ? convertGridFiltersToServerFilter({ name: { type: 'contains', filter: text.trim() } })
    : {};
  const variables: GetDataOverviewTyresQueryVariables = { filter, perPage: OFFERED, page: 1, sort: 'NAME_ASC' };
  const { data, isFetching } = useApiQuery<GetDataOverviewTyresQuery, NamedTyre[]>(
    ['GetDataOverviewTyres', variables],
    fetcher(GetDataOverviewTyresDocument, variables),
    { enabled, select: tyresIn, placeholderData: keepPreviousData },
  );
  return { tyres: data, isSearching: enabled && isFetching };
}

/** What the tyres of the other corners are called when they were named alike. */
export function namesOfSet(name: string, corner: Corner): Record<Corner, string> | undefined {
  if (!name.includes(corner)) return undefined;
  return Object.fromEntries(corners.map((other) => [other, name.replace(corner, other)])) as Record<Corner, string>;
}

const age = ({ _id }: NamedTyre) => Number.parseInt(_id.slice(0, 12), 16);

/** Every season has its "Set 1 FL": of tyres with the same name it takes the one that was made with the given tyre. */
export const tyreNamed = (tyres: readonly NamedTyre[], name: string, like: NamedTyre) =>
  minBy(
    tyres.filter((tyre) => tyre.name === name),
    (tyre) => Math.abs(age(tyre) - age(like)),
  );

/** The same among all of the team's tyres. */
export async function findTyresNamed(names: readonly string[]): Promise<NamedTyre[]> {
  const answers = await Promise.all(
    names.map((name) => fetcher(GetDataOverviewTyresDocument, { filter: { name }, perPage: OFFERED, page: 1 })()),
  );
  return answers.flatMap(tyresIn);
}
