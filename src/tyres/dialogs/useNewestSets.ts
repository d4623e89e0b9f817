import { fetcher } from '../../api/fetcher.ts';
import { GetBasicTyreSetListDocument } from '../../api/generated/operations/GetBasicTyreSetList.ts';
import type { GetBasicTyreSetListQuery } from '../../api/generated/types.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { retryLost } from '../../api/retryLost.ts';
import { corners } from '../../domain/corners.ts';
import { present } from '../../domain/guards.ts';
import type { ChosenRow, TyreConfirmation } from './tyre-confirmation.ts';

type Row = Omit<ChosenRow, 'isTyreSet'>;

const rowsOf = ({ data }: TyreConfirmation): readonly Row[] => ('tyreID' in data ? [] : data);

/**
 * The question with the sets as they are now: a colleague may have rebuilt them since the page has read them, and a tyre
 * that went to another set must not go with this one. Nothing until they are read.
 */
export function useNewestSets<Confirmation extends TyreConfirmation>(confirmation: Confirmation) {
  const ids = rowsOf(confirmation).flatMap(({ _id, tyres }) => (tyres ? [_id] : []));
  const variables = { filter: { _operators: { _id: { in: ids } } }, perPage: ids.length };
  // Read for this question alone, and not again when the sets are gone.
  const { data, isError } = useApiQuery<GetBasicTyreSetListQuery, GetBasicTyreSetListQuery>(
    ['SetsInQuestion', variables],
    fetcher(GetBasicTyreSetListDocument, variables),
    { enabled: ids.length > 0, staleTime: Number.POSITIVE_INFINITY, gcTime: 0, retry: retryLost },
  );
  if (!ids.length) return { newest: confirmation, isError };
  if (!data) return { isError };
  const sets = new Map(present(data.tyreSets?.items).map((set) => [set._id, set]));
  const rows = rowsOf(confirmation).flatMap((row): Row[] => {
    const set = sets.get(row._id);
    if (!row.tyres) return [row];
    return set
      ? [{ ...row, name: set.name, tyres: corners.map((corner) => ({ tyreId: set[`tyre${corner}`]?._id })) }]
      : [];
  });
  return { newest: { ...confirmation, data: rows } as Confirmation, isError };
}
