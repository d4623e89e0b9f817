import { useMemo } from 'react';
import { freshWhileShown } from '../../api/freshWhileShown.ts';
import { useGetDataForEventTyreTableQuery } from '../../api/generated/operations/GetDataForEventTyreTable.ts';
import { GetDataForTyresForEventTyreTableDocument } from '../../api/generated/operations/GetDataForTyresForEventTyreTable.ts';
import type {
  GetDataForEventTyreTableQuery,
  GetDataForTyresForEventTyreTableQuery,
} from '../../api/generated/types.ts';
import { useApiQuery } from '../../api/hooks.ts';
import { inPortions } from '../../api/inPortions.ts';
import { notNullish } from '../../domain/guards.ts';
import type { Selection } from '../../frame/SelectionContext.tsx';
import { useTyreSheetContext } from '../colours/TyreSheetContext.tsx';
import type { TyreViewConfig } from '../colours/view-config.ts';
import { type EventTyre, type EventTyreSet, eventTyres } from './event-tyres.ts';

/** So many the server answers at once. */
const PORTION = 400;

export interface EventTyreTableData {
  event: GetDataForEventTyreTableQuery['event'] | undefined;
  contestant: GetDataForEventTyreTableQuery['contestant'] | undefined;
  /** All that are listed one by one, those in sets included. */
  sortedEventTyres: EventTyre[];
  tyreSetEvent: EventTyreSet[];
  tyresWithoutSet: EventTyre[];
  viewConfig: TyreViewConfig;
}

const none: never[] = [];

/** What the selected contestant has at the selected event. Needs `TyreSheetContextProvider` around it. */
export function useEventTyreTableData({
  selection: { eventID, contestantID },
}: {
  selection: Pick<Selection, 'eventID' | 'contestantID'>;
}) {
  const { viewConfig, isLoading: isLoadingColours } = useTyreSheetContext();
  const {
    data: chosen,
    isSuccess,
    isPending,
    isError,
  } = useGetDataForEventTyreTableQuery(
    { eventID: eventID ?? '', contestantID: contestantID ?? '' },
    { enabled: !!eventID && !!contestantID, staleTime: freshWhileShown },
  );
  const entry = chosen?.event?.contestants?.find((one) => one?._id === contestantID);
  const variables = {
    tyreIDs: entry?.tyreIDs?.filter(notNullish) ?? none,
    tyreSetIDs: entry?.tyreSetIDs?.filter(notNullish) ?? none,
  };
  const place = `${eventID} ${contestantID}`;
  const tyres = useApiQuery<GetDataForTyresForEventTyreTableQuery, GetDataForTyresForEventTyreTableQuery>(
    ['GetDataForTyresForEventTyreTable', variables],
    inPortions(GetDataForTyresForEventTyreTableDocument, variables, PORTION),
    {
      enabled: isSuccess,
      staleTime: freshWhileShown,
      meta: { place },
      // A tyre that joins or leaves makes it another question, but the grid stays as it is until that is answered.
      placeholderData: (last, query) => (query?.meta?.place === place ? last : undefined),
    },
  );
  const poolTyres = chosen?.contestant?.tyres ?? none;
  const lists = useMemo(() => eventTyres(tyres.data, poolTyres), [tyres.data, poolTyres]);
  const data: EventTyreTableData = useMemo(
    () => ({ event: chosen?.event, contestant: chosen?.contestant, ...lists, viewConfig }),
    [chosen, lists, viewConfig],
  );
  return {
    data,
    isLoading: isPending || tyres.isPending || isLoadingColours,
    /** There is nothing to show, and it isn't on its way. */
    isError: (isError && !chosen) || (tyres.isError && !tyres.data),
  };
}
