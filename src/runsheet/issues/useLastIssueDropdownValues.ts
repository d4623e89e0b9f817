import { pick } from 'es-toolkit';
import type { CreateOneIssueInput } from '../../api/generated/types.ts';
import { useLocalStorage } from '../../frame/base/storage.ts';

const kept = [
  'raceSeriesID',
  'seasonID',
  'eventID',
  'sessionID',
  'contestantIDs',
  'teamIDs',
  'assigneeIDs',
  'priority',
  'departmentID',
] as const;

/** What a person chose for the last issue, which the next one may start with. */
export function useLastIssueDropdownValues() {
  const [lastValues, store] = useLocalStorage<Partial<CreateOneIssueInput>>('issueManager.lastIssueDropdownValues', {});
  return { lastValues, updateLastValuesFromForm: (values: CreateOneIssueInput) => store(pick(values, [...kept])) };
}
