import { useMemo } from 'react';
import { useGetAllTeamsForImportIssueQuery } from '../../api/generated/operations/GetAllTeamsForImportIssue.ts';
import { present } from '../../domain/guards.ts';
import { usePersons } from '../../records/usePersons.ts';
import { useIssueStatuses } from '../useIssueStatuses.ts';
import type { IssueWords } from './readIssueRows.ts';

/** What the names in a workbook are looked up in; nothing until all of it is here. */
export function useIssueWords(): IssueWords | undefined {
  const { data: persons } = usePersons();
  const { data: teams } = useGetAllTeamsForImportIssueQuery();
  const { statuses, isLoading } = useIssueStatuses();
  return useMemo(
    () => (persons && teams && !isLoading ? { persons, teams: present(teams.teams?.items), statuses } : undefined),
    [persons, teams, statuses, isLoading],
  );
}
