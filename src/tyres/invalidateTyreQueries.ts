import { queryClient } from '../api/queryClient.ts';

/** By the first part of their key: operations, and the grids that page through tyres by themselves. */
const tyreQueries = [
  'GetBasicContestantList',
  'GetBasicTyreList',
  'GetBasicTyreSetList',
  'GetContestantTyreSets',
  'GetContestantTyreSetsAtEvent',
  'GetContestantTyres',
  'GetContestantTyresAtEvent',
  'GetContestantTyresAtEvents',
  'GetDataForEventTyreTable',
  'GetDataForTyresForEventTyreTable',
  'GetDataForTyrePoolTable',
  'GetDataOverviewTyres',
  'GetDataOverviewTyresInfiniteQuery',
  'GetSeasonInfo',
  'GetTyreInfo',
  'GetTyreInfosByIds',
  'GetTyreStatuses',
  'GetTyreSetInfosByIds',
  'GetTyresForEventContestant',
  'SeasonTyreSetsForContestant',
];

/** After any change of tyres and tyre sets: what shows them reads them again. */
export const invalidateTyreQueries = () =>
  Promise.all(tyreQueries.map((name) => queryClient.invalidateQueries({ queryKey: [name] })));
