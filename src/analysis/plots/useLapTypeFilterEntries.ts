/*
 * Builds lap type filters with the names that a person's run sheet style gives them. Two queries
 * run in sequence: the person gives the id of the default style, and the style gives the names.
 */
import { useMemo } from 'react';
import { EnumLapType } from '../../api/generated/enumerations/EnumLapType.ts';
import { useGetLapTypeFilterNamesQuery } from '../../api/generated/operations/GetLapTypeFilterNames.ts';
import { useGetPersonInfoQuery } from '../../api/generated/operations/GetPersonInfo.ts';
import { getUserID } from '../../frame/base/loginChecks.ts';

export type LapTypeFilter = {
  lapFlag: EnumLapType;
  /** as the run sheet style of the person calls it */
  lapFlagName: string;
  checked: boolean;
};

const lapTypes = Object.values(EnumLapType);

/** The lap types that the person's own run sheet style has names for. */
export function useLapTypeFilterEntries() {
  // The empty text only satisfies the query's type; without an id the query is not enabled.
  const id = getUserID() ?? '';
  const person = useGetPersonInfoQuery({ id }, { enabled: !!id });
  const styleID = person.data?.person?.defaultRunSheetStyleID;
  const style = useGetLapTypeFilterNamesQuery({ id: styleID ?? '' }, { enabled: !!styleID });
  const names = style.data?.runSheetStyle?.lapFlags;
  // A type with a missing or empty name gets no filter, so the list stays empty until the style
  // has arrived.
  const entries = useMemo(
    () =>
      lapTypes.flatMap((lapFlag): LapTypeFilter[] => {
        const lapFlagName = names?.[lapFlag];
        return lapFlagName ? [{ lapFlag, lapFlagName, checked: true }] : [];
      }),
    [names],
  );
  return {
    entries,
    data: style.data?.runSheetStyle,
    isLoading: person.isPending || (!!styleID && style.isPending),
  };
}

/**
 * Needs no query: here the types serve as their own names.
 */
export const allLapTypeFilters: readonly LapTypeFilter[] = lapTypes.map((lapFlag) => ({
  lapFlag,
  lapFlagName: lapFlag,
  checked: true,
}));
