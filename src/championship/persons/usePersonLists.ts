import { useGetRunSheetStyleListQuery } from '../../api/generated/operations/GetRunSheetStyleList.ts';
import { useAllTeams } from '../master-data/useAllTeams.ts';

/** What the selects of `PersonInfoField` offer. Nothing may be saved before it is here. */
export function usePersonLists() {
  const styles = useGetRunSheetStyleListQuery();
  const teams = useAllTeams();
  return {
    styles: styles.data?.runSheetStyles?.items,
    teams: teams.data,
    isLoading: styles.isLoading || teams.isLoading,
  };
}
